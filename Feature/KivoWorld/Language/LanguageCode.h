#pragma once
#include <optional>
#include <string>
#include <string_view>

enum class LanguageCode { None, EN, ES, FR, DE, IT, PT, SV, ZH_CN, JA, KO };

enum class LanguageLevel { A1, A2, B1, B2, C1, C2, Intro };

struct LanguageCodeExtensions {
    static std::string ToLowerTag(LanguageCode code);  // "es", "zh_cn"
    // False for None.
    static bool TryGetEnglishName(LanguageCode code, std::string& name);
    // Also takes the tags that others use for Chinese.
    static std::optional<LanguageCode> TryParse(std::string_view text);
};
