/*
 * Turns the world's signals into what the HUD view shows. Construct stores the services and
 * follows dialogues, drills and gems; OnStarted then connects the view, the score, the pointer and
 * the reward stages, and OnDestroyed takes back the anchors and stages. A reward runs
 * AnimateFillAsync and later AnimateReturnAsync, which both steer the same bar in the view. The
 * dialogue flag, the level bar's exception to it and the quest panel flag are written by the
 * signal handlers and read by LateUpdate, which aims the guidance arrow.
 */
#include "UI/Hud/KivoWorldHudController.h"

#include "Tasks/Finally.h"

// Has to run before OnStarted, which uses the pointers stored here without checking them. Score
// and visibility changes are only stored here and followed from OnStarted on, once the view has
// been given its first state.
void KivoWorldHudController::Construct(
    IPublisher<SessionQuitRequestedSignal>& quitRequests, IPublisher<MenuOpenedSignal>& menuOpened,
    ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
    ISubscriber<DialogueCanceledSignal>& dialogueCanceled, ISubscriber<FlashcardDrillStartedSignal>& drillStarted,
    ISubscriber<FlashcardDrillCompletedSignal>& drillCompleted, ISubscriber<UiVisibilityChangedSignal>& visibilityChanges,
    ISubscriber<UiVisibilityDialogueSignal>& visibilityCommands, ISubscriber<GemsAcquiredSignal>& gemsAcquired,
    ISubscriber<WorldScoreChangedSignal>& worldScores, IPlayerStateReader& playerState,
    IWorldLevelIncreasedPresentationQueue& presentations, IRewardPresentationDirector& director,
    IScreenVectaPanelProvider& panelProvider, ISfxManager& sfx, ISceneCompositionManager& scenes, ICameraController& camera,
    IKivoWorldTrackingCoordinator& tracking, IWorldLevelProgressAnchorRegistry& anchorRegistry, ISessionProgress& progress,
    IOnboardingDialogueCoordinator& onboarding, IUiVisibilityCoordinator& visibility, IUiPointer& pointer,
    const CancelSource& activity) {
    _quitRequests = &quitRequests;
    _menuOpened = &menuOpened;
    _visibilityChanges = &visibilityChanges;
    _worldScores = &worldScores;
    _playerState = &playerState;
    _presentations = &presentations;
    _director = &director;
    _panelProvider = &panelProvider;
    _sfx = &sfx;
    _scenes = &scenes;
    _camera = &camera;
    _tracking = &tracking;
    _anchorRegistry = &anchorRegistry;
    _progress = &progress;
    _onboarding = &onboarding;
    _visibility = &visibility;
    _pointer = &pointer;
    // Kept as a token, so this HUD can watch the activity's cancellation but not cause it.
    _activity = activity;

    visibilityCommands.Subscribe(*this, [this](const auto& command) { HandleUiVisibilityCommand(command); });
    dialogueStarted.Subscribe(*this, [this](const auto&) { SetDialogueActive(true); });
    dialogueCompleted.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
    // A cancelled dialogue must end the dialogue state just as a completed one does, or the HUD
    // would stay in its dialogue look and the pointer would stay hidden.
    dialogueCanceled.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
    drillStarted.Subscribe(*this, [this](const auto&) { _view->HideHud(); });
    drillCompleted.Subscribe(*this, [this](const auto&) {
        if (_view) _view->ShowHud();  // a drill also ends when its place is unloaded
    });
    gemsAcquired.Subscribe(*this, [this](const auto& gems) { _view->DisplayGemsAcquired(gems.GemTotal); });
}

