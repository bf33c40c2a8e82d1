#pragma once
#include "Inventory/OwnedItemVariant.h"
#include "Tasks/Task.h"

class Sprite;

// Dropping it releases the picture, which leaves memory with its last holder.
using InventorySpriteHandle = std::shared_ptr<Sprite>;

// Loads the pictures of items.
class IInventorySpriteRegistry {
public:
    virtual ~IInventorySpriteRegistry() = default;

    // Null for an item without a picture, and for one whose picture can't be loaded.
    virtual Task<InventorySpriteHandle> ResolveSpriteAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors,
                                                           CancelToken token) = 0;
    Task<InventorySpriteHandle> ResolveSpriteAsync(std::string itemKey, CancelToken token) {
        return ResolveSpriteAsync(std::move(itemKey), {}, std::move(token));
    }
};
