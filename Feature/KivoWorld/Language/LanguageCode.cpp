/*
 * Converts language codes to and from text, for tags, English names and account values.
 */
#include "Language/LanguageCode.h"

#include "Foundation/Extensions.h"
#include "Records/TextCase.h"

std::string LanguageCodeExtensions::ToLowerTag(LanguageCode code) { return LowerCase(EnumName(code)); }

bool LanguageCodeExtensions::TryGetEnglishName(LanguageCode code, std::string& name) {
    // Indexed by the enum's number, so it must keep the order of LanguageCode: ES is 2 and gives
    // "Spanish".
    constexpr std::string_view names[] = {
        "",         "English", "Spanish", "French", "German", "Italian", "Portuguese", "Swedish", "Simplified Chinese",
        "Japanese", "Korean"};
    const auto index = static_cast<std::size_t>(code);
    name = index < std::size(names) ? names[index] : "";
    return !name.empty();
}

std::optional<LanguageCode> LanguageCodeExtensions::TryParse(std::string_view text) {
    if (EqualAnyCase(text, "zh") || EqualAnyCase(text, "zh-cn")) return LanguageCode::ZH_CN;
    const auto code = TryParseEnum<LanguageCode>(text);
    // The text "none" must not pass for a language.
    return code == LanguageCode::None ? std::nullopt : code;
}
