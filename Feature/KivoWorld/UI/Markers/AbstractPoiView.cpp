/*
 * Binds the card on first need, passes its clicks on as Tapped, and moves the document root to
 * where EdgeSlide places it.
 */
#include "UI/Markers/AbstractPoiView.h"

#include "Elements/Document.h"
#include "Elements/Panel.h"
#include "Loop/Clocks.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

void AbstractPoiView::EnsureInitialized() {
    // Later calls return here, so a reused marker doesn't raise Tapped twice for one click.
    if (_card) return;
    // The root itself takes no taps; only what lies in it can.
    Root().SetPicking(PickingMode::Ignore);
    _card = MandatoryQ<PointingCard>(Root(), _cardName);
    _card->OnClick(*this, [this] { Tapped.Raise(); });
}

void AbstractPoiView::SetVisible(bool visible) {
    // Unlike removal from display, this keeps the layout that SetScreenPosition measures.
    Root().Set<&Style::Visibility>(visible ? VisibilityStyle::Visible : VisibilityStyle::Hidden);
}

void AbstractPoiView::SetScreenPosition(Vector2 panelPosition) {
    Element& root = Root();
    const float seconds = GetEngine().Get<Clocks>().Delta();
    SetPixelAlignedPosition(root, _slide.Place(panelPosition, BodyFromCorner(Card(), root), *_freeArea, seconds));
}

Element& AbstractPoiView::Root() const { return Object().Find<Document>()->Root(); }

PointingCard& AbstractPoiView::Card() {
    EnsureInitialized();
    return *_card;
}
