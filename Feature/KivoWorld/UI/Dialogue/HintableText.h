#pragma once
#include "Elements/ButtonElement.h"

#include <functional>

class ScheduledItem;

// A hinted word was tapped. Bubbles up to the top of the panel.
struct HintTappedEvent : ElementEvent {
    std::string Phrase;
};

// One piece of a hinted line. With a hint it is underlined, and a tap raises OnHintClicked.
class HintableText final : public Element {
public:
    HintableText() : HintableText("Debug Text", false, {}, "text-paragraph") {}
    HintableText(const std::string& text, bool hasHints, std::optional<std::string> hint, const std::string& textStyle,
                 std::optional<std::string> hintPhrase = {});

    bool HasHint() const { return _hint.has_value(); }
    // Start and end are byte offsets; a negative end means the end of the text. Without a phrase the hint is for the whole text.
    void SetHint(std::optional<std::string> hint, const std::optional<std::string>& phrase, int start, int end);

    // Where the text is on the panel, and its hint.
    using HintHandler = std::function<void(const Rect& worldBound, const std::string& hint)>;
    void OnHintClicked(const ElementOwner& owner, HintHandler handler);

private:
    struct ClickedEvent;
    void HandleHintClicked();
    void PlaceUnderline();
    bool IsBlankAtLineEnd() const;

    std::shared_ptr<ButtonElement> _button;
    std::shared_ptr<Element> _underline;
    std::optional<std::string> _hint;
    std::string _hintPhrase;
    int _hintStart = 0, _hintEnd = 0;
    std::shared_ptr<ScheduledItem> _positionUnderline;
};
