/*
 * Turns a shop's stock into menu texts and keeps the menu up for as long as one RunAsync lasts. It
 * stores nothing between calls: stock, texts and hints are read anew at each opening, and the
 * services it refers to must outlive it.
 */
#pragma once
#include "Shop/IShopUIPresenter.h"

class IDialogueLineLookup;
class IHintManager;
class IKivoWorldTrackingCoordinator;
class IShopManager;

class ShopUIPresenter final : public IShopUIPresenter, public Living {
public:
    ShopUIPresenter(const IShopManager& shopManager, IDialogueLineLookup& lineLookup, const IHintManager& hintManager,
                    IKivoWorldTrackingCoordinator& tracking)
        : _shopManager(shopManager), _lineLookup(lineLookup), _hintManager(hintManager), _tracking(tracking) {}

    Task<> RunAsync(Ref<IShopUIView> view, std::string shopKey, CancelToken token) override;

private:
    std::vector<ShopItemData> BuildRows(const std::string& shopKey) const;
    std::vector<HintSpannedText> BuildText(const std::string& lineId) const;

    const IShopManager& _shopManager;
    IDialogueLineLookup& _lineLookup;
    const IHintManager& _hintManager;
    IKivoWorldTrackingCoordinator& _tracking;
};
