#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Inventory/IInventorySpriteRegistry.h"

// The picture of an item that slides to the learner.
class IGetItemView {
public:
    virtual ~IGetItemView() = default;
    virtual void Show(InventorySpriteHandle itemSprite) = 0;  // none shows an empty picture
    virtual void Hide() = 0;
    // Plays the slide.
    virtual Task<> WaitForGetAsync(CancelToken token) = 0;
};

// Presents the item that the learner was just given, and so consumes it.
class IGetItemPresenter {
public:
    virtual ~IGetItemPresenter() = default;
    virtual Task<> RunAsync(Ref<IGetItemView> view, NodeMetadata node, CancelToken token) = 0;
};