void KivoWorldHudController::OnStarted() {
    _quitDrawer->LeaveRequested.Subscribe(*this, [this] { LeaveSession(); });
    _view->QuitClicked.Subscribe(*this, [this] { OnQuit(); });
    _view->HintClicked.Subscribe(*this, [this](const std::string& phrase) { _tracking->TrackHintTap(phrase); });
    _anchorRegistry->SetSource(_view);
    _view->SetBackNavigation(_useBackNavigation);
    // Asks for the present state first, since the subscription below is only told of later
    // changes.
    _view->SetWorldLevelBarVisible(_visibility->IsVisible(UiElement::WorldLevelBar));

    _worldScores->Subscribe(*this, [this](const auto& score) { HandleWorldScoreChanged(score); });
    _visibilityChanges->Subscribe(*this, [this](const auto& change) { HandleUiVisibilityChanged(change); });
    RegisterPointerAnchors();
    _playerState->OnLearnerStateChanged().Subscribe(*this, [this](const auto&) { RefreshPlayerValues(); });

    // A stage is registered as a method together with this object. OnDestroyed has to build the
    // same pairs to take them out again, so a stage added here needs its counterpart there.
    _director->RegisterStage(RewardStage::WorldBarFill, RewardStageHandler::Of<&KivoWorldHudController::AnimateFillAsync>(*this));
    _director->RegisterStage(RewardStage::WorldBarReturn,
                             RewardStageHandler::Of<&KivoWorldHudController::AnimateReturnAsync>(*this));
    _director->RegisterRelease(RewardRelease::Of<&KivoWorldHudController::ResetLevelUpState>(*this));
    // Fills the gem counter from the state as it is now instead of waiting for the next change.
    RefreshPlayerValues();
    _progressBarFlareView = _panelProvider->TryAcquireWidget<WorldLevelIncreasedProgressBarFlareVectaView>();
}

void KivoWorldHudController::OnDestroyed() {
    // Without Construct the service pointers below are still null and nothing has been registered.
    if (!IsConstructed()) return;
    _anchorRegistry->ClearSource(_view);
    // The exchange empties the member before the loop, so no anchor stays behind in the map after
    // it has been cleared.
    for (const auto& [element, anchor] : std::exchange(_pointerAnchors, {})) _pointer->ClearAnchor(element, *anchor);
    _director->UnregisterStage(RewardStage::WorldBarFill,
                               RewardStageHandler::Of<&KivoWorldHudController::AnimateFillAsync>(*this));
    _director->UnregisterStage(RewardStage::WorldBarReturn,
                               RewardStageHandler::Of<&KivoWorldHudController::AnimateReturnAsync>(*this));
    _director->UnregisterRelease(RewardRelease::Of<&KivoWorldHudController::ResetLevelUpState>(*this));
}

// Gains reach the bar only through the reward stages.
void KivoWorldHudController::HandleWorldScoreChanged(const WorldScoreChangedSignal& score) {
    // The exchange returns the old flag, so the first score passes whatever it is. After that only
    // the initial score of a course passes: scores A, B, C with C initial for a new course put A
    // and C on the bar, and B is left to the reward.
    if (std::exchange(_hasWorldScoreSnapshot, true) && !score.IsInitialForCourse) return;
    _view->UpdateWorldScoreBar(score.Level, score.LevelProgress, score.LevelRequirement);
}

Task<> KivoWorldHudController::AnimateFillAsync(RewardContext context, CancelToken token) {
    // Stops with whichever comes first: the reward's own cancellation, or the end of this
    // controller or of the view whose elements are being animated.
    const CancelSource linked({token, Ended(), _view->Ended()});
    const auto& score = context.Score;
    // Without a new level this stage is the whole animation, and AnimateReturnAsync does nothing.
    // From level 2 to 3 the bar is filled to its end here, and AnimateReturnAsync later moves it
    // to the progress within level 3.
    if (score.Level <= score.PrevLevel) co_return co_await MoveBarAsync(score, linked);

    co_await _view->AnimateProgressBarLevelUpAsync(score.PrevLevel, score.Level, linked);
    PlayProgressAnimationSfx(true);
    if (_progressBarFlareView) _progressBarFlareView->Play();
    // Runs when the bounce ends and also when it is cancelled, so the flare can't be left playing.
    const Finally endFlare([this] {
        if (_progressBarFlareView) _progressBarFlareView->AnimateExit();
    });
    co_await _view->AnimateProgressBarBounceAsync(linked);
}

Task<> KivoWorldHudController::AnimateReturnAsync(RewardContext context, CancelToken token) {
    token.ThrowIfCancelled();
    // The bar already reached its final value in AnimateFillAsync, so moving it again would only
    // repeat the sound.
    if (context.Score.Level <= context.Score.PrevLevel) co_return;
    _view->DisableLevelUpState();
    co_await MoveBarAsync(context.Score, CancelSource({token, Ended(), _view->Ended()}));
}

