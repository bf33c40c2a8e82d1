#pragma once
#include "Messaging/MessageChannel.h"
#include "Scenes/SceneSignals.h"
#include "WorldLevel/IRewardPresentationDirector.h"

#include <map>
#include <optional>
#include <vector>

// Owns the order of the stages and the rules for skipping, interrupting and replaying them. It shows nothing itself.
class RewardPresentationDirector final : public IRewardPresentationDirector, public Living {
public:
    RewardPresentationDirector(ISubscriber<SceneUnloadingSignal>& sceneUnloading,
                               ISubscriber<SceneActivatedSignal>& sceneActivated);

    void SetAttentionGate(IWorldLevelIncreasedPresentationQueue& gate) override { _attentionGate = &gate; }
    Task<> RunAsync(PostDialogueWorldScoreChangedSignal signal, CancelToken token) override;
    void Interrupt() override;

    void RegisterStage(RewardStage stage, RewardStageHandler handler) override;
    void UnregisterStage(RewardStage stage, const RewardStageHandler& handler) override;
    void RegisterRelease(RewardRelease callback) override;
    void UnregisterRelease(const RewardRelease& callback) override;

private:
    // What an interruption does to a stage: it is replayed, it is dropped, or it goes on.
    enum class StageKind { Standard, Flurry, Reveal };
    static StageKind KindOf(RewardStage stage);

    Task<> ArriveAsync(SceneId place);
    Task<> RunStageAsync(RewardStage stage, PostDialogueWorldScoreChangedSignal signal, CancelToken token);
    Task<> RunStageAsync(RewardStage stage, RewardContext context, CancelToken token);
    // False when the stage has to be played again.
    Task<bool> TryPlayStageAsync(RewardStage stage, RewardContext context, CancelToken token);
    Task<> RunHandlerAsync(RewardStage stage, RewardStageHandler handler, RewardContext context, CancelToken token);
    bool HasHandler(RewardStage stage);
    void InvokeReleases();

    std::map<RewardStage, std::vector<RewardStageHandler>> _handlers;
    std::vector<RewardRelease> _releases;
    IWorldLevelIncreasedPresentationQueue* _attentionGate = nullptr;
    bool _isAway = false;  // between two places or in the mini-game, where most stages have no handler
    // These are set only while a stage awaits its handlers.
    std::optional<CancelSource> _stageSource;
    std::optional<RewardStageHandler> _activeHandler;
    bool _inRevealStage = false;
};
