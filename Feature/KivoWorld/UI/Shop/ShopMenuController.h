/*
 * Connects the queue of shop menu requests to the shop presenter: each shop key served becomes a
 * run on the modal view. Construct has to precede OnStarted, which uses both pointers.
 */
#pragma once
#include "Records/Members.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "UI/AbstractScreenController.h"
#include "UI/Shop/ShopModalView.h"

// Opens the menus that are asked for outside a conversation, always the latest.
class ShopMenuController final : public AbstractScreenController {
public:
    ShopMenuController() : AbstractScreenController("Shop menu", Waiting::AreDropped) {}
    void Construct(ConstructBase<AbstractScreenController>, IShopMenuRequestQueue& requests, IShopUIPresenter& presenter) {
        _requests = &requests;
        _presenter = &presenter;
    }

protected:
    void OnStarted() override {
        Serve(*_requests, [this](const std::string& shopKey) -> ScreenRun {
            // Captures the key by value, since the run may start after the reference passed in has
            // ended.
            return {[this, shopKey](CancelToken token) { return _presenter->RunAsync(_view, shopKey, token); }};
        });
    }

private:
    Ref<ShopModalView> _view;
    IShopMenuRequestQueue* _requests = nullptr;
    IShopUIPresenter* _presenter = nullptr;

public:
    using Serialised = Members<ShopMenuController, &ShopMenuController::_view>;
};
