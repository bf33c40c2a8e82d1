/*
 * Declares the queue that holds back the session's celebration until dialogue, mini games, scene
 * transitions and quest toasts are out of the way. The presenter comes and goes through Register
 * and Unregister, while Start connects the queue to the session progress. One flag keeps a real
 * celebration and a preview from being scheduled together.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Quest/QuestToastSignals.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Session/IQuestCompletePresentationQueue.h"

class IMiniGameSessionManager;
class IOnboardingSession;
class IPostDialogueGate;
class ISessionProgress;
class IWorldLevelIncreasedPresentationQueue;

class QuestCompletePresentationQueue final : public IQuestCompletePresentationQueue, public IStartable, public Living {
public:
    QuestCompletePresentationQueue(ISessionProgress& progress, IOnboardingSession& onboarding, ISceneCompositionManager& scenes,
                                   IPostDialogueGate& dialogueGate, const IMiniGameSessionManager& miniGames,
                                   IWorldLevelIncreasedPresentationQueue& rewards, const Asset<Template>& travelTransition,
                                   ISubscriber<EndSessionDialogueSignal>& endSession,
                                   ISubscriber<QuestToastShowingSignal>& toastShowing, const CancelSource& activity);
    void Start() override;

    void Register(Ref<ISessionCompletionPresenter> presenter) override { _presenter = std::move(presenter); }
    void Unregister(const ISessionCompletionPresenter& presenter) override;
    void Preview() override;

private:
    void TryCompleteSession();
    bool IsOnboarding() const;
    // Tells whether the view is free, but not whether a presenter is registered, which is checked
    // separately.
    bool IsReady() const;
    Task<> PresentAsync(bool preview);
    Task<> PresentInOverworldAsync(CancelToken token, bool preview);
    // False when there turns out to be nothing to celebrate.
    bool TakeCompletion();

    ISessionProgress& _progress;
    IOnboardingSession& _onboarding;
    ISceneCompositionManager& _scenes;
    IPostDialogueGate& _dialogueGate;
    const IMiniGameSessionManager& _miniGames;
    IWorldLevelIncreasedPresentationQueue& _rewards;
    const Asset<Template> _travelTransition;
    // Cancelled with the activity or with this object, whichever ends first.
    const CancelSource _lifetime;

    // Empty until a presenter registers, and a celebration waits for as long as it is.
    Ref<ISessionCompletionPresenter> _presenter;
    // True from the start of PresentAsync until it ends in whatever way, failure and cancellation
    // included.
    bool _scheduled = false;
    // Follows the latest toast signal.
    bool _toastShowing = false;
};
