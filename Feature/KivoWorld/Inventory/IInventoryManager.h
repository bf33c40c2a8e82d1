#pragma once
#include "Inventory/OwnedItemVariant.h"

#include <vector>

struct InventoryItem;

// What the learner owns. A variant is an item with its descriptors, as "hat" with {"color": "red"}. Keys are compared exactly.
class IInventoryManager {
public:
    using DescriptorMap = OwnedItemVariant::DescriptorMap;

    virtual ~IInventoryManager() = default;

    virtual const InventoryItem* TryGetItem(const std::string& key) const = 0;  // good until the next day's content comes
    // The learner carries one thing at a time: this takes all others away. What can't be granted is logged.
    virtual void GrantVariant(const std::string& baseKey, const DescriptorMap& descriptors) = 0;
    virtual bool RevokeVariant(const std::string& baseKey, const DescriptorMap& descriptors) = 0;

    virtual std::vector<OwnedItemVariant> GetOwnedVariants(const std::string& baseKey) const = 0;
    virtual int OwnedVariantCount() const = 0;
    virtual const std::vector<OwnedItemVariant>& GetAllOwnedVariants() const = 0;
    // The first variant of the item that has all the descriptors, and maybe others.
    virtual std::optional<OwnedItemVariant> TryGetOwnedVariant(const std::string& baseKey,
                                                               const DescriptorMap& descriptors) const = 0;
    bool HasOwnedVariant(const std::string& baseKey, const DescriptorMap& descriptors) const {
        return TryGetOwnedVariant(baseKey, descriptors).has_value();
    }

    // Whether a granted variant still waits to be presented.
    virtual bool HasRecentlyAcquiredVariant() const = 0;
    virtual OwnedItemVariant ConsumeRecentlyAcquiredVariant() = 0;  // throws InvalidOperation when none does
};
