#pragma once
#include "Messaging/Event.h"
#include "Scene/Component.h"
#include "UI/Components/PointingCard.h"

// The document of a marker: a card that points at the root's upper left corner. Placing it moves the root, which needs no layout.
class AbstractPoiView : public Component {
public:
    Event<> Tapped;

    void EnsureInitialized();
    void SetVisible(bool visible);
    virtual void SetScreenPosition(Vector2 panelPosition);
    Panel* GetPanel() const { return Root().GetPanel(); }

protected:
    explicit AbstractPoiView(std::string_view cardName) : _cardName(cardName) {}
    Element& Root() const;
    PointingCard& Card();

private:
    std::string_view _cardName;
    std::shared_ptr<PointingCard> _card;
};
