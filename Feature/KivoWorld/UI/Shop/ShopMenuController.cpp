#include "UI/Shop/ShopMenuController.h"

#include "Tasks/Finally.h"

void ShopMenuController::Construct(ConstructBase<AbstractScreenController>, IShopMenuRequestQueue& requests,
                                   IShopUIPresenter& presenter) {
    _requests = &requests;
    _presenter = &presenter;
}

void ShopMenuController::OnStarted() {
    _requests->RequestQueued().Subscribe(*this, [this] { HandleRequest(); });
    HandleRequest();  // one may have come before the screen existed
}

void ShopMenuController::CancelActiveRun() {
    if (_requests) _requests->ClearPending();
    AbstractScreenController::CancelActiveRun();
}

// During a run the request stays in its queue, where a newer one may still replace it.
void ShopMenuController::HandleRequest() {
    if (_isRunning) return AbstractScreenController::CancelActiveRun();
    DrainAsync().Forget();
}

Task<> ShopMenuController::DrainAsync() {
    _isRunning = true;
    const Finally done([this] {
        _isRunning = false;
        if (_activity.IsCancelled()) _requests->ClearPending();
    });
    while (!Ended().IsCancelled() && !_activity.IsCancelled()) {
        const auto shopKey = _requests->TryConsume();
        if (!shopKey) break;
        co_await RunWithoutCharacter([&](CancelToken token) { return _presenter->RunAsync(_view, *shopKey, std::move(token)); },
                                     "Shop menu run failed");
    }
}
