#pragma once
#include "UI/Dialogue/HintTextLayout.h"

class DialogueSession;
class IHintManager;

struct DocumentBodyLine {
    std::string Text;
    std::string LineId;
    std::vector<HintSpannedText> HintSpannedTexts;
};

// Plays a node to its end at once, for the screens that show all of its lines on one page.
struct DocumentReader {
    // Takes the one line with this tag out of the body. Without a target, such lines are dropped.
    struct Slot {
        std::string Tag;
        std::vector<HintSpannedText>* Target = nullptr;
    };

    // Gives the body, and fills the slots; a line goes to the first slot whose tag it has. The surface is named in errors.
    static std::vector<DocumentBodyLine> Read(DialogueSession& session, const IHintManager& hints, const std::string& surface,
                                              const std::vector<Slot>& slots);
};
