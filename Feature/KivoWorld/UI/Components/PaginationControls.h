/*
 * Offers a page title and a single event for both arrows; which page is shown is for the owner to
 * track.
 */
#pragma once
#include "Elements/ButtonElement.h"
#include "Elements/LabelElement.h"
#include "Messaging/Event.h"

enum class PaginationDirection { Left, Right };

// The title of a page between two arrows.
class PaginationControls final : public Element {
public:
    PaginationControls();
    void SetPageTitle(const std::string& text) { _title->SetText(text); }
    // Concerns the arrows alone; the title remains.
    void SetPaginationControlsVisible(bool isVisible);

    Event<PaginationDirection> Pressed;

private:
    std::shared_ptr<ButtonElement> AddButton(const std::string& side, PaginationDirection direction);

    std::shared_ptr<ButtonElement> _left, _right;
    std::shared_ptr<LabelElement> _title;
};
