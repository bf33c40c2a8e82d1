/*
 * Keeps a pool of card documents under one anchor, lends them out and sets which is drawn over
 * which. One list holds the documents that exist, the other those that are free, and a document
 * goes back to the free list through ReturnDocument. The config must be set before the calls that
 * count slots or create documents. The view also places the anchor and measures the room that the
 * deck takes.
 */
#include "UI/Flashcards/FlashcardDeckWorldView.h"

#include "Display/Camera.h"
#include "Display/Display.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"
#include "Scene/Scenes.h"
#include "UI/Flashcards/FlashcardDeckConfig.h"
#include "UI/Flashcards/FlashcardWorldCard.h"

namespace {

constexpr int CardSortingOrderBase = 100;

}  // namespace

// The microphone below the deck stands above what the device covers at the lower edge, such as a bar for gestures.
void FlashcardDeckWorldView::PlaceAboveEdge() {
    Transform& anchor = _anchor->GetTransform();
    // Remembered once and restored before each placement. Otherwise the shift would add up every
    // time the deck is shown.
    if (!_home) _home = anchor.LocalPosition();
    anchor.SetLocalPosition(*_home);
    const Camera* camera = Camera::Main(GetEngine());
    const float covered = GetEngine().Get<Display>().SafeArea().Y;
    // The shift is made in screen pixels at the anchor's own depth, then turned back into a place
    // in the world.
    if (camera && covered > 0)
        anchor.SetPosition(camera->ScreenToWorld(camera->WorldToScreen(anchor.Position()) + Vector3(0, covered, 0)));
}

void FlashcardDeckWorldView::EnsureDocuments() {
    while (std::ssize(_documents) < _config->VisibleSlots() + 1) AddDocument();
}

void FlashcardDeckWorldView::AddDocument() {
    const SceneObject& card = GetEngine().Get<Scenes>().Instantiate(*_config->CardTemplate, &*_anchor);
    _documents.emplace_back(card.Find<FlashcardWorldCard>());
    _freeDocuments.push_back(_documents.back());
}

FlashcardDeckWorldView::CardDocument FlashcardDeckWorldView::TakeDocument() {
    // The pool grows if more cards are leaving at once than it was filled for.
    if (_freeDocuments.empty()) AddDocument();
    CardDocument document = _freeDocuments.back();
    _freeDocuments.pop_back();
    return document;
}

void FlashcardDeckWorldView::ReturnDocument(const CardDocument& document) {
    if (!document) return;
    document->Hide();
    _freeDocuments.push_back(document);
}

void FlashcardDeckWorldView::DestroyDocuments() {
    // These refer to the same documents as the full list, so they are dropped before the objects
    // are destroyed.
    _freeDocuments.clear();
    for (const CardDocument& document : std::exchange(_documents, {})) {
        if (!document) continue;
        document->Hide();
        document->Object().Destroy();
    }
}

int FlashcardDeckWorldView::SlotSortingOrder(int slot) const {
    // With four visible slots the front gets 104, slot 3 gets 101, and slot 4 or beyond gets 100.
    // A leaving card is put at 105.
    return CardSortingOrderBase + _config->VisibleSlots() - std::clamp(slot, 0, _config->VisibleSlots());
}

void FlashcardDeckWorldView::SetSlotOrder(const CardDocument& document, int slot) const {
    document->SetSortingOrder(SlotSortingOrder(slot));
}

void FlashcardDeckWorldView::SetLeavingOrder(const CardDocument& document) const {
    document->SetSortingOrder(SlotSortingOrder(0) + 1);
}

Bounds FlashcardDeckWorldView::DrawBounds() {
    EnsureDocuments();  // only a document knows the size of a card
    const Transform& anchor = _anchor->GetTransform();
    // Panel pixels become world units: a card 200 pixels wide at an anchor scale of 1 is 2 units
    // wide, so its half is 1.
    const Vector2 half = _documents.front()->Size() / PanelPixelsPerUnit * anchor.LossyScale().x / 2.0f;
    const Vector3 extents(half.x, half.y, half.x);
    const int lastSlot = _config->VisibleSlots() - 1;

    // The slots stand on a straight line, so boxes around the first and the last cover those
    // between.
    Bounds bounds = Bounds::Around(anchor.PointToWorld(_config->SlotPosition(0)), extents);
    bounds.Enclose(Bounds::Around(anchor.PointToWorld(_config->SlotPosition(lastSlot)), extents * _config->SlotScale(lastSlot)));
    return bounds;
}
