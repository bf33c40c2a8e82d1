/*
 * Has the placement manager fill this collection's spots at each change of the box list, and
 * release them at the end. Construct must come before OnStarted, which uses its pointers
 * unchecked.
 */
#include "Gems/GemBoxLocatorCollection.h"

void GemBoxLocatorCollection::Construct(IGemBoxPlacementManager& placement, ISubscriber<GemBoxesChangedSignal>& gemBoxesChanged) {
    _placement = &placement;
    _gemBoxesChanged = &gemBoxesChanged;
}

void GemBoxLocatorCollection::OnStarted() {
    _gemBoxesChanged->Subscribe(
        *this, [this](const GemBoxesChangedSignal& signal) { _placement->ReconcileGemBoxesForLocators(*this, signal.GemBoxes); });
}

void GemBoxLocatorCollection::OnDestroyed() {
    // Null if the collection is destroyed without having been constructed.
    if (_placement) _placement->UnregisterGemBoxesForLocators(*this);
}
