/*
 * Grants and revokes by rewriting journal entries, and rebuilds the list of owned variants from
 * them. A grant is checked against the bank, clears the entries of other items and writes its own;
 * each write comes back through OnStoreChanged to PublishSnapshot, which decodes the entries of
 * the bank's items and announces the list. Only then do the granted and revoked signals go out, so
 * their listeners find the inventory up to date.
 */
#include "Inventory/InventoryManager.h"

#include "Common/Errors.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/InventoryDsl.h"
#include "Inventory/InventoryUtilities.h"
#include "Journal/IJournalManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

namespace {

std::optional<OwnedItemVariant> ParseCommandPath(std::string_view command, const std::string& path) {
    auto variant = InventoryDsl::TryParseItemPath(path);
    if (!variant) KivoWorldLog.Error(fmt::format("{} received an unparseable item path ('{}')", command, path));
    return variant;
}

std::string EncodeOwned(const InventoryItem& item, const OwnedItemVariant::DescriptorMap& descriptors) {
    return item.HasDescriptors() ? InventoryDsl::EncodeVariantDescriptors(item.Descriptors, descriptors)
                                 : InventoryDsl::OwnedSentinel;
}

// Any text at all means that an item without descriptors is owned, not just the sentinel.
std::vector<OwnedItemVariant> DecodeOwned(const InventoryItem& item, const std::string& entry) {
    if (entry.empty()) return {};
    return item.HasDescriptors() ? InventoryDsl::DecodeVariants(item.Key, entry) : std::vector{OwnedItemVariant{item.Key, {}}};
}

}  // namespace

InventoryManager::InventoryManager(IJournalManager& journal, InventoryBank& bank, ISubscriber<GrantItemDialogueSignal>& grantItem,
                                   ISubscriber<RevokeItemDialogueSignal>& revokeItem,
                                   IPublisher<InventoryListChangedSignal>& listChanged,
                                   IPublisher<ItemGrantedSignal>& itemGranted, IPublisher<ItemRevokedSignal>& itemRevoked,
                                   IKivoWorldTrackingCoordinator& tracking)
    : _bank(bank),
      _listChangedPublisher(listChanged),
      _itemGrantedPublisher(itemGranted),
      _itemRevokedPublisher(itemRevoked),
      _trackingCoordinator(tracking) {
    // The store joins the journal first, since the snapshot at the end of the constructor reads
    // from it.
    journal.RegisterStore(&_store);
    // Entries are decoded by the item's schema, so a new bank can change what the same journal
    // means.
    bank.Changed.Subscribe(*this, [this] { PublishSnapshot(); });
    _store.OnChanged().Subscribe(*this, [this](const JournalChange& change) { OnStoreChanged(change); });
    grantItem.Subscribe(*this, [this](const GrantItemDialogueSignal& signal) {
        if (const auto path = ParseCommandPath("grant_item", signal.ItemPath)) GrantVariant(path->BaseKey, path->Descriptors);
    });
    revokeItem.Subscribe(*this, [this](const RevokeItemDialogueSignal& signal) {
        if (const auto path = ParseCommandPath("revoke_item", signal.ItemPath)) RevokeVariant(path->BaseKey, path->Descriptors);
    });
    PublishSnapshot();
}

const InventoryItem* InventoryManager::TryGetItem(const std::string& key) const { return _bank.Items().Find(key); }

void InventoryManager::GrantVariant(const std::string& baseKey, const DescriptorMap& descriptors) {
    const auto variant = TryApplyGrant(baseKey, descriptors);
    if (!variant) return;
    _trackingCoordinator.TrackItemReceive(variant->BaseKey, variant->Descriptors);
    _itemGrantedPublisher.Publish({*variant});
}

bool InventoryManager::RevokeVariant(const std::string& baseKey, const DescriptorMap& descriptors) {
    const auto variant = TryApplyRevoke(baseKey, descriptors);
    if (variant) _itemRevokedPublisher.Publish({*variant});
    return variant.has_value();
}

std::vector<OwnedItemVariant> InventoryManager::GetOwnedVariants(const std::string& baseKey) const {
    auto variants = _allOwnedVariants;
    std::erase_if(variants, [&](const OwnedItemVariant& variant) { return variant.BaseKey != baseKey; });
    return variants;
}

std::optional<OwnedItemVariant> InventoryManager::TryGetOwnedVariant(const std::string& baseKey,
                                                                     const DescriptorMap& descriptors) const {
    const auto found = std::ranges::find_if(_allOwnedVariants, [&](const OwnedItemVariant& variant) {
        return variant.BaseKey == baseKey && variant.MatchesAll(descriptors);
    });
    return found == _allOwnedVariants.end() ? std::nullopt : std::optional(*found);
}

