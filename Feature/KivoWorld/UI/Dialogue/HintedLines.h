#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "UI/Dialogue/HintTextLayout.h"

class IHintManager;

// Lays out a line or an option with the day's hints. Without any it is shown plain, which is logged unless a tag says that it
// needs none.
struct HintedLines {
    static std::vector<HintSpannedText> Build(const IHintManager& hints, const std::string& text, const std::string& lineId,
                                              const LineMetadata& metadata);
    static std::vector<HintSpannedText> Build(const IHintManager& hints, const DialogueLine& line) {
        return Build(hints, line.Text, line.LineId, line.Metadata);
    }
    static std::vector<HintSpannedText> Build(const IHintManager& hints, const DialogueOption& option) {
        return Build(hints, option.Text, option.LineId, option.Metadata);
    }
};
