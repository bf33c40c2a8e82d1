/*
 * Keeps, for each shop in the catalogue, a shuffled pick of its items as copies from the inventory
 * bank, and fits that pick to what quests demand. A catalogue change draws all stock anew, while
 * quest requirements outlive it and are applied to the new stock. Each path that changes stock or
 * requirements ends in ApplyRequiredDescriptors, which rebuilds the copies. What the getters
 * return points into that stock, so it mustn't be kept across a reload or a change of
 * requirements.
 */
#include "Shop/ShopManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/LowerLetters.h"
#include "Inventory/IInventoryManager.h"
#include "Maths/IListExtensions.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"
#include "Shop/ShopCatalog.h"

#include <algorithm>
#include <limits>

#include <fmt/format.h>

namespace {

// Lets a spoken name such as "Ice creams" meet the key "ice_cream".
std::string NormalizeItemKey(const std::string& name) {
    // "Ice creams" becomes "ice creams", then "ice_creams", then "ice_cream". A key that really
    // ends in "s" loses it too, so both sides of a comparison must go through here: "glass" meets
    // "glass" as "glas".
    std::string key = LowerLetters(Trimmed(name));
    std::ranges::replace(key, ' ', '_');
    if (key.size() > 1 && key.ends_with('s')) key.pop_back();
    return key;
}

}  // namespace

ShopManager::ShopManager(ShopCatalog& catalog, const IInventoryManager& inventoryManager)
    : _catalog(catalog),
      _inventoryManager(inventoryManager),
      _random(std::uint64_t(Random::Shared().Below(std::numeric_limits<int>::max()))) {
    // Changed is raised only by a later Replace, so the catalogue's present content has to be
    // loaded by hand.
    catalog.Changed.Subscribe(*this, [this] { ReloadCatalog(); });
    ReloadCatalog();
}

const std::vector<InventoryItem>& ShopManager::GetItemsForSale(const std::string& shopKey) const {
    static const std::vector<InventoryItem> None;
    const auto shop = std::ranges::find(_shops, shopKey, &Shop::Key);
    return shop == _shops.end() ? None : shop->ItemsForSale;
}

const InventoryItem* ShopManager::TryGetForSaleItem(const std::string& shopKey, const std::string& itemKey) const {
    if (itemKey.empty()) return nullptr;
    const auto& stock = GetItemsForSale(shopKey);
    // The exact key, in any case, goes first, since two different keys may look alike once they
    // are normalised.
    auto found = std::ranges::find_if(stock, [&](const InventoryItem& item) { return EqualAnyCase(item.Key, itemKey); });
    if (found == stock.end())
        found = std::ranges::find(stock, NormalizeItemKey(itemKey), [](const auto& item) { return NormalizeItemKey(item.Key); });
    return found == stock.end() ? nullptr : &*found;
}

void ShopManager::EnsureQuestItems(const std::vector<QuestItemRequirement>& requirements) {
    // All requirements are noted before any stock changes; otherwise making room for one item
    // could push out another of the same batch.
    for (const auto& [itemKey, descriptorKeys] : requirements) _requirementsByItem[itemKey].push_back(descriptorKeys);
    for (Shop& shop : _shops) {
        for (const auto& requirement : requirements) EnsureItemForSale(shop, requirement.ItemKey);
        IListExtensions::Shuffle(shop.ItemsForSale, &_random);
    }
    ApplyRequiredDescriptors();
}

void ShopManager::ReleaseQuestItems(const std::vector<QuestItemRequirement>& requirements) {
    for (const auto& [itemKey, descriptorKeys] : requirements) {
        const auto entry = _requirementsByItem.find(itemKey);
        if (entry == _requirementsByItem.end()) continue;
        auto& lists = entry->second;
        // Takes away one equal list only, so a second quest with the same requirement keeps its
        // own. The item stays in stock; it merely gets its other descriptors back once no list
        // narrows it.
        if (const auto list = std::ranges::find(lists, descriptorKeys); list != lists.end()) lists.erase(list);
        if (lists.empty()) _requirementsByItem.erase(entry);
    }
    ApplyRequiredDescriptors();
}

