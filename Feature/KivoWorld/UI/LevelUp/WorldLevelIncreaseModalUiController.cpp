/*
 * Shows a level-up in two stages that the reward director runs by their registered handlers. The
 * first darkens the screen and ends at once; the second fills the view, plays the badge and the
 * sound, then waits on _dismissed. A click on the view's button completes _dismissed, so the
 * waiting coroutine goes on and its Finally block cleans up. Disabling the component withdraws the
 * handlers and cancels a wait that is still open.
 */
#include "UI/LevelUp/WorldLevelIncreaseModalUiController.h"

#include "Tasks/Finally.h"

void WorldLevelIncreaseModalUiController::Construct(IWorldLevelDefinitions& levels, IRewardPresentationDirector& director,
                                                    IDialogueLineLookup& lines, ISfxManager& sfx,
                                                    IScreenVectaPanelProvider& panelProvider,
                                                    IKivoWorldTrackingCoordinator& tracking) {
    _levels = &levels;
    _director = &director;
    _lines = &lines;
    _sfx = &sfx;
    _panelProvider = &panelProvider;
    _tracking = &tracking;
}

void WorldLevelIncreaseModalUiController::OnStarted() {
    _initialized = true;
    RegisterStages();
    _worldLevelUnlockModalView->OnUnlockedClicked.Subscribe(*this, [this] { HandleUnlockClicked(); });
    // May give nothing, so each later use of the badge tests it and the modal works without one.
    _worldBadge = _panelProvider->TryAcquireWidget<WorldLevelUnlockModalWorldVectaView>();
}

void WorldLevelIncreaseModalUiController::OnEnabled() {
    // An enable that comes before OnStarted registers nothing here, since OnStarted does it. Later
    // enables put back what OnDisabled took away.
    if (_initialized) RegisterStages();
}

void WorldLevelIncreaseModalUiController::RegisterStages() {
    _director->RegisterStage(RewardStage::Vignette, RewardStageHandler::Of<&Self::ShowVignetteAsync>(*this));
    _director->RegisterStage(RewardStage::LevelUpModal, RewardStageHandler::Of<&Self::PresentModalAsync>(*this));
    _director->RegisterRelease(RewardRelease::Of<&Self::HideVignette>(*this));
}

void WorldLevelIncreaseModalUiController::OnDisabled() {
    if (!_initialized) return;
    _director->UnregisterStage(RewardStage::Vignette, RewardStageHandler::Of<&Self::ShowVignetteAsync>(*this));
    _director->UnregisterStage(RewardStage::LevelUpModal, RewardStageHandler::Of<&Self::PresentModalAsync>(*this));
    _director->UnregisterRelease(RewardRelease::Of<&Self::HideVignette>(*this));
    if (_dismissed) _dismissed->Cancel();
    HideVignette();
}

Task<> WorldLevelIncreaseModalUiController::ShowVignetteAsync(RewardContext, CancelToken) {
    _worldLevelUnlockModalView->ShowVignette();
    co_return;
}

void WorldLevelIncreaseModalUiController::HideVignette() {
    if (_worldLevelUnlockModalView) _worldLevelUnlockModalView->Hide();
}

Task<> WorldLevelIncreaseModalUiController::PresentModalAsync(RewardContext context, CancelToken token) {
    // The wait ends with the caller's token or with this component, whichever comes first. The
    // check comes before _dismissed is replaced, so a cancelled call leaves a modal on screen
    // untouched.
    const CancelSource linked({token, Ended()});
    linked.ThrowIfCancelled();
    // The local copy identifies this call after the member has been replaced or cleared, and keeps
    // the completion alive during the wait.
    const auto dismissed = _dismissed = std::make_shared<Completion<>>();
    // Runs on each way out of the coroutine, by a tap as well as by an exception from a cancelled
    // wait.
    const Finally close([&] {
        if (_dismissed != dismissed) return;  // a newer modal has the view
        _dismissed = nullptr;
        HideVignette();
        if (_worldBadge) _worldBadge->AnimateExit();
    });
    ShowModal(context.Level);
    co_await dismissed->Result().Until(linked);
}

void WorldLevelIncreaseModalUiController::ShowModal(int level) {
    const auto unlocks = UnlocksToShow(level);
    // With nothing to unlock, the button's line is "continue_button".
    _worldLevelUnlockModalView->Show(unlocks, _lines->GetLocalizedLine(unlocks.empty() ? "continue_button" : "unlock_button"));
    _tracking->TrackUiShow("hud", "modal", "world_level_unlock_modal", "open");
    if (_worldBadge) {
        _worldBadge->SetWorldLevel(level);
        _worldBadge->Play();
    }
    _sfx->Play(_levelUpSfx);
}

std::vector<UnlockDisplayData> WorldLevelIncreaseModalUiController::UnlocksToShow(int level) const {
    std::vector<UnlockDisplayData> shown;
    for (const UnlockDefinition& unlock : _levels->GetUnlocksAtLevel(level)) {
        LocalizedDialogueLine name;
        // An unlock needs a line id, an icon and a text that is found. Of three unlocks with one
        // lacking its icon, two are shown.
        if (unlock.UnlockLineId && unlock.UnlockIcon && _lines->TryGetLocalizedLine(*unlock.UnlockLineId, name))
            shown.push_back({name.Text, unlock.UnlockIcon});
    }
    return shown;
}

void WorldLevelIncreaseModalUiController::HandleUnlockClicked() {
    // Hides the card without waiting for the coroutine, whose own cleanup hides it again and sends
    // the badge away.
    _worldLevelUnlockModalView->Hide();
    if (_dismissed) _dismissed->Complete();
}
