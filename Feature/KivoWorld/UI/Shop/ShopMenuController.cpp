#include "UI/Shop/ShopMenuController.h"

#include "Foundation/KivoWorldLog.h"
#include "Tasks/Finally.h"
#include "Tasks/Quietly.h"

#include <fmt/format.h>

void ShopMenuController::Construct(IShopMenuRequestQueue& requests, IShopUIPresenter& presenter, CancelSource& activity,
                                   IPublisher<DialogueStartedSignal>& started, IPublisher<DialogueCanceledSignal>& canceled,
                                   ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                                   ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged) {
    _requests = &requests;
    _presenter = &presenter;
    _activity = activity;
    _started = &started;
    _canceled = &canceled;
    _cancelRequested = &cancelRequested;
    _projectsChanged = &projectsChanged;
}

void ShopMenuController::OnStarted() {
    _requests->RequestQueued().Subscribe(*this, [this] { HandleRequest(); });
    _cancelRequested->Subscribe(*this, [this](const auto&) { CancelPendingAndActive(); });
    _projectsChanged->Subscribe(*this, [this](const auto&) { CancelPendingAndActive(); });
    HandleRequest();  // one may have come before the screen existed
}

void ShopMenuController::OnDestroyed() {
    if (_requests) CancelPendingAndActive();
}

void ShopMenuController::HandleRequest() {
    if (_isRunning) return CancelActive();
    DrainAsync().Forget();
}

void ShopMenuController::CancelActive() {
    if (_runCancellation) CancelSource(*_runCancellation).Cancel();  // a copy, since the run may clean up inside the call
}

void ShopMenuController::CancelPendingAndActive() {
    _requests->ClearPending();
    CancelActive();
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
        co_await RunMenuAsync(*shopKey);
    }
}

Task<> ShopMenuController::RunMenuAsync(std::string shopKey) {
    _runCancellation = CancelSource({_activity});
    try {
        _started->Publish({NpcKey::None});
        co_await Quietly(_presenter->RunAsync(_view, shopKey, *_runCancellation));
    } catch (const std::exception& failure) { KivoWorldLog.Error(fmt::format("Shop menu run failed: {}", failure.what())); }
    _runCancellation.reset();
    _canceled->Publish({NpcKey::None});
}
