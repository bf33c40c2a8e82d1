#pragma once
#include "Inventory/InventoryBank.h"
#include "Maths/Random.h"
#include "Shop/IShopManager.h"

#include <map>
#include <set>

class IInventoryManager;
class ShopCatalog;

// Draws each shop's stock from its catalogue whenever that changes. What a quest needs is always in stock, and is sold with only
// the descriptors that quests check, so that the shopkeeper asks no needless questions.
class ShopManager final : public IShopManager, public Living {
public:
    static constexpr std::size_t ItemsForSalePerShop = 6;

    ShopManager(ShopCatalog& catalog, const IInventoryManager& inventoryManager);

    const std::vector<InventoryItem>& GetItemsForSale(const std::string& shopKey) const override;
    const InventoryItem* TryGetForSaleItem(const std::string& shopKey, const std::string& itemKey) const override;
    void EnsureQuestItems(const std::vector<QuestItemRequirement>& requirements) override;
    void ReleaseQuestItems(const std::vector<QuestItemRequirement>& requirements) override;

private:
    struct Shop {
        std::string Key;
        std::set<std::string> CatalogPool;
        std::vector<InventoryItem> ItemsForSale;
    };

    void ReloadCatalog();
    std::vector<InventoryItem> PickForSale(const std::vector<std::string>& candidateKeys);
    void EnsureItemForSale(Shop& shop, const std::string& itemKey);
    void ApplyRequiredDescriptors();
    InventoryItem NarrowToRequiredDescriptors(const InventoryItem& item) const;

    const ShopCatalog& _catalog;
    const IInventoryManager& _inventoryManager;
    Random _random;
    std::vector<Shop> _shops;
    std::map<std::string, std::vector<std::vector<std::string>>> _requirementsByItem;  // the descriptor keys of each requirement
};
