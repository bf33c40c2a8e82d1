#pragma once
#include "Dialogue/IDialogueLineLookup.h"

class ILanguageManager;
class INarrelProjectRegistry;

// Finds lines in the loaded projects, in the language that suits them.
class DialogueLineLookup final : public IDialogueLineLookup {
public:
    DialogueLineLookup(INarrelProjectRegistry& registry, ILanguageManager& languageManager)
        : _registry(registry), _languageManager(languageManager) {}

    // "bw_hello" and "line:bw_hello" are the same line.
    static std::string CanonicalLineId(const std::string& lineId);

    LocalizedDialogueLine GetLocalizedLine(const std::string& lineId) override;
    bool TryGetLocalizedLine(const std::string& lineId, LocalizedDialogueLine& line) override;

private:
    INarrelProjectRegistry& _registry;
    ILanguageManager& _languageManager;
};
