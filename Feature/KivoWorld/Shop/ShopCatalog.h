#pragma once
#include "Messaging/Event.h"
#include "Records/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

// What each shop may sell today: item keys by shop key.
class ShopCatalog {
public:
    using ItemMap = OrderedMap<std::string, std::vector<std::string>>;

    const ItemMap& ItemsByShop() const { return _itemsByShop; }
    void Replace(ItemMap itemsByShop) {
        _itemsByShop = std::move(itemsByShop);
        Changed.Raise();
    }
    Event<> Changed;

private:
    ItemMap _itemsByShop;
};

// The catalogue as the backend sends it.
struct ShopEntryJson {
    std::string Key;
    std::vector<std::string> Items;
};
struct ShopCatalogJson {
    std::vector<std::optional<ShopEntryJson>> Shops;

    ShopCatalog::ItemMap ToCatalog() const {
        ShopCatalog::ItemMap catalog;
        for (const auto& shop : Shops)
            if (shop && !shop->Key.empty()) catalog.insert_or_assign(shop->Key, shop->Items);
        return catalog;
    }
};
