#pragma once
#include "Dialogue/DialogueMetadata.h"

class IDialogueLineLookup;

// Turns what a dialogue machine reports into what a surface shows.
struct NarrelContent {
    static NodeMetadata BuildNodeMetadata(const NarrelNode& node);
    // A header without a whole number counts as the default.
    static int ReadHeaderInt(const NodeMetadata& node, const std::string& name, int defaultValue);

    static std::string ApplySubstitutions(const std::string& text, const std::vector<std::string>& substitutions);
    static DialogueLine ResolveLine(IDialogueLineLookup& lineLookup, const std::string& lineId,
                                    const std::vector<std::string>& substitutions);
    static std::string ResolveOptionText(IDialogueLineLookup& lineLookup, const std::string& lineId,
                                         const std::vector<std::string>& substitutions, LineMetadata& metadata);
};
