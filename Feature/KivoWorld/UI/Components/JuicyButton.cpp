/*
 * Wraps a button in a container that ignores the pointer, so only the button itself reacts, and
 * passes its click on as Clicked.
 */
#include "UI/Components/JuicyButton.h"

JuicyButton::JuicyButton() {
    AddClass("juicy-button__container");
    SetPicking(PickingMode::Ignore);
    _button = AddNew<ButtonElement>();
    _button->AddClass("juicy-button");
    _button->OnClick(*this, [this] { Clicked.Raise(); });
}

bool JuicyButton::SetAttribute(std::string_view name, const std::string& value) {
    if (name != "text") return Element::SetAttribute(name, value);
    SetText(value);
    return true;
}
