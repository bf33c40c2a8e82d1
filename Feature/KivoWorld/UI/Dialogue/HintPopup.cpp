#include "UI/Dialogue/HintPopup.h"

#include "Elements/StyleValueParser.h"
#include "UI/Components/PointingCard.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/VisualElementExtensions.h"

#include <algorithm>

HintPopup::HintPopup() {
    AddClass("hint-popup");
    Hide();
    On<GeometryChangedEvent>(*this, [this](GeometryChangedEvent& event) { Reposition(event.After.Width); });

    const auto container = AddNew();
    container->AddClass("hint-popup__container");
    container->SetPicking(PickingMode::Ignore);
    const auto card = container->AddNew<PointingCard>();
    card->AddClass("hint-popup__pointing-card");
    card->SetCardDirection(PointingCardDirection::NORTH);
    card->SetPicking(PickingMode::Ignore);
    _caret = card->PointContainer();
    _hintText = card->AddNew<LabelElement>();
    _hintText->AddClass("hint-popup__text");
    _hintText->AddClass("text-paragraph");
    _hintText->SetPicking(PickingMode::Ignore);
}

void HintPopup::Show(float x, float y, const std::string& text) {
    _hintX = x;
    _hintY = y;
    if (Parent()) Set<&Style::MaxWidth>(std::max(0.0f, Parent()->Bounds().Width - 2 * _screenEdgeMargin));
    Reposition(WorldBounds().Width);
    _hintText->SetText(text);
    _hintText->Remeasure();
    RemoveClass("hint-popup--hidden");
}

std::vector<std::shared_ptr<Element>> HintPopup::Cluster(const std::vector<HintSpannedText>& atoms,
                                                         const std::string& textStyle) {
    const auto show = [this](const Rect& word, const std::string& hint) { Show(word.Centre().x, word.Max().y, hint); };
    return HintTextDisplayHelper::ClusterHintedText(atoms, *this, show, textStyle);
}

void HintPopup::HideOnPressIn(Element& root) {
    const auto hide = [this](PointerDownEvent& event) {
        if (event.Target != this) Hide();
    };
    root.On<PointerDownEvent>(*this, hide, EventWay::TrickleDown);
}

void HintPopup::Reposition(float width) {
    const float half = width * 0.5f;
    float left = _hintX - half;
    if (Parent()) left = std::max(_screenEdgeMargin, std::min(left, Parent()->Bounds().Width - width - _screenEdgeMargin));
    SetPixelAlignedPosition(*this, {left, _hintY});
    const float most = std::max(0.0f, half - _caretEdgeInset);
    SetPixelAlignedPosition(*_caret, {std::clamp(_hintX - left - half, -most, most), 0});
}

bool HintPopup::SetAttribute(std::string_view name, const std::string& value) {
    if (name == "screen-edge-margin") return ParseStyleValue(value, _screenEdgeMargin);
    if (name == "caret-edge-inset") return ParseStyleValue(value, _caretEdgeInset);
    return Element::SetAttribute(name, value);
}
