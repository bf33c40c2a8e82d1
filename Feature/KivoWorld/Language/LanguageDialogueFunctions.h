#pragma once
#include "Dialogue/IDialogueFunctionSet.h"

#include <string>

class IDialogueLineLookup;
class ILanguageManager;

// Tells dialogue scripts about the learner's languages.
class LanguageDialogueFunctions final : public IDialogueFunctionSet {
public:
    LanguageDialogueFunctions(ILanguageManager& languageManager, IDialogueLineLookup& lineLookup)
        : _languageManager(languageManager), _lineLookup(lineLookup) {}

    void AddTo(NarrelFunctions& functions) override;
    // Its name in a line of its own if there is one, else in English.
    std::string LearningLanguage();

private:
    ILanguageManager& _languageManager;
    IDialogueLineLookup& _lineLookup;
};
