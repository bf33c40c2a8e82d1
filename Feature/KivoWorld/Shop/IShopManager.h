#pragma once
#include <string>
#include <vector>

struct InventoryItem;

// An item that a quest needs. Without descriptor keys the quest takes it with any descriptors.
struct QuestItemRequirement {
    std::string ItemKey;
    std::vector<std::string> DescriptorKeys;

    bool operator==(const QuestItemRequirement&) const = default;
};

// What the shops have in stock today.
class IShopManager {
public:
    virtual ~IShopManager() = default;
    virtual const std::vector<InventoryItem>& GetItemsForSale(const std::string& shopKey) const = 0;  // none for an unknown shop
    // Forgives letter case, spaces for underscores and a plural "s".
    virtual const InventoryItem* TryGetForSaleItem(const std::string& shopKey, const std::string& itemKey) const = 0;
    // Brings the items into the stock of the shops that can sell them, until they are released.
    virtual void EnsureQuestItems(const std::vector<QuestItemRequirement>& requirements) = 0;
    virtual void ReleaseQuestItems(const std::vector<QuestItemRequirement>& requirements) = 0;
};
