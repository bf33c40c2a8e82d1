/*
 * Shows a hint beside a word and keeps it within the panel's safe area. Cluster and Fill make text
 * whose words call Show; that stores the word's place and sets the text, and Reposition places the
 * popup again whenever its size changes.
 */
#include "UI/Dialogue/HintPopup.h"

#include "Elements/Panel.h"
#include "Elements/StyleValueParser.h"
#include "UI/Components/PointingCard.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/VisualElementExtensions.h"

#include <algorithm>

HintPopup::HintPopup() {
    AddClass("hint-popup");
    Hide();
    On<GeometryChangedEvent>(*this, [this](GeometryChangedEvent& event) { Reposition(event.After.Size()); });

    const auto container = AddNew();
    container->AddClass("hint-popup__container");
    container->SetPicking(PickingMode::Ignore);
    _card = container->AddNew<PointingCard>();
    _card->AddClass("hint-popup__pointing-card");
    _card->SetCardDirection(PointingCardDirection::NORTH);
    _card->SetPicking(PickingMode::Ignore);
    _hintText = _card->AddNew<LabelElement>();
    _hintText->AddClass("hint-popup__text");
    _hintText->AddClass("text-paragraph");
    _hintText->SetPicking(PickingMode::Ignore);
}

void HintPopup::Show(float x, float y, const std::string& text) { Show(Rect{x, y, 0, 0}, text); }

void HintPopup::Show(const Rect& word, const std::string& text, float lowestY) {
    _word = word;
    _lowestY = lowestY;
    if (GetPanel()) Set<&Style::MaxWidth>(std::max(0.0f, GetPanel()->SafeArea().Width - 2 * _screenEdgeMargin));
    // If the new text measures the same as the old, no size change follows, so the popup must move
    // to the new word here.
    Reposition(WorldBounds().Size());
    _hintText->SetText(text);
    _hintText->Remeasure();
    RemoveClass("hint-popup--hidden");
}

std::vector<std::shared_ptr<Element>> HintPopup::Cluster(const std::vector<HintSpannedText>& atoms,
                                                         const std::string& textStyle) {
    // The callback holds this popup, which must outlive the clusters.
    const auto show = [this](const Rect& word, const std::string& hint) { Show(word, hint); };
    return HintTextDisplayHelper::ClusterHintedText(atoms, *this, show, textStyle);
}

void HintPopup::Fill(Element& container, const std::vector<HintSpannedText>& atoms, const std::string& textStyle) {
    container.Clear();
    for (auto& cluster : Cluster(atoms, textStyle)) container.Add(std::move(cluster));
    container.SetDisplayed(container.ChildCount() > 0);
}

void HintPopup::HideOnPressIn(Element& root) {
    const auto hide = [this](PointerDownEvent& event) {
        if (event.Target != this) Hide();
    };
    // Trickling down, the press hides the old hint before it reaches its target.
    root.On<PointerDownEvent>(*this, hide, EventWay::TrickleDown);
}

void HintPopup::Reposition(Vector2 size) {
    if (!GetPanel()) return;
    const Rect area = GetPanel()->SafeArea();
    const float middle = _word.Centre().x, half = size.x * 0.5f;
    // In an area 400 wide from 0, with a margin of 10 and a popup 200 wide, a word centred at 40
    // gives min(-60, 190), raised to 10. If the popup is too wide for both margins, the left one
    // wins.
    const float left = std::max(area.X + _screenEdgeMargin, std::min(middle - half, area.Max().x - size.x - _screenEdgeMargin));
    // A word from 500 to 530 and a popup 90 high reach 620; if the area ends at 600, the popup
    // goes above, at 410. A bare point has no height and keeps the popup below.
    const bool isAbove = _word.Height > 0 && _word.Max().y + size.y > std::min(_lowestY, area.Max().y);
    EnableClass("hint-popup--above", isAbove);
    _card->SetCardDirection(isAbove ? PointingCardDirection::SOUTH : PointingCardDirection::NORTH);
    SetPixelAlignedPosition(*this, {left, isAbove ? _word.Y - size.y : _word.Max().y});
    // Keeps the point off the card's corners. In the case above it moves 40 - 10 - 100 = -70 from
    // the middle, which an inset of 20 allows, as the limit is 80.
    const float most = std::max(0.0f, half - _caretEdgeInset);
    SetPixelAlignedPosition(*_card->PointContainer(), {std::clamp(middle - left - half, -most, most), 0});
}

bool HintPopup::SetAttribute(std::string_view name, const std::string& value) {
    if (name == "screen-edge-margin") return ParseStyleValue(value, _screenEdgeMargin);
    if (name == "caret-edge-inset") return ParseStyleValue(value, _caretEdgeInset);
    return Element::SetAttribute(name, value);
}
