/*
 * Keeps picture addresses in a two-level map that SetEntries replaces as a whole and TryResolveUrl
 * reads. Both put the item key in lower case and take descriptor keys from InventoryDsl; if the
 * two sides encoded differently, lookups would miss.
 */
#include "Inventory/Art/RemoteInventorySpriteCatalog.h"

#include "Content/ContentServerResponse.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/LowerLetters.h"
#include "Inventory/InventoryDsl.h"

#include <fmt/format.h>

void RemoteInventorySpriteCatalog::SetEntries(const std::vector<ItemSprite>& sprites) {
    _urls.clear();
    for (const auto& sprite : sprites) {
        if (sprite.ItemKey.empty() || sprite.Url.empty()) continue;
        const auto key = InventoryDsl::EncodeCanonicalDescriptorKey(InventoryDsl::ParseDescriptorArgument(sprite.Descriptors));
        // emplace leaves an existing entry alone, so the first of two duplicates wins and the
        // second is only logged.
        if (!_urls[LowerLetters(sprite.ItemKey)].emplace(key, sprite.Url).second)
            KivoWorldLog.Error(fmt::format("Duplicate sprite entry ({}) for item ({})", key, sprite.ItemKey));
    }
}

std::optional<std::string> RemoteInventorySpriteCatalog::TryResolveUrl(const std::string& itemKey,
                                                                       const OwnedItemVariant::DescriptorMap& descriptors) const {
    const auto item = _urls.find(LowerLetters(itemKey));
    if (item == _urls.end()) return {};
    // The order of the fallback keys decides: the first one with an entry wins.
    for (const auto& key : InventoryDsl::EnumerateDescriptorFallbackKeys(descriptors))
        if (const auto found = item->second.find(key); found != item->second.end()) return found->second;
    return {};
}
