#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Messaging/BoundMethod.h"
#include "Tasks/Task.h"

class IWorldLevelIncreasedPresentationQueue;

// In the order in which they are shown.
enum class RewardStage {
    Toast,
    Vignette,
    AnticipationZoom,
    HeartsFlurry,
    WorldBarFill,
    LevelUpModal,
    UnlockReveal,
    WorldBarReturn
};

struct RewardContext {
    PostDialogueWorldScoreChangedSignal Score;
    int Level = 0;  // the score's; for LevelUpModal the level whose modal is shown
};

using RewardStageHandler = BoundMethod<Task<>(RewardContext, CancelToken)>;
using RewardRelease = BoundMethod<void()>;

// Presents a change of the world score stage by stage. Whoever shows a stage registers a handler for it.
class IRewardPresentationDirector {
public:
    virtual ~IRewardPresentationDirector() = default;

    virtual void SetAttentionGate(IWorldLevelIncreasedPresentationQueue& gate) = 0;
    // One run at a time.
    virtual Task<> RunAsync(PostDialogueWorldScoreChangedSignal signal, CancelToken token) = 0;
    // Cancels the running stage, unless it is the unlock reveal.
    virtual void Interrupt() = 0;

    // Registering twice counts once. Unregistering the handler that is running cancels its stage.
    virtual void RegisterStage(RewardStage stage, RewardStageHandler handler) = 0;
    virtual void UnregisterStage(RewardStage stage, const RewardStageHandler& handler) = 0;
    // Releases are called at the end of every run, completed or interrupted.
    virtual void RegisterRelease(RewardRelease callback) = 0;
    virtual void UnregisterRelease(const RewardRelease& callback) = 0;
};
