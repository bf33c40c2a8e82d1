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

    // Null for an item without a picture, for one whose picture can't be loaded, and when the wait is cancelled.
    virtual Task<InventorySpriteHandle> ResolveSpriteAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors,
                                                           CancelToken token) = 0;
    Task<InventorySpriteHandle> ResolveSpriteAsync(std::string itemKey, CancelToken token) {
        return ResolveSpriteAsync(std::move(itemKey), {}, std::move(token));
    }
};

// Loads any picture by its address.
class IRemoteSpriteLoader {
public:
    virtual ~IRemoteSpriteLoader() = default;
    // Null when it can't be loaded, which is logged, and when the wait is cancelled.
    virtual Task<InventorySpriteHandle> LoadAsync(std::string url, CancelToken token) = 0;
};
