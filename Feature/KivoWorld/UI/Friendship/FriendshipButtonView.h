#pragma once
#include "Elements/ButtonElement.h"
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"

// Opens and closes the list of friends.
class FriendshipButtonView final : public AbstractDocumentView {
public:
    Event<> Clicked;

    void SetVisible(bool visible) { Root().SetDisplayed(visible); }
    // It takes the quest button's place while that is hidden.
    void SetInCorner(bool isInCorner) {
        EnsureBound();
        _button->EnableClass("friendship-button--in-corner", isInCorner);
    }
    void SetHighlighted(bool highlighted) {
        EnsureBound();
        _button->EnableClass("friendship-button--active", highlighted);
    }

protected:
    void Bind(Element& root) override {
        _button = MandatoryQ<ButtonElement>(root, "friendship-button");
        _button->OnClick(*this, [this] { Clicked.Raise(); });
    }

private:
    std::shared_ptr<ButtonElement> _button;
};
