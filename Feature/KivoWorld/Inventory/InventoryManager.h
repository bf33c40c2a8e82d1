/*
 * Answers questions about ownership from a list in memory, decoded from the journal. Grants and
 * revokes, whether called directly or signalled by dialogue, write to the store alone, and its
 * change notice makes the list anew. Anything added to the list directly would be lost at the next
 * snapshot.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryConstants.h"
#include "Inventory/InventorySignals.h"
#include "Journal/JournalStore.h"
#include "Messaging/MessageChannel.h"

class IJournalManager;
class IKivoWorldTrackingCoordinator;
class InventoryBank;

// Ownership lives in the journal, one entry for each item, so that scripts can read and write it like any variable.
class InventoryManager final : public IInventoryManager, public Living {
public:
    InventoryManager(IJournalManager& journal, InventoryBank& bank, ISubscriber<GrantItemDialogueSignal>& grantItem,
                     ISubscriber<RevokeItemDialogueSignal>& revokeItem, IPublisher<InventoryListChangedSignal>& listChanged,
                     IPublisher<ItemGrantedSignal>& itemGranted, IPublisher<ItemRevokedSignal>& itemRevoked,
                     IKivoWorldTrackingCoordinator& tracking);

    const InventoryItem* TryGetItem(const std::string& key) const override;
    void GrantVariant(const std::string& baseKey, const DescriptorMap& descriptors) override;
    // True only when a variant was really taken; a failed lookup changes nothing and sends no
    // signal.
    bool RevokeVariant(const std::string& baseKey, const DescriptorMap& descriptors) override;

    std::vector<OwnedItemVariant> GetOwnedVariants(const std::string& baseKey) const override;
    int OwnedVariantCount() const override { return static_cast<int>(_allOwnedVariants.size()); }
    // Each snapshot refills this very list, so whoever grants or revokes while walking it needs a
    // copy.
    const std::vector<OwnedItemVariant>& GetAllOwnedVariants() const override { return _allOwnedVariants; }
    std::optional<OwnedItemVariant> TryGetOwnedVariant(const std::string& baseKey,
                                                       const DescriptorMap& descriptors) const override;

    bool HasRecentlyAcquiredVariant() const override { return _recentlyAcquiredVariant.has_value(); }
    OwnedItemVariant ConsumeRecentlyAcquiredVariant() override;

private:
    // These two change the journal and report the variant, or nothing when refused; the public
    // methods then send the signals.
    std::optional<OwnedItemVariant> TryApplyGrant(const std::string& baseKey, const DescriptorMap& descriptors);
    std::optional<OwnedItemVariant> TryApplyRevoke(const std::string& baseKey, const DescriptorMap& descriptors);
    void EvictOwnedVariantsExcept(const std::string& baseKey);
    void OnStoreChanged(const JournalChange& change);
    void PublishSnapshot();

    // Empty for an item that isn't owned.
    std::string ReadEntry(const std::string& baseKey) const;
    void WriteEntry(const std::string& baseKey, const std::string& entry);  // the empty text erases it

    JournalStore<JournalText> _store{"inventory", InventoryJournalKeys::Item};
    const InventoryBank& _bank;
    IPublisher<InventoryListChangedSignal>& _listChangedPublisher;
    IPublisher<ItemGrantedSignal>& _itemGrantedPublisher;
    IPublisher<ItemRevokedSignal>& _itemRevokedPublisher;
    IKivoWorldTrackingCoordinator& _trackingCoordinator;
    std::vector<OwnedItemVariant> _allOwnedVariants;  // in the bank's order
    // Kept in memory only, so a grant not yet presented is forgotten when the manager goes.
    std::optional<OwnedItemVariant> _recentlyAcquiredVariant;
};
