/*
 * Records which character stands at which shop's counter, and answers from either side.
 * SetShopkeeper is the gate: it writes only after the character, the counter and the character's
 * other duties have been checked, and the lookups rely on that.
 */
#include "Shop/ShopkeeperDirectory.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "Shop/ShopkeeperLocatorRegistry.h"

#include <fmt/format.h>

void ShopkeeperDirectory::SetShopkeeper(const std::string& shopKey, const std::string& npcKey) {
    if (shopKey.empty()) return;
    const NpcKey keeper = NpcHelper::GetNpcKeyFromString(npcKey);
    if (keeper == NpcKey::None)
        return KivoWorldLog.Error(
            fmt::format("Shop '{}' names an unregistered shopkeeper ('{}'); its counter will be empty", shopKey, npcKey));

    const auto counter = _counters.TryGetLocatorKey(shopKey);
    if (!counter)
        return KivoWorldLog.Error(fmt::format(
            "Shop '{}' has no entry in ShopkeeperLocatorRegistry, so {} has nowhere to stand; its counter will be empty", shopKey,
            EnumName(keeper)));

    // Naming the same keeper for the same shop again is no conflict and passes.
    if (const auto* served = ShopServedBy(keeper); served && *served != shopKey)
        return KivoWorldLog.Error(
            fmt::format("{} already serves shop '{}' and cannot also serve '{}'; leaving that counter empty", EnumName(keeper),
                        *served, shopKey));
    // A shop has one keeper, so a new one takes the place of the last.
    _assignments.insert_or_assign(shopKey, Assignment{keeper, *counter});
}

std::optional<NpcKey> ShopkeeperDirectory::TryGetShopkeeper(const std::string& shopKey) const {
    const auto found = _assignments.find(shopKey);
    return found == _assignments.end() ? std::nullopt : std::optional(found->second.NpcKey);
}

std::optional<NpcLocatorKey> ShopkeeperDirectory::TryGetShopkeeperLocatorKey(NpcKey npcKey) const {
    const auto* shop = ShopServedBy(npcKey);
    // The key has just come out of the map, so at() finds it.
    return shop ? std::optional(_assignments.at(*shop).LocatorKey) : std::nullopt;
}

const std::string* ShopkeeperDirectory::ShopServedBy(NpcKey npcKey) const {
    // The first match is the only one, because SetShopkeeper refuses a character a second shop.
    for (const auto& [shop, assignment] : _assignments)
        if (assignment.NpcKey == npcKey) return &shop;
    return nullptr;
}
