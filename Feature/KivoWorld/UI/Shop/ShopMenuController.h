#pragma once
#include "Records/Members.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "UI/AbstractScreenController.h"
#include "UI/Shop/ShopModalView.h"

// Opens the menus that are asked for outside a conversation, one at a time: a newer request replaces the menu on screen.
class ShopMenuController final : public AbstractScreenController {
public:
    void Construct(ConstructBase<AbstractScreenController>, IShopMenuRequestQueue& requests, IShopUIPresenter& presenter);

protected:
    void OnStarted() override;
    void OnDestroyed() override { CancelActiveRun(); }
    // Also drops the request that waits for the run's end.
    void CancelActiveRun() override;

private:
    void HandleRequest();
    Task<> DrainAsync();

    Ref<ShopModalView> _view;

    IShopMenuRequestQueue* _requests = nullptr;
    IShopUIPresenter* _presenter = nullptr;
    bool _isRunning = false;

public:
    using Serialised = Members<ShopMenuController, &ShopMenuController::_view>;
};
