#pragma once
#include "Npc/NpcKey.h"
#include "Npc/NpcLocator.h"

// Who serves which shop today. One character serves at most one shop.
class IShopkeeperDirectory {
public:
    virtual ~IShopkeeperDirectory() = default;
    // Logs and ignores an unknown character, a shop without a counter, and a character who already serves another shop.
    virtual void SetShopkeeper(const std::string& shopKey, const std::string& npcKey) = 0;
    virtual void ClearShopkeeper(const std::string& shopKey) = 0;
    virtual std::optional<NpcKey> TryGetShopkeeper(const std::string& shopKey) const = 0;
    // The spot behind the counter of the shop that the character serves.
    virtual std::optional<NpcLocatorKey> TryGetShopkeeperLocatorKey(NpcKey npcKey) const = 0;
};
