/*
 * Lays out the left arrow, title and right arrow in that order and turns a press on either arrow
 * into one event with its direction. It keeps no page number, so the listener turns the page and
 * sets the new title.
 */
#include "UI/Components/PaginationControls.h"

#include "Elements/ImageElement.h"

PaginationControls::PaginationControls() {
    AddClass("card-body");
    AddClass("pagination-controls");
    _left = AddButton("left", PaginationDirection::Left);
    _title = AddNew<LabelElement>();
    _title->AddClass("text-h2");
    _title->AddClass("pagination-controls__text");
    _right = AddButton("right", PaginationDirection::Right);
}

std::shared_ptr<ButtonElement> PaginationControls::AddButton(const std::string& side, PaginationDirection direction) {
    // The side becomes part of the name and classes, so style sheets depend on its spelling.
    const auto sideClass = "pagination-controls__button-" + side;
    auto button = AddNew<ButtonElement>();
    button->SetName(sideClass);
    button->AddClass("button-outline");
    button->AddClass("pagination-controls__button");
    button->AddClass(sideClass);
    button->AddNew<ImageElement>()->AddClass(sideClass + "__image");
    button->OnClick(*this, [this, direction] { Pressed.Raise(direction); });
    return button;
}

void PaginationControls::SetPaginationControlsVisible(bool isVisible) {
    for (const auto& button : {_left, _right}) button->EnableClass("pagination-controls__button--hidden", !isVisible);
}
