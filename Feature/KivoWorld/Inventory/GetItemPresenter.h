#pragma once
#include "Inventory/IGetItemPresenter.h"

class IInventoryManager;
class INpcItemHandoffManager;

// The item in the character's hand shrinks away, and its picture slides to the learner.
class GetItemPresenter final : public IGetItemPresenter, public Living {
public:
    GetItemPresenter(IInventoryManager& inventory, IInventorySpriteRegistry& sprites, INpcItemHandoffManager& handoff)
        : _inventoryManager(inventory), _spriteRegistry(sprites), _itemHandoffManager(handoff) {}

    Task<> RunAsync(Ref<IGetItemView> view, NodeMetadata node, CancelToken token) override;

private:
    IInventoryManager& _inventoryManager;
    IInventorySpriteRegistry& _spriteRegistry;
    INpcItemHandoffManager& _itemHandoffManager;
};
