#include "UI/Components/PointingCard.h"

#include "Elements/Panel.h"

#include <algorithm>

namespace {

constexpr float CardEdgeMargin = 8, CardPointLength = 11;
constexpr float CardTopMargin = 68;  // the HUD lies above it

std::shared_ptr<Element> AddPart(Element& parent, std::string_view className) {
    auto part = parent.AddNew();
    part->AddClass(className);
    part->SetPicking(PickingMode::Ignore);
    return part;
}

}  // namespace

PointingCard::PointingCard() {
    AddClass("pointing-card");
    const auto both = AddPart(*this, "pointing-card__content-and-point-container");
    const auto content = AddPart(*both, "pointing-card__content");
    content->AddClass("card-body");
    _pointContainer = AddPart(*AddPart(*both, "pointing-card__point-position-box"), "pointing-card__point-container");
    AddPart(*_pointContainer, "pointing-card__point")->AddClass("card-body");
    _content = content;
}

void PointingCard::SetCardDirection(PointingCardDirection direction) {
    EnableClass("pointing-card--north", direction == PointingCardDirection::NORTH);
    EnableClass("pointing-card--east", direction == PointingCardDirection::EAST);
    EnableClass("pointing-card--west", direction == PointingCardDirection::WEST);
}

Vector2 PointingCard::ShiftIntoSight(Vector2 point) const {
    if (!GetPanel()) return Vector2(0);
    const Vector2 panel = GetPanel()->Size();
    const float side = std::min(Bounds().Width / 2 + CardEdgeMargin, panel.x / 2);
    const float top = std::min(CardTopMargin + Bounds().Height + CardPointLength, panel.y);
    return Vector2(std::clamp(point.x, side, panel.x - side), std::clamp(point.y, top, panel.y)) - point;
}
