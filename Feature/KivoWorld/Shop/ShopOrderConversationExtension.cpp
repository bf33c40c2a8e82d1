/*
 * Ties a speaking node to a shop through its "shop" header, and leaves a node without one alone.
 * Today's stock serves both halves: its names and descriptor values become recognition hints, and
 * a conclusion's payload is measured against it. The payload is parsed, looked up and checked in
 * that order, and the grant comes last, so a vetoed order gives the learner nothing.
 */
#include "Shop/ShopOrderConversationExtension.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDsl.h"
#include "Inventory/InventoryUtilities.h"
#include "Shop/IShopManager.h"

#include <fmt/format.h>

namespace {

std::string ShopOf(const NodeMetadata& node) { return node.GetHeader("shop").value_or(""); }

bool RejectOrder(const NodeMetadata& node, const std::string& reason) {
    KivoWorldLog.Error(fmt::format("Shop order on node '{}' {}; taking the fallback branch", node.NodeName, reason));
    return false;
}

// The learner may name a descriptor that the item has, but that isn't asked for today. An unknown one stays, and fails the order.
void DropOffMenuDescriptors(OwnedItemVariant& order, const InventoryItem& stocked, const InventoryItem& whole) {
    // If a drink has "size" and "ice" but is sold today by "size" alone, a spoken "ice" is dropped
    // here.
    std::erase_if(order.Descriptors, [&](const auto& named) {
        return !stocked.TryGetDescriptorSchema(named.first) && whole.TryGetDescriptorSchema(named.first);
    });
}

}  // namespace

void ShopOrderConversationExtension::AddRecognitionHints(const NodeMetadata& node, std::set<std::string>& hints) {
    const std::string shop = ShopOf(node);
    if (shop.empty()) return;
    for (const InventoryItem& item : _shopManager.GetItemsForSale(shop)) {
        AddLine(item.NameLineId(), node, hints);
        // The stocked copy lists only the descriptors on sale today, so the hints shrink along
        // with it.
        for (const auto& descriptor : item.Descriptors)
            for (const std::string& lineId : descriptor.GetValueLineIds()) AddLine(lineId, node, hints);
    }
}

void ShopOrderConversationExtension::AddLine(const std::string& lineId, const NodeMetadata& node, std::set<std::string>& hints) {
    LocalizedDialogueLine line;
    if (!_lineLookup.TryGetLocalizedLine(lineId, line))
        return KivoWorldLog.Warning(
            fmt::format("ShopOrderConversationExtension: no line '{}' for a recognition hint on node '{}'; skipping it", lineId,
                        node.NodeName));
    if (!line.Text.empty()) hints.insert(line.Text);
}

bool ShopOrderConversationExtension::OnConcluded(const NodeMetadata& node, const SpeakingTurnResult& result) {
    const std::string shop = ShopOf(node);
    // True lets the conclusion stand: without a shop or a chosen conclusion there is no order to
    // judge.
    if (shop.empty() || result.ConclusionIndex < 0) return true;

    const std::string& payload = result.ConclusionPayload;
    auto order = InventoryDsl::TryParseItemPath(payload);
    if (!order) return RejectOrder(node, fmt::format("concluded success but its payload '{}' could not be parsed", payload));
    const InventoryItem* stocked = _shopManager.TryGetForSaleItem(shop, order->BaseKey);
    if (!stocked) return RejectOrder(node, fmt::format("chose '{}', which is not for sale in '{}'", order->BaseKey, shop));
    if (const auto* whole = _inventoryManager.TryGetItem(stocked->Key)) DropOffMenuDescriptors(*order, *stocked, *whole);

    std::string problem;
    // Checked against the stocked item rather than the bank's, so the learner has to name only
    // what the menu offers.
    const auto descriptors =
        InventoryUtilities::TryGetValidatedDescriptors(*stocked, order->Descriptors, problem, /*requireEveryDescriptor=*/true);
    if (!descriptors)
        return RejectOrder(node, fmt::format("for '{}' had invalid descriptors '{}' ({})", stocked->Key, payload, problem));
    // Grants by the stocked key, since the spoken one may differ in case, spaces or a plural "s".
    _inventoryManager.GrantVariant(stocked->Key, *descriptors);
    return true;
}
