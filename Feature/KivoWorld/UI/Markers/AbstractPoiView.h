#pragma once
#include "Messaging/Event.h"
#include "Scene/Component.h"
#include "UI/Components/PointingCard.h"
#include "UI/Markers/EdgeSlide.h"

// The document of a marker: a card that points at the root's upper left corner. Placing it moves the root, which needs no layout.
class AbstractPoiView : public Component {
public:
    void Construct(FreeArea& freeArea) { _freeArea = &freeArea; }

    Event<> Tapped;

    void EnsureInitialized();
    void Restart() { _slide.Restart(); }  // it marks something else from now on
    void SetVisible(bool visible);
    void SetScreenPosition(Vector2 panelPosition);
    Panel* GetPanel() const { return Root().GetPanel(); }
    Vector2 Shift() const { return _slide.Shift(); }  // in panel units, away from its point
    bool IsLeaving() const { return _slide.IsLeaving(); }

protected:
    explicit AbstractPoiView(std::string_view cardName) : _cardName(cardName) {}
    Element& Root() const;
    PointingCard& Card();

private:
    std::string_view _cardName;
    std::shared_ptr<PointingCard> _card;
    FreeArea* _freeArea = nullptr;
    EdgeSlide _slide{{44, 76}};  // not so far that it would lie over its neighbours
};
