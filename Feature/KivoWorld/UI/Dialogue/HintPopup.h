#pragma once
#include "Elements/LabelElement.h"

#include <limits>

class PointingCard;
struct HintSpannedText;

// Shows a hint below a word, with a caret that points at it. Lives directly under a root that fills the panel.
class HintPopup final : public Element {
public:
    HintPopup();

    // x is the middle of the word, y its lower edge.
    void Show(float x, float y, const std::string& text);
    // Above the word instead, where there is no room below it before the lowest y, or the end of the screen.
    void Show(const Rect& word, const std::string& text, float lowestY = std::numeric_limits<float>::infinity());
    void Hide() { AddClass("hint-popup--hidden"); }
    bool IsShowing() const { return !HasClass("hint-popup--hidden"); }

    // The clusters of a line whose hints open in this pop-up.
    std::vector<std::shared_ptr<Element>> Cluster(const std::vector<HintSpannedText>& atoms,
                                                  const std::string& textStyle = "text-paragraph");
    // Replaces the container's children with those clusters. Without any, the container isn't displayed.
    void Fill(Element& container, const std::vector<HintSpannedText>& atoms, const std::string& textStyle = "text-paragraph");
    // From now on, a press anywhere below that element closes the pop-up, unless it is on the pop-up itself.
    void HideOnPressIn(Element& root);

    bool SetAttribute(std::string_view name, const std::string& value) override;

private:
    void Reposition(Vector2 size);

    std::shared_ptr<LabelElement> _hintText;
    std::shared_ptr<PointingCard> _card;
    float _screenEdgeMargin = 16, _caretEdgeInset = 24;
    Rect _word;
    float _lowestY = 0;
};
