#pragma once
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Unlocks/IUnlockPresentationQueue.h"
#include "WorldLevel/IRewardPresentationDirector.h"

class IMiniGameSessionManager;
class IPostDialogueGate;
class ISessionProgress;

// Unlocks are shown in the town, buildings first. A learner who is elsewhere is taken there, and back afterwards.
class UnlockPresentationQueue final : public Living, public IUnlockPresentationQueue, public IStartable {
public:
    UnlockPresentationQueue(ISubscriber<ContentUnlockedSignal>& unlocked, const IPostDialogueGate& dialogueGate,
                            ISceneCompositionManager& sceneCompositions, const IMiniGameSessionManager& miniGameSessions,
                            IWorldLevelIncreasedPresentationQueue& worldLevelIncreasedPresentationQueue,
                            IRewardPresentationDirector& rewardDirector, IUnlockPresentationHold& hold,
                            const ISessionProgress& sessionProgress, IPublisher<UnlockPresentationStateSignal>& statePublisher,
                            Asset<Template> travelTransition, const CancelSource& activity, IWorldLevelUnlocks& unlocks);

    void Start() override;
    void Dispose();

    void Register(IUnlockPresenter& presenter) override;
    void Unregister(const IUnlockPresenter& presenter) override;
    bool IsPending(const std::string& unlockId) const override;

private:
    RewardStageHandler StageHandler();
    Task<> PresentUnlocksAsync(RewardContext context, CancelToken token);
    void OnHoldChanged();

    std::optional<std::size_t> TryTakeNextIndex() const;
    bool HasPresentableUnlock() const { return TryTakeNextIndex().has_value(); }
    std::shared_ptr<IUnlockPresenter> FindPresenter(const ContentUnlockedSignal& unlock) const;
    bool IsSafeToPresent() const;
    Task<> WaitForSafeMomentAsync(CancelToken token);
    bool IsAwayFromOverworld() const;

    Task<> DrainAsync(CancelToken callerToken);
    Task<> VisitOverworldAsync(CancelToken token);
    using Step = Task<> (UnlockPresentationQueue::*)(CancelToken);
    Task<> RunWithAttentionAsync(Step step, CancelToken token);
    Task<> TravelToOverworldAsync(CancelToken token);
    Task<> PresentNextAsync(CancelToken token);
    Task<> TravelBackAsync(CancelToken token);
    void SetPresenting(bool isPresenting);

    const IPostDialogueGate& _dialogueGate;
    ISceneCompositionManager& _sceneCompositions;
    const IMiniGameSessionManager& _miniGameSessions;
    IWorldLevelIncreasedPresentationQueue& _worldLevelIncreasedPresentationQueue;
    IRewardPresentationDirector& _rewardDirector;
    IUnlockPresentationHold& _hold;
    const ISessionProgress& _sessionProgress;
    IPublisher<UnlockPresentationStateSignal>& _statePublisher;
    const Asset<Template> _travelTransition;
    const CancelSource _lifetime;

    std::vector<Ref<IUnlockPresenter>> _presenters;
    std::vector<ContentUnlockedSignal> _pending;
    bool _isDraining = false, _isPresenting = false;
    int _releasedLevel = -1;  // the highest whose unlocks may be shown

    // Of the running drain.
    std::optional<SceneId> _returnScene;
    bool _isStranded = false;  // a presenter has left the learner in another place
};
