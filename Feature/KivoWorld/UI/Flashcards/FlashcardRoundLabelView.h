#pragma once
#include "Scene/Component.h"

class Element;
class LabelElement;

// The label over the deck that names a round of flashcards.
class FlashcardRoundLabelView final : public Component {
public:
    void Show(const std::string& text);
    void Hide();

protected:
    void OnCreated() override;

private:
    std::shared_ptr<Element> _root;
    std::shared_ptr<LabelElement> _label;
};
