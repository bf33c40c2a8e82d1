#pragma once
#include "Assets/Assets.h"
#include "Npc/NpcLocator.h"

#include <vector>

struct ShopkeeperLocatorEntry {
    std::string ShopKey;  // as in a script's "shop" header
    std::optional<NpcLocatorKey> LocatorKey;
};

// Where each shop's keeper stands.
struct ShopkeeperLocatorRegistry {
    static std::shared_ptr<ShopkeeperLocatorRegistry> Load(Assets& assets, const std::string& path);

    std::vector<ShopkeeperLocatorEntry> Entries;

    std::optional<NpcLocatorKey> TryGetLocatorKey(const std::string& shopKey) const;
};