OwnedItemVariant InventoryManager::ConsumeRecentlyAcquiredVariant() {
    if (!_recentlyAcquiredVariant) throw InvalidOperation("No recently acquired variant");
    // Emptied as it is returned, so a second call throws until the next grant.
    return *std::exchange(_recentlyAcquiredVariant, std::nullopt);
}

std::optional<OwnedItemVariant> InventoryManager::TryApplyGrant(const std::string& baseKey, const DescriptorMap& descriptors) {
    const auto* item = TryGetItem(baseKey);
    if (!item) {
        KivoWorldLog.Error("Failed to grant variant for unknown item (" + baseKey + ")");
        return {};
    }
    std::string error;
    // Checked before anything is written: a refused grant leaves the learner's things alone.
    const auto validated = InventoryUtilities::TryGetValidatedDescriptors(*item, descriptors, error);
    if (!validated) {
        KivoWorldLog.Error(fmt::format("Failed to grant variant for item ({}): {}", baseKey, error));
        return {};
    }
    // The copy is made before the first write, because baseKey may refer into the list that
    // GetAllOwnedVariants lends out, and each write rebuilds that list.
    const OwnedItemVariant variant{baseKey, *validated};
    const auto entry = EncodeOwned(*item, *validated);
    // Clears the other items; the write below then replaces whatever variants this item had, so
    // that one remains. With a scarf and a blue hat owned, granting a red hat erases the scarf's
    // entry and overwrites "color=blue" with "color=red".
    EvictOwnedVariantsExcept(variant.BaseKey);
    WriteEntry(variant.BaseKey, entry);
    // A grant that has not been consumed yet gives way to this one.
    return _recentlyAcquiredVariant = variant;
}

std::optional<OwnedItemVariant> InventoryManager::TryApplyRevoke(const std::string& baseKey, const DescriptorMap& descriptors) {
    const auto* item = TryGetItem(baseKey);
    if (!item) {
        KivoWorldLog.Error("Failed to revoke variant for unknown item (" + baseKey + ")");
        return {};
    }
    // A plain item has nothing to match, so descriptors are ignored. For others a part is enough:
    // color=red also finds a hat that is red and big.
    auto variant = TryGetOwnedVariant(baseKey, item->HasDescriptors() ? descriptors : DescriptorMap());
    if (!variant) return {};
    auto encoded = item->HasDescriptors() ? InventoryDsl::SplitVariants(ReadEntry(baseKey)) : std::vector{ReadEntry(baseKey)};
    // The text must match to the letter, with each descriptor of the schema named in order and
    // values in lower case; otherwise nothing is revoked.
    const auto found = std::ranges::find(encoded, EncodeOwned(*item, variant->Descriptors));
    if (found == encoded.end()) return {};
    encoded.erase(found);
    // Taking "color=red" from "color=red;color=blue" writes back "color=blue"; taking the last one
    // leaves the empty text.
    WriteEntry(variant->BaseKey, InventoryDsl::JoinVariants(encoded));
    return variant;
}

void InventoryManager::EvictOwnedVariantsExcept(const std::string& baseKey) {
    for (const auto& variant : std::vector(_allOwnedVariants))  // a copy: each write makes a new snapshot
        if (variant.BaseKey != baseKey) WriteEntry(variant.BaseKey, "");
}

void InventoryManager::OnStoreChanged(const JournalChange& change) {
    std::optional<std::string> itemKey;
    // Entries of items that the bank does not know never show in the list, so their changes need
    // no new snapshot.
    if (InventoryJournalKeys::Item.TryParse(change.Key, itemKey) && itemKey && TryGetItem(*itemKey)) PublishSnapshot();
}

void InventoryManager::PublishSnapshot() {
    _allOwnedVariants.clear();
    for (const auto& [key, item] : _bank.Items())
        std::ranges::copy(DecodeOwned(item, ReadEntry(key)), std::back_inserter(_allOwnedVariants));
    // The signal holds its own copy, so it stays as it is when the list changes again.
    _listChangedPublisher.Publish({_allOwnedVariants});
}

std::string InventoryManager::ReadEntry(const std::string& baseKey) const {
    JournalText entry;
    return _store.TryGetValue(InventoryUtilities::GetJournalKey(baseKey), entry) ? entry.value_or("") : "";
}

void InventoryManager::WriteEntry(const std::string& baseKey, const std::string& entry) {
    _store.SetValue(InventoryUtilities::GetJournalKey(baseKey), entry);
}
