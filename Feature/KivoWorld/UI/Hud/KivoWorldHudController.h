/*
 * Declares the controller that stands between the world's services and the HUD's view and quit
 * drawer. Control comes in three ways: through signals, which set the flags at the end of the
 * class; through the reward director, which awaits the two public stages; and through the frame
 * loop, which calls LateUpdate. The quit methods form a chain from the click to leaving, guarded
 * by three flags of their own. Construct has to come before OnStarted, and the serialised members
 * have to be set by then too.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Camera/ICameraController.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueSignals.h"
#include "Flashcards/FlashcardSignals.h"
#include "Gems/GemSignals.h"
#include "Interaction/InteractionSignals.h"
#include "Onboarding/IOnboardingDialogueCoordinator.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Reactions/Widgets/WorldLevelIncreasedProgressBarFlareVectaView.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Session/ISessionProgress.h"
#include "Session/SessionSignals.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Hud/KivoWorldHudView.h"
#include "UI/Quit/QuitDrawerView.h"
#include "Widgets/IScreenVectaPanelProvider.h"
#include "WorldLevel/IRewardPresentationDirector.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/WorldLevelSignals.h"

// Decides what the HUD shows, plays the level bar's part in a reward, and leads out of the place or out of the world.
class KivoWorldHudController final : public Component, public ILateUpdate {
public:
    // The services are kept as plain pointers and not owned, so they have to outlive this
    // component.
    void Construct(IPublisher<SessionQuitRequestedSignal>& quitRequests, IPublisher<MenuOpenedSignal>& menuOpened,
                   ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled, ISubscriber<FlashcardDrillStartedSignal>& drillStarted,
                   ISubscriber<FlashcardDrillCompletedSignal>& drillCompleted,
                   ISubscriber<UiVisibilityChangedSignal>& visibilityChanges,
                   ISubscriber<UiVisibilityDialogueSignal>& visibilityCommands, ISubscriber<GemsAcquiredSignal>& gemsAcquired,
                   ISubscriber<WorldScoreChangedSignal>& worldScores, IPlayerStateReader& playerState,
                   IWorldLevelIncreasedPresentationQueue& presentations, IRewardPresentationDirector& director,
                   IScreenVectaPanelProvider& panelProvider, ISfxManager& sfx, ISceneCompositionManager& scenes,
                   ICameraController& camera, IKivoWorldTrackingCoordinator& tracking,
                   IWorldLevelProgressAnchorRegistry& anchorRegistry, ISessionProgress& progress,
                   IOnboardingDialogueCoordinator& onboarding, IUiVisibilityCoordinator& visibility, IUiPointer& pointer,
                   const CancelSource& activity);
    void LateUpdate() override;

    // The reward stages WorldBarFill and WorldBarReturn, and their release.
    Task<> AnimateFillAsync(RewardContext context, CancelToken token);
    Task<> AnimateReturnAsync(RewardContext context, CancelToken token);
    // Takes only the level-up look off the bar and leaves its value alone. It may be called when
    // the view is gone.
    void ResetLevelUpState();

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void HandleWorldScoreChanged(const WorldScoreChangedSignal& score);
    Task<> MoveBarAsync(PostDialogueWorldScoreChangedSignal score, CancelToken token);
    void PlayProgressAnimationSfx(bool isNewLevel);
    void RefreshPlayerValues();

    void SetDialogueActive(bool active);
    void RefreshDialogueVisibility();
    void HandleUiVisibilityCommand(const UiVisibilityDialogueSignal& command);
    void HandleUiVisibilityChanged(const UiVisibilityChangedSignal& change);
    void RegisterPointerAnchors();

    // KivoWorldHudController.Quit.cpp
    void OnQuit();
    // Checked on the click and again as part of the prompt's condition, since a transition may
    // have begun or the drawer opened while the request waited.
    bool CanQuit() const;
    // Holds _quitScheduled for as long as it runs, so further clicks are ignored until it ends.
    Task<> RequestQuitAsync();
    // Takes one of three ways: back to the previous place, the drawer if tasks are incomplete, or
    // straight out of the session.
    Task<> PresentQuitAsync(CancelToken token);
    // If the way back fails while this HUD still exists, it leaves the session instead.
    Task<> QuitAsync(CancelToken token);
    // Publishes the request once; further calls do nothing until _exitRequested is reset.
    void LeaveSession();

    // Handlers that can run while the place is being unloaded test this first.
    Ref<KivoWorldHudView> _view;
    Ref<QuitDrawerView> _quitDrawer;
    bool _useBackNavigation = false;  // the button leads to the previous place instead of out of the world
    Asset<Template> _backNavigationTransition;
    // The first two accompany the level bar: progress for an ordinary gain, upgrade for a new
    // level. The other two belong to going back: one before leaving, the other on arrival in the
    // overworld.
    Asset<SfxAsset> _progressSfx, _upgradeSfx, _returnToHubSfx, _leaveInteriorSfx;

    IPublisher<SessionQuitRequestedSignal>* _quitRequests = nullptr;
    IPublisher<MenuOpenedSignal>* _menuOpened = nullptr;
    ISubscriber<UiVisibilityChangedSignal>* _visibilityChanges = nullptr;
    ISubscriber<WorldScoreChangedSignal>* _worldScores = nullptr;
    IPlayerStateReader* _playerState = nullptr;
    IWorldLevelIncreasedPresentationQueue* _presentations = nullptr;
    IRewardPresentationDirector* _director = nullptr;
    IScreenVectaPanelProvider* _panelProvider = nullptr;
    ISfxManager* _sfx = nullptr;
    ISceneCompositionManager* _scenes = nullptr;
    ICameraController* _camera = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    IWorldLevelProgressAnchorRegistry* _anchorRegistry = nullptr;
    ISessionProgress* _progress = nullptr;
    IOnboardingDialogueCoordinator* _onboarding = nullptr;
    IUiVisibilityCoordinator* _visibility = nullptr;
    IUiPointer* _pointer = nullptr;
    // Navigation back runs on this token and not on the request's, which may be cancelled earlier.
    CancelToken _activity;

    // Null if the panel provider has none to give; the reward then plays without the flare.
    Ref<WorldLevelIncreasedProgressBarFlareVectaView> _progressBarFlareView;
    std::map<UiElement, std::shared_ptr<IUiPointerAnchor>> _pointerAnchors;
    // Set by the first score, whichever kind it is.
    bool _hasWorldScoreSnapshot = false;
    bool _dialogueActive = false, _showWorldLevelBarDuringDialogue = false, _questPanelOpen = false;
    // Scheduled covers the whole request. Navigation started keeps the HUD's own destruction from
    // cancelling it. Exit requested stays set after leaving, unless the request is cancelled while
    // the activity goes on.
    bool _quitScheduled = false, _navigationStarted = false, _exitRequested = false;

public:
    using Serialised = Members<KivoWorldHudController, &KivoWorldHudController::_view, &KivoWorldHudController::_quitDrawer,
                               &KivoWorldHudController::_useBackNavigation, &KivoWorldHudController::_backNavigationTransition,
                               &KivoWorldHudController::_progressSfx, &KivoWorldHudController::_upgradeSfx,
                               &KivoWorldHudController::_returnToHubSfx, &KivoWorldHudController::_leaveInteriorSfx>;
};
