/*
 * Opens Kivo's conversation when the session's step calls for it, in one of two ways. In the town,
 * a changed quest list queues a prompt that waits for a calm screen. On the way back from another
 * scene, a step before the reveal opens the conversation while the new scene is still hidden. Both
 * end in TryTalkToKivo, which publishes an interaction request.
 */
#include "Onboarding/OnboardingDialogueCoordinator.h"

#include "Camera/ICameraController.h"
#include "Interaction/InteractableObject.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Onboarding/IOnboardingSession.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Tasks/Finally.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

namespace {

constexpr double FocusSettleSeconds = 1.2;

}  // namespace

OnboardingDialogueCoordinator::OnboardingDialogueCoordinator(
    const IOnboardingSession& session, const INpcManager& npcs, ISceneCompositionManager& scenes, const ICameraController& camera,
    IPublisher<ExternalInteractionRequestedSignal>& interactions, IWorldLevelIncreasedPresentationQueue& presentations,
    CancelSource& activity, ISubscriber<UnlockPresentationStateSignal>& unlockState,
    ISubscriber<SceneUnloadingSignal>& sceneUnloading, BufferedStream<PostDialogueQuestListChangedSignal>& questList,
    ISubscriber<QuestToastShowingSignal>& toastShowing)
    : _session(session),
      _npcs(npcs),
      _scenes(scenes),
      _camera(camera),
      _interactions(interactions),
      _presentations(presentations) {
    unlockState.Subscribe(*this, [this](const auto& state) { _isUnlockPresenting = state.IsPresenting; });
    // Set anew at each unloading, so leaving the town clears it. The reveal step uses it up.
    sceneUnloading.Subscribe(
        *this, [this](const auto&) { _isLeavingInterior = _session.IsActive() && !_isUnlockPresenting && !IsInTown(); });
    questList.SubscribeToNew(*this, [this, activity](const auto&) { TalkAfterRewardsAsync(activity).Forget(); });
    toastShowing.Subscribe(*this, [this](const auto& toast) { _isToastShowing = toast.IsShowing; });
}

void OnboardingDialogueCoordinator::Start() {
    _scenes.AddBeforeRevealStep(BeforeRevealStep::Of<&OnboardingDialogueCoordinator::OpenConversationBeforeRevealAsync>(*this));
}

// Takes back the step added in Start, which refers to this object and must not outlive it.
void OnboardingDialogueCoordinator::Dispose() {
    _scenes.RemoveBeforeRevealStep(
        BeforeRevealStep::Of<&OnboardingDialogueCoordinator::OpenConversationBeforeRevealAsync>(*this));
}

bool OnboardingDialogueCoordinator::OpensConversationOnReturn() const { return _session.StartsKivoDialogueAutomatically(); }

Task<> OnboardingDialogueCoordinator::TalkAfterRewardsAsync(CancelToken token) {
    if (_isTalkPending || !IsInTown() || !_session.StartsKivoDialogueAutomatically()) co_return;
    _isTalkPending = true;
    // Clears the flag on cancellation and exceptions too; left set, it would block all later
    // prompts.
    const Finally done([this] { _isTalkPending = false; });
    // The step is remembered because the prompt may wait a long time. If the session has moved on
    // by then, TalkIfStillAtStep does nothing.
    const auto talk = [this, step = _session.StepKey()](const CancelToken&) { return TalkIfStillAtStep(step); };
    co_await _presentations.PresentPromptAsync([this] { return IsScreenCalm(); }, talk, false, token);
}

Task<> OnboardingDialogueCoordinator::TalkIfStillAtStep(std::string stepKey) {
    if (IsInTown() && _session.StepKey() == stepKey && _session.StartsKivoDialogueAutomatically()) TryTalkToKivo();
    co_return;
}

bool OnboardingDialogueCoordinator::IsScreenCalm() const {
    return !_isToastShowing && !_scenes.IsTransitioning() && _camera.CurrentState() == CameraState::Default &&
           !_camera.IsTransitioning();
}

Task<> OnboardingDialogueCoordinator::OpenConversationBeforeRevealAsync(SceneId sceneId, CancelToken token) {
    // The exchange clears the flag whichever scene is revealed, so it can't carry over to a later
    // one.
    if (!std::exchange(_isLeavingInterior, false) || sceneId != SceneId::Overworld) co_return;
    if (!_session.StartsKivoDialogueAutomatically() || !TryTalkToKivo()) co_return;
    // The request was merely published. The camera having left its default state and come to rest
    // shows that the close-up is in place.
    co_await WaitUntil([this] { return _camera.CurrentState() != CameraState::Default && !_camera.IsTransitioning(); }, token);
    co_await Delay(FocusSettleSeconds, token, Clock::Unscaled);
}

bool OnboardingDialogueCoordinator::TryTalkToKivo() {
    const auto* kivo = _npcs.TryGetNpcControllerForKey(NpcKey::Kivo);
    if (kivo) _interactions.Publish({kivo->GetInteractableObject()});
    // False when Kivo has no controller. The reveal then goes ahead instead of waiting for a
    // camera move that nobody asked for.
    return kivo != nullptr;
}

bool OnboardingDialogueCoordinator::IsInTown() const { return _scenes.CurrentSceneId() == SceneId::Overworld; }
