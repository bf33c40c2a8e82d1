/*
 * Checks a content payload from end to end before converting it, so the caller gets either a whole
 * config or the first reason against it. The checks throw through Require, and TryBuild turns the
 * throw into an empty result. Items go before shops, because the item keys gathered on the first
 * pass are what the shops' references are tested against.
 */
#include "Content/ContentConfig.h"

#include "Foundation/Extensions.h"
#include "Foundation/LowerLetters.h"

#include <set>
#include <stdexcept>

#include <fmt/format.h>

namespace {

// A type of its own, so that TryBuild catches failed checks and nothing else; a std::bad_alloc,
// for one, still reaches the caller.
struct Rejected : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The arguments are evaluated even when the check holds, so they must not read through an optional
// that the same check is still testing.
template <class... Arguments>
void Require(bool holds, fmt::format_string<Arguments...> reason, Arguments&&... arguments) {
    if (!holds) throw Rejected(fmt::format(reason, std::forward<Arguments>(arguments)...));
}

void RequireCanonical(const std::string& key) {
    Require(LowerLetters(key) == key && Trimmed(key) == key, "key '{}' must be trimmed lowercase", key);
}

void CheckItem(const std::optional<InventoryItemJson>& item, std::size_t index, std::set<std::string>& itemKeys) {
    // The message gives the zero-based position, since there may be no key to name the item by.
    Require(item && item->Key && !IsBlank(*item->Key), "inventory item {} has an empty key", index);
    const auto& key = *item->Key;
    RequireCanonical(key);
    Require(itemKeys.insert(key).second, "inventory item key '{}' is duplicated", key);
    // Made anew for each item: two items may share a descriptor key, but one item may not have it
    // twice.
    std::set<std::string> descriptorKeys;
    for (const auto& descriptor : item->Descriptors) {
        Require(descriptor && descriptor->Key && !IsBlank(*descriptor->Key), "inventory item '{}' has an empty descriptor key",
                key);
        RequireCanonical(*descriptor->Key);
        Require(descriptorKeys.insert(LowerLetters(*descriptor->Key)).second, "inventory item '{}' repeats descriptor key '{}'",
                key, *descriptor->Key);
    }
}

void CheckShop(const std::optional<ShopEntryJson>& shop, std::size_t index, const std::set<std::string>& itemKeys,
               std::set<std::string>& shopKeys) {
    Require(shop && !IsBlank(shop->Key), "shop {} has an empty key", index);
    Require(shopKeys.insert(shop->Key).second, "shop key '{}' is duplicated", shop->Key);
    Require(!shop->Items.empty(), "shop '{}' has no candidate items", shop->Key);
    std::set<std::string> items;
    for (const auto& item : shop->Items) {
        Require(!IsBlank(item), "shop '{}' has an empty item key", shop->Key);
        RequireCanonical(item);
        Require(items.insert(item).second, "shop '{}' repeats item '{}'", shop->Key, item);
        // Relies on itemKeys being complete, so this can't run until every item has been through
        // CheckItem.
        Require(itemKeys.contains(item), "shop '{}' references unknown item '{}'", shop->Key, item);
    }
}

}  // namespace

// The reason is written only on failure; on success it keeps whatever the caller had in it.
std::optional<ContentConfig> ContentConfig::TryBuild(const std::optional<ContentConfigPayload>& payload, std::string& reason) {
    try {
        Require(payload.has_value(), "payload is missing");
        Require(payload->Version > 0, "version is invalid");
        Require(!IsBlank(payload->ContentHash), "content hash is empty");
        Require(payload->InventoryBank && !payload->InventoryBank->Items.empty(), "inventory bank is missing or empty");
        Require(payload->ShopCatalog && !payload->ShopCatalog->Shops.empty(), "shop catalog is missing or empty");

        const auto& items = payload->InventoryBank->Items;
        const auto& shops = payload->ShopCatalog->Shops;
        std::set<std::string> itemKeys, shopKeys;
        for (std::size_t i = 0; i < items.size(); ++i) CheckItem(items[i], i, itemKeys);
        for (std::size_t i = 0; i < shops.size(); ++i) CheckShop(shops[i], i, itemKeys, shopKeys);
        return ContentConfig{payload->InventoryBank->ToBank(), payload->ShopCatalog->ToCatalog()};
    } catch (const Rejected& rejected) { reason = rejected.what(); }
    return {};
}