// Not a coroutine itself: it hands on the view's task. The numbers are passed on by value, so the
// task doesn't depend on `score` after the return.
Task<> KivoWorldHudController::MoveBarAsync(PostDialogueWorldScoreChangedSignal score, CancelToken token) {
    const auto playSound = [this](bool isNewLevel) { PlayProgressAnimationSfx(isNewLevel); };
    return _view->AnimateProgressBarAsync(score.Level, score.LevelProgress, score.LevelRequirement, playSound, std::move(token));
}

void KivoWorldHudController::ResetLevelUpState() {
    if (_view) _view->DisableLevelUpState();
}

void KivoWorldHudController::PlayProgressAnimationSfx(bool isNewLevel) { _sfx->Play(isNewLevel ? _upgradeSfx : _progressSfx); }

void KivoWorldHudController::RefreshPlayerValues() {
    const PlayerStateSnapshot* state = _playerState->Current();
    // Before a learner state has arrived the counter keeps its text.
    if (state && state->LearnerState) _view->UpdateGems(state->LearnerState->Gems);
}

void KivoWorldHudController::SetDialogueActive(bool active) {
    _dialogueActive = active;
    // The exception holds for one dialogue at most: it is dropped both when a dialogue starts and
    // when it ends.
    _showWorldLevelBarDuringDialogue = false;
    RefreshDialogueVisibility();
}

void KivoWorldHudController::RefreshDialogueVisibility() {
    if (_view) _view->SetDialogueActive(_dialogueActive, _showWorldLevelBarDuringDialogue);
}

void KivoWorldHudController::HandleUiVisibilityCommand(const UiVisibilityDialogueSignal& command) {
    // The element comes as text from the dialogue. A name that doesn't parse to the level bar is
    // ignored, and so is a command that arrives outside a dialogue.
    if (!_dialogueActive || TryParseUiElement(command.Element) != UiElement::WorldLevelBar) return;
    _showWorldLevelBarDuringDialogue = command.Visible;
    RefreshDialogueVisibility();
}

void KivoWorldHudController::HandleUiVisibilityChanged(const UiVisibilityChangedSignal& change) {
    if (!_view) return;  // others give back what they had hidden while the place is unloaded
    if (change.Element == UiElement::Hud) {
        change.Visible ? _view->ShowHud() : _view->HideHud();
    } else if (change.Element == UiElement::WorldLevelBar) {
        _view->SetWorldLevelBarVisible(change.Visible);
        RefreshDialogueVisibility();
    } else if (change.Element == UiElement::QuestPanel) {
        _questPanelOpen = change.Visible;
        // Takes the arrow away at once; LateUpdate then keeps it away while the panel is open.
        if (_questPanelOpen) _view->SetPointerTarget({}, false);
    }
}

void KivoWorldHudController::RegisterPointerAnchors() {
    for (const UiElement element : {UiElement::BackButton, UiElement::WorldLevelBar}) {
        // The map shares ownership of the anchor, as SetAnchor is given just a reference and
        // OnDestroyed needs the same object to clear it. Both elements in the list are ones for
        // which the view returns an anchor, so the dereference holds.
        const auto& anchor = _pointerAnchors[element] = _view->TryGetPointerAnchor(element);
        _pointer->SetAnchor(element, *anchor);
    }
    // LateUpdate returns early when there is no target, so the old arrow has to be removed here.
    _pointer->TargetChanged.Subscribe(*this, [this] {
        if (_view) _view->SetPointerTarget({}, false);
    });
}

void KivoWorldHudController::LateUpdate() {
    const UiElement target = _pointer->Target();
    if (target == UiElement::None) return;
    const bool isCafe = target == UiElement::Cafe;
    // During a dialogue only the level bar may be pointed at, and only while the dialogue itself
    // has asked for the bar to be shown.
    const bool dialogueAllows = !_dialogueActive || (_showWorldLevelBarDuringDialogue && target == UiElement::WorldLevelBar);
    const bool cameraAllows = !isCafe || _camera->CurrentState() == CameraState::Default;
    const bool isAllowed = dialogueAllows && cameraAllows && !_questPanelOpen;
    // The rectangle is asked for again each frame, so the arrow follows a target that moves. An
    // empty one hides the arrow without giving up the target, and it returns once the conditions
    // hold again. For the café the arrow is made to point up.
    _view->SetPointerTarget(isAllowed ? _pointer->TryGetTargetScreenRect() : std::nullopt, isCafe);
}
