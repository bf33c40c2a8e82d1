#pragma once
#include "Elements/ButtonElement.h"
#include "Messaging/Event.h"

// The bar at the top of a screen, with a button that leads back or out.
class MenuTopBar final : public Element {
public:
    MenuTopBar();

    const std::shared_ptr<ButtonElement>& BackButton() const { return _backButton; }
    // "exit" shows a cross; any other value shows a back arrow.
    const std::string& BackButtonStyle() const { return _backButtonStyle; }
    void SetBackButtonStyle(const std::string& style);
    bool SetAttribute(std::string_view name, const std::string& value) override;

    Event<> BackClicked;

private:
    std::shared_ptr<ButtonElement> _backButton;
    std::string _backButtonStyle = "back";
};
