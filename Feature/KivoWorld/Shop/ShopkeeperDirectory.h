/*
 * Stores the assignments by shop, and finds a character's shop by searching them.
 */
#pragma once
#include "Shop/IShopkeeperDirectory.h"

#include <map>

struct ShopkeeperLocatorRegistry;

class ShopkeeperDirectory final : public IShopkeeperDirectory {
public:
    explicit ShopkeeperDirectory(const ShopkeeperLocatorRegistry& counters) : _counters(counters) {}

    void SetShopkeeper(const std::string& shopKey, const std::string& npcKey) override;
    void ClearShopkeeper(const std::string& shopKey) override { _assignments.erase(shopKey); }
    std::optional<NpcKey> TryGetShopkeeper(const std::string& shopKey) const override;
    std::optional<NpcLocatorKey> TryGetShopkeeperLocatorKey(NpcKey npcKey) const override;

private:
    // The "::" is needed because the member bears the name of its type.
    struct Assignment {
        ::NpcKey NpcKey;
        NpcLocatorKey LocatorKey;
    };

    // Points at a key inside _assignments, so it holds only until that shop is cleared. Null if
    // the character serves none.
    const std::string* ShopServedBy(NpcKey npcKey) const;

    const ShopkeeperLocatorRegistry& _counters;
    std::map<std::string, Assignment> _assignments;  // by shop key
};
