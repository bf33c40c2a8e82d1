#pragma once
#include <map>
#include <string>

// What the learner owns. A variant is an item with its descriptors, as "hat" with {"color": "red"}.
class IInventoryManager {
public:
    virtual ~IInventoryManager() = default;

    virtual int OwnedVariantCount() const = 0;
    // Whether a variant of the item has all the descriptors, and maybe others.
    virtual bool HasOwnedVariant(const std::string& baseKey, const std::map<std::string, std::string>& descriptors) const = 0;
    // Whether a granted variant still waits to be presented.
    virtual bool HasRecentlyAcquiredVariant() const = 0;
};
