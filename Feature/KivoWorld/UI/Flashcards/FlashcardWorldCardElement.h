#pragma once
#include "Elements/LabelElement.h"

// A card's face and its word, in layers that move by themselves: the control pops and lifts both, the squash only the face.
class FlashcardWorldCardElement final : public Element {
public:
    FlashcardWorldCardElement();

    void Present(const std::string& text);
    // Hides it, and takes back all marks and inline styles.
    void ResetCard();
    void MarkCorrect() { Mark("correct", true); }
    void MarkIncorrect() { Mark("incorrect", true); }
    void ShowFront(const std::string& text);
    void SetText(const std::string& text) { Label->SetText(text); }
    void AnchorSquashToBottom(bool anchored);

    const std::shared_ptr<Element> Control = AddNew();
    const std::shared_ptr<Element> Squash = Control->AddNew();
    const std::shared_ptr<LabelElement> Label = Control->AddNew<LabelElement>();

private:
    void Mark(const std::string& verdict, bool isOn);

    const std::shared_ptr<Element> _face = Squash->AddNew();
};
