/*
 * Shows a shop's menu and waits until the learner closes it, with each row built from today's
 * stock and its hints.
 */
#include "Shop/ShopUIPresenter.h"

#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Inventory/InventoryBank.h"
#include "Shop/IShopManager.h"
#include "Tasks/Finally.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

Task<> ShopUIPresenter::RunAsync(Ref<IShopUIView> view, std::string shopKey, CancelToken token) {
    token.ThrowIfCancelled();
    // Set up before Show, so that the menu is hidden on a cancellation or an exception too. The
    // view may be gone by then, hence the test.
    const Finally hide([&view] {
        if (view) view->Hide();
    });
    view->Show(_lineLookup.GetLocalizedLine("shop_title_" + shopKey).Text, _lineLookup.GetLocalizedLine("continue_button").Text,
               BuildRows(shopKey));
    _tracking.TrackUiShow("dialogue", "menu", "shop_menu", "open");
    co_await view->WaitForCloseAsync(token);
}

std::vector<ShopItemData> ShopUIPresenter::BuildRows(const std::string& shopKey) const {
    std::vector<ShopItemData> rows;
    for (const InventoryItem& item : _shopManager.GetItemsForSale(shopKey))
        rows.push_back({BuildText(item.NameLineId()), BuildText(item.DescriptionLineId())});
    return rows;
}

std::vector<HintSpannedText> ShopUIPresenter::BuildText(const std::string& lineId) const {
    HintPayload hints;
    // A line without hints still gets its text, laid out with an empty payload.
    _hintManager.TryGetHintsForLine(lineId, hints);
    return HintTextLayout::Build(_lineLookup.GetLocalizedLine(lineId).Text, &hints);
}
