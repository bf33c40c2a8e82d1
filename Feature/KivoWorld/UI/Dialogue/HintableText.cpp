/*
 * Shows a piece of text as a button with a separate underline element, and reports taps on it
 * while it has a hint. The underline depends on the laid-out text, so SetHint and each geometry
 * change only schedule PlaceUnderline, which does the measuring. A tap sends one event to the
 * listeners of this text and then another that bubbles.
 */
#include "UI/Dialogue/HintableText.h"

#include "Elements/ScheduledItem.h"

// Only for those who listen to this one text.
struct HintableText::ClickedEvent : ElementEvent {
    bool Travels() const override { return false; }
    Rect WorldBound;
    std::string Hint;
};

HintableText::HintableText(const std::string& text, bool hasHints, std::optional<std::string> hint, const std::string& textStyle,
                           std::optional<std::string> hintPhrase) {
    AddClass("hintable-text");
    _button = AddNew<ButtonElement>(text);
    _button->AddClass("hintable-text__button");
    _button->AddClass(textStyle);
    _button->OnClick(*this, [this] { HandleHintClicked(); });
    _underline = AddNew();
    _underline->AddClass("hintable-text__underline");
    _underline->SetPicking(PickingMode::Ignore);

    // Has to exist before SetHint below, which already schedules it.
    _positionUnderline = _button->Schedule(*this, [this] { PlaceUnderline(); });
    _button->On<GeometryChangedEvent>(*this, [this](GeometryChangedEvent&) { _positionUnderline->Once(); });
    SetHint(hasHints ? std::move(hint) : std::nullopt, hintPhrase, 0, -1);
}

void HintableText::SetHint(std::optional<std::string> hint, const std::optional<std::string>& phrase, int start, int end) {
    _hint = std::move(hint);
    _hintPhrase = phrase.value_or(_button->Text());
    _hintStart = start;
    _hintEnd = end < 0 ? int(_button->Text().size()) : end;
    if (!_hint) RemoveClass("hintable-text--hint-ready");
    _positionUnderline->Once();
}

void HintableText::PlaceUnderline() {
    const Rect bounds = _button->Bounds();
    // Before the first layout there is nothing to measure; the geometry change that follows
    // schedules another try.
    if (!_hint || bounds.Width <= 0 || bounds.Height <= 0) return;
    const bool isWhole = _hintStart == 0 && _hintEnd == int(_button->Text().size());
    const Vector2 start = _button->CaretAt(std::size_t(_hintStart)), end = _button->CaretAt(std::size_t(_hintEnd));
    _underline->Set<&Style::Left>(_hintStart == 0 ? 0 : start.x);
    // A percentage lets the underline of a whole text follow its width; a part is measured between
    // its two carets.
    _underline->Set<&Style::Width>(isWhole ? Percent(IsBlankAtLineEnd() ? 0 : 100) : StyleLength(end.x - start.x));
    _underline->Set<&Style::Top>(bounds.Y + _button->CaretAt(0).y - 2);
    AddClass("hintable-text--hint-ready");
}

// Such a blank isn't seen, but underlined it would seem to go on beyond the last word.
bool HintableText::IsBlankAtLineEnd() const {
    const Element* cluster = Parent();
    const Element* line = cluster ? cluster->Parent() : nullptr;
    if (!line || _button->Text() != " " || cluster->InnerChildren().back().get() != this) return false;
    const auto& clusters = line->InnerChildren();
    // Children lie in reading order, so a next cluster that isn't further right has wrapped: with
    // this one at 120 and the next at 0, the blank ends its row.
    const auto next = std::ranges::find(clusters, cluster, &std::shared_ptr<Element>::get) + 1;
    return next == clusters.end() || (*next)->Bounds().X <= cluster->Bounds().X;
}

void HintableText::OnHintClicked(const ElementOwner& owner, HintHandler handler) {
    On<ClickedEvent>(owner, [handler = std::move(handler)](ClickedEvent& event) { handler(event.WorldBound, event.Hint); });
}

void HintableText::HandleHintClicked() {
    // The button is there without a hint too, so such taps end here.
    if (!_hint) return;
    ClickedEvent clicked;
    clicked.WorldBound = WorldBounds();
    clicked.Hint = *_hint;
    Send(clicked);
    HintTappedEvent tapped;
    tapped.Phrase = _hintPhrase;
    Send(tapped);
}
