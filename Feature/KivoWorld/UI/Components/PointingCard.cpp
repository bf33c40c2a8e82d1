/*
 * Builds a button from nested parts, with the content beside a box that holds the point.
 */
#include "UI/Components/PointingCard.h"

namespace {

std::shared_ptr<Element> AddPart(Element& parent, std::string_view className) {
    auto part = parent.AddNew();
    part->AddClass(className);
    // Presses pass through the parts to the card, which is the button.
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
    // Until this is set, Content() returns the card itself, so the card's own parts are built
    // first.
    _content = content;
}

// SOUTH has no class of its own: it removes the other three and leaves the base style.
void PointingCard::SetCardDirection(PointingCardDirection direction) {
    EnableClass("pointing-card--north", direction == PointingCardDirection::NORTH);
    EnableClass("pointing-card--east", direction == PointingCardDirection::EAST);
    EnableClass("pointing-card--west", direction == PointingCardDirection::WEST);
}
