#pragma once
#include "Maths/Bounds.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class FlashcardWorldCard;
struct FlashcardDeckConfig;

// The pool of card documents below the deck's anchor, and the order in which they are drawn: the front card over the others, and
// a leaving card over all.
class FlashcardDeckWorldView final : public Component {
public:
    using CardDocument = Ref<FlashcardWorldCard>;

    static constexpr float PanelPixelsPerUnit = 100;

    void Configure(std::shared_ptr<const FlashcardDeckConfig> config) { _config = std::move(config); }

    void PlaceAboveEdge();
    // One for each visible slot, and one for a leaving card.
    void EnsureDocuments();
    CardDocument TakeDocument();
    void ReturnDocument(const CardDocument& document);
    void DestroyDocuments();

    int SlotSortingOrder(int slot) const;
    void SetSlotOrder(const CardDocument& document, int slot) const;
    void SetLeavingOrder(const CardDocument& document) const;

    // Around the visible slots, in the world.
    Bounds DrawBounds();

private:
    void AddDocument();

    Ref<SceneObject> _anchor;
    std::optional<Vector3> _home;  // of the anchor, on a screen without covered edges

    std::shared_ptr<const FlashcardDeckConfig> _config;
    std::vector<CardDocument> _documents, _freeDocuments;

public:
    using Serialised = Members<FlashcardDeckWorldView, &FlashcardDeckWorldView::_anchor>;
};
