/*
 * Declares the coordinator that opens the mascot's conversation unasked. The container starts it
 * through IStartable, and quest-list, toast, unlock and scene signals reach it through the
 * channels passed to its constructor. Flags carry what those signals said from one to the next,
 * while the waiting parts are tasks that take a cancel token or a step key.
 */
#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/BufferedStream.h"
#include "Onboarding/IOnboardingDialogueCoordinator.h"
#include "Quest/QuestToastSignals.h"
#include "Scenes/SceneSignals.h"
#include "Tasks/Task.h"
#include "WorldLevel/WorldLevelSignals.h"

class ICameraController;
class INpcManager;
class IOnboardingSession;
class ISceneCompositionManager;
class IWorldLevelIncreasedPresentationQueue;

// In the steps that ask for it, the mascot speaks without being tapped: after the rewards that follow a conversation in the
// town, and when the learner comes back from indoors, behind the cover.
class OnboardingDialogueCoordinator final : public IOnboardingDialogueCoordinator, public IStartable, public Living {
public:
    // The activity source and the signal channels have no field below, so the constructor is the
    // one place where they can be subscribed to or captured.
    OnboardingDialogueCoordinator(const IOnboardingSession& session, const INpcManager& npcs, ISceneCompositionManager& scenes,
                                  const ICameraController& camera, IPublisher<ExternalInteractionRequestedSignal>& interactions,
                                  IWorldLevelIncreasedPresentationQueue& presentations, CancelSource& activity,
                                  ISubscriber<UnlockPresentationStateSignal>& unlockState,
                                  ISubscriber<SceneUnloadingSignal>& sceneUnloading,
                                  BufferedStream<PostDialogueQuestListChangedSignal>& questList,
                                  ISubscriber<QuestToastShowingSignal>& toastShowing);
    void Start() override;
    void Dispose();

    bool OpensConversationOnReturn() const override;

private:
    Task<> TalkAfterRewardsAsync(CancelToken token);
    // The key is taken by value because a coroutine can outlive its caller's string; a reference
    // might dangle after the first suspension.
    Task<> TalkIfStillAtStep(std::string stepKey);
    bool IsScreenCalm() const;
    Task<> OpenConversationBeforeRevealAsync(SceneId sceneId, CancelToken token);
    bool TryTalkToKivo();
    bool IsInTown() const;

    const IOnboardingSession& _session;
    const INpcManager& _npcs;
    ISceneCompositionManager& _scenes;
    const ICameraController& _camera;
    IPublisher<ExternalInteractionRequestedSignal>& _interactions;
    IWorldLevelIncreasedPresentationQueue& _presentations;
    // All start lowered, so nothing counts as showing, pending or leaving before a signal has said
    // so.
    bool _isToastShowing = false, _isTalkPending = false, _isUnlockPresenting = false, _isLeavingInterior = false;
};
