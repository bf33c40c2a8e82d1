/*
 * Keeps no text of its own: the accessors go straight to the inner button, which exists from
 * construction on.
 */
#pragma once
#include "Elements/ButtonElement.h"
#include "Messaging/Event.h"

// The big primary button of a screen.
class JuicyButton final : public Element {
public:
    JuicyButton();

    const std::string& Text() const { return _button->Text(); }
    void SetText(const std::string& text) { _button->SetText(text); }
    bool SetAttribute(std::string_view name, const std::string& value) override;

    Event<> Clicked;

private:
    std::shared_ptr<ButtonElement> _button;
};
