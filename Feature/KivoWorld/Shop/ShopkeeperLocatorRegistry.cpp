/*
 * Loads the table of shop counters and looks up a shop's entry in it.
 */
#include "Shop/ShopkeeperLocatorRegistry.h"

#include "Assets/RecordAsset.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

std::shared_ptr<ShopkeeperLocatorRegistry> ShopkeeperLocatorRegistry::Load(Assets& assets, const std::string& path) {
    return LoadRecord<ShopkeeperLocatorRegistry>(assets, path);
}

std::optional<NpcLocatorKey> ShopkeeperLocatorRegistry::TryGetLocatorKey(const std::string& shopKey) const {
    const auto entry = std::ranges::find(Entries, shopKey, &ShopkeeperLocatorEntry::ShopKey);
    // An empty key finds nothing, even if an entry has an empty one.
    if (shopKey.empty() || entry == Entries.end()) return std::nullopt;
    // Logged here, because the caller gets the same empty result as for a missing entry.
    if (!entry->LocatorKey) KivoWorldLog.Error("Shop '" + shopKey + "' has no shopkeeper locator assigned");
    return entry->LocatorKey;
}
