/*
 * Builds the bar around a single button and passes its click on as BackClicked, leaving the
 * listener to decide where it leads.
 */
#include "UI/Components/MenuTopBar.h"

MenuTopBar::MenuTopBar() {
    AddClass("menu-top-bar");
    _backButton = AddNew<ButtonElement>();
    _backButton->SetName("menu-top-bar__back-button");
    _backButton->AddClass("menu-top-bar__back-button");
    _backButton->AddClass("titlebar-close-button");
    _backButton->AddNew()->SetPicking(PickingMode::Ignore);  // holds the icon
    _backButton->OnClick(*this, [this] { BackClicked.Raise(); });
}

void MenuTopBar::SetBackButtonStyle(const std::string& style) {
    _backButtonStyle = style;
    // Only the exact value "exit" sets the class; a later change to another value removes it.
    _backButton->EnableClass("menu-top-bar__back-button--exit", style == "exit");
}

bool MenuTopBar::SetAttribute(std::string_view name, const std::string& value) {
    if (name != "back-button-style") return Element::SetAttribute(name, value);
    SetBackButtonStyle(value);
    return true;
}