void ShopManager::ReloadCatalog() {
    _shops.clear();
    for (const auto& [key, items] : _catalog.ItemsByShop())
        _shops.push_back({key, {items.begin(), items.end()}, PickForSale(items)});
    for (Shop& shop : _shops) {
        // The new draw knows nothing of running quests, so their items are put back in, and the
        // shuffle keeps them from gathering at the end.
        for (const auto& [itemKey, lists] : _requirementsByItem) EnsureItemForSale(shop, itemKey);
        if (!_requirementsByItem.empty()) IListExtensions::Shuffle(shop.ItemsForSale, &_random);
    }
    ApplyRequiredDescriptors();
}

std::vector<InventoryItem> ShopManager::PickForSale(const std::vector<std::string>& candidateKeys) {
    std::vector<InventoryItem> picked;
    for (const std::string& key : candidateKeys) {
        if (const auto* item = _inventoryManager.TryGetItem(key))
            picked.push_back(*item);
        else
            KivoWorldLog.Error("ShopManager: catalog item '" + key + "' is not in the inventory bank; skipping");
    }
    IListExtensions::Shuffle(picked, &_random);
    // The smaller of the two sizes, because resize would otherwise fill a short stock with blank
    // items: 4 picked stay 4, 9 become 6.
    picked.resize(std::min(picked.size(), ItemsForSalePerShop));
    return picked;
}

void ShopManager::EnsureItemForSale(Shop& shop, const std::string& itemKey) {
    auto& stock = shop.ItemsForSale;
    // A quest item enters only the shops whose own catalogue lists it, and never twice.
    if (!shop.CatalogPool.contains(itemKey) || std::ranges::count(stock, itemKey, &InventoryItem::Key) > 0) return;
    const InventoryItem* item = _inventoryManager.TryGetItem(itemKey);
    if (!item) return KivoWorldLog.Error("ShopManager: quest requires item '" + itemKey + "' which is not in the inventory bank");
    if (stock.size() < ItemsForSalePerShop) return stock.push_back(*item);

    // With six items in stock, the first one that no quest needs gives up its place.
    auto spare = std::ranges::find_if(stock, [this](const auto& stocked) { return !_requirementsByItem.contains(stocked.Key); });
    if (spare == stock.end()) {
        // Stepping back from the end is valid, since a stock that gets this far has at least six
        // items. The last one has to go.
        --spare;
        KivoWorldLog.Error(fmt::format("ShopManager: all items in '{}' are required; kicking '{}' to make room for '{}'",
                                       shop.Key, spare->Key, itemKey));
    }
    *spare = *item;
}

void ShopManager::ApplyRequiredDescriptors() {
    for (Shop& shop : _shops)
        for (InventoryItem& stocked : shop.ItemsForSale)
            if (const auto* item = _inventoryManager.TryGetItem(stocked.Key)) stocked = NarrowToRequiredDescriptors(*item);
}

InventoryItem ShopManager::NarrowToRequiredDescriptors(const InventoryItem& item) const {
    const auto requirements = _requirementsByItem.find(item.Key);
    if (!item.HasDescriptors() || requirements == _requirementsByItem.end()) return item;

    // Gathers the descriptors of all quests on this item: one that checks "size" and one that
    // checks "colour" leave both on sale.
    std::set<std::string> checked;
    for (const auto& descriptorKeys : requirements->second) {
        if (descriptorKeys.empty()) return item;  // that quest takes any variant
        for (const std::string& key : descriptorKeys) checked.insert(LowerLetters(key));
    }
    InventoryItem narrowed = item;
    std::erase_if(narrowed.Descriptors, [&](const auto& descriptor) { return !checked.contains(LowerLetters(descriptor.Key)); });
    if (narrowed.HasDescriptors()) return narrowed;

    KivoWorldLog.Error("ShopManager: the inventory bank has none of the descriptors quests check on '" + item.Key +
                       "'; selling it with every descriptor");
    return item;
}
