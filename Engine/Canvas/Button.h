// Pressed and released on the same spot, it clicks.
#pragma once
#include "Canvas/Selectable.h"
#include "Messaging/Event.h"

class Button : public Selectable, public IPointerClickHandler {
public:
    Event<> Clicked;

    void OnPointerClick(const CanvasPointer&) override { Click(); }

protected:
    // Does nothing while the button can't be used.
    void Click() {
        if (IsActive() && IsInteractable()) Clicked.Raise();
    }

public:
    using Serialised = Extends<Button, Selectable>;
};
