#pragma once
#include "Elements/LabelElement.h"

struct HintSpannedText;

// Shows a hint below a word, with a caret that points at it. Lives directly under a full-size root, whose coordinates it uses.
class HintPopup final : public Element {
public:
    HintPopup();

    // x is the middle of the word, y its lower edge.
    void Show(float x, float y, const std::string& text);
    void Hide() { AddClass("hint-popup--hidden"); }
    bool IsShowing() const { return !HasClass("hint-popup--hidden"); }

    // The clusters of a line whose hints open in this pop-up.
    std::vector<std::shared_ptr<Element>> Cluster(const std::vector<HintSpannedText>& atoms,
                                                  const std::string& textStyle = "text-paragraph");
    // From now on, a press anywhere below that element closes the pop-up, unless it is on the pop-up itself.
    void HideOnPressIn(Element& root);

    bool SetAttribute(std::string_view name, const std::string& value) override;

private:
    void Reposition(float width);

    std::shared_ptr<LabelElement> _hintText;
    std::shared_ptr<Element> _caret;
    float _screenEdgeMargin = 16, _caretEdgeInset = 24;
    float _hintX = 0, _hintY = 0;
};
