/*
 * Offers scripts the name of the language being learned, looked up anew at each call.
 */
#include "Language/LanguageDialogueFunctions.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Language/LanguageManager.h"
#include "Narrel/NarrelFunctions.h"

void LanguageDialogueFunctions::AddTo(NarrelFunctions& functions) {
    // The lambda keeps a pointer to this object, which must outlive its use in functions.
    functions.Add("learning_language", {{}, NarrelKind::Text}, [this](auto) { return LearningLanguage(); });
}

std::string LanguageDialogueFunctions::LearningLanguage() {
    const auto code = _languageManager.LearningLanguageCode();
    LocalizedDialogueLine line;
    // For Spanish the line is "language_name_es"; a missing or empty one falls back to English.
    const bool found = _lineLookup.TryGetLocalizedLine("language_name_" + LanguageCodeExtensions::ToLowerTag(code), line);
    if (found && !line.Text.empty()) return line.Text;
    std::string name;
    LanguageCodeExtensions::TryGetEnglishName(code, name);
    return name;
}
