#pragma once
#include "Content/ContentServerResponse.h"

// The item bank and the shop catalogue of a day, checked and converted.
struct ContentConfig {
    InventoryBank::ItemMap Items;
    ShopCatalog::ItemMap Shops;

    // Nothing, and the first reason, when the payload can't be used.
    static std::optional<ContentConfig> TryBuild(const std::optional<ContentConfigPayload>& payload, std::string& reason);
};
