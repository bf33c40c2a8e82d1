// The top bar's button: back to the previous place, or out of the world.
#include "UI/Hud/KivoWorldHudController.h"

#include "Tasks/Finally.h"

void KivoWorldHudController::OnQuit() {
    if (CanQuit() && !_quitScheduled) RequestQuitAsync().Forget();
}

bool KivoWorldHudController::CanQuit() const { return !_scenes->IsTransitioning() && !_quitDrawer->IsOpen() && !_exitRequested; }

Task<> KivoWorldHudController::RequestQuitAsync() {
    _quitScheduled = true;
    _navigationStarted = false;
    CancelSource request({_activity, _presentations->PresentationToken()});
    // Going back destroys this HUD, and must go on all the same.
    const CancelCallback onDestroyed(Ended(), [&] {
        if (!_navigationStarted) request.Cancel();
    });
    const Finally done([&] {
        _quitScheduled = false;
        // A course reset also cancels the leave, and the learner must be able to ask again.
        if (request.IsCancelled() && !_activity.IsCancelled()) _exitRequested = false;
    });
    co_await _presentations->PresentPromptAsync([this] { return !_dialogueActive && CanQuit(); },
                                                [this](CancelToken token) { return PresentQuitAsync(token); }, true, request);
}

Task<> KivoWorldHudController::PresentQuitAsync(CancelToken token) {
    const Finally hideCanceledPrompt([&] {
        if (token.IsCancelled() && _quitDrawer && _quitDrawer->IsOpen()) _quitDrawer->HideImmediately();
    });
    if (_pointer->Target() == UiElement::BackButton) _pointer->Dismiss();
    _menuOpened->Publish({});

    if (_useBackNavigation)
        co_await QuitAsync(token);
    else if (_progress->Stats().HasIncompleteTasks())
        _quitDrawer->Show();
    else
        LeaveSession();

    // Once the learner is leaving, the prompt keeps the screen to the end.
    co_await WaitUntil([this] { return !_quitDrawer || (!_quitDrawer->IsOpen() && !_exitRequested); }, token);
}

Task<> KivoWorldHudController::QuitAsync(CancelToken token) {
    if (!_onboarding->OpensConversationOnReturn()) _sfx->Play(_leaveInteriorSfx);
    _navigationStarted = true;
    const bool navigated = co_await _scenes->NavigateBackAsync(_backNavigationTransition, _activity);
    token.ThrowIfCancelled();
    if (navigated && _scenes->CurrentSceneId() == SceneId::Overworld) _sfx->Play(_returnToHubSfx);
    if (!navigated && !Ended().IsCancelled()) LeaveSession();
}

void KivoWorldHudController::LeaveSession() {
    if (!std::exchange(_exitRequested, true)) _quitRequests->Publish({.AudioAlreadyFaded = false});
}
