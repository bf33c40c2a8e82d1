/*
 * Declares the session's state: its stage, the cancel sources of the game and its timer, and the
 * hold that the scene has placed. The stage follows the game itself, while the hold bridges the
 * time before Begin and after Leave.
 */
#pragma once
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Tasks/Task.h"

#include <optional>

class ISceneCompositionManager;

// Counts a game's time down, hands its result to the HUD, and leads back to the place that the learner came from.
class MiniGameSessionManager final : public Living, public IMiniGameSessionManager, public IStartable {
public:
    MiniGameSessionManager(ISceneCompositionManager& compositions, IPublisher<MiniGameTimerTickSignal>& ticks,
                           IPublisher<MiniGameHudConfigSignal>& hudConfigs, IPublisher<MiniGameResultReadySignal>& results,
                           ISubscriber<MiniGameResultsDismissedSignal>& dismissals, const Clocks& clocks);

    void Start() override;

    // While quitting or navigating back, only the hold keeps the session active.
    bool IsSessionActive() const override { return IsOnScreen() || (_hold && !_hold->IsCancelled()); }
    void HoldUntil(CancelToken sceneLeft) override;
    CancelToken Begin(const MiniGameSettings& settings) override;
    void Complete(const MiniGameResult& result) override;
    void Cancel() override;
    void NotifyCancelled() override;

private:
    enum class Stage {
        None,
        Playing,
        Results,
        Quitting,  // until the game has noticed
    };

    bool IsOnScreen() const { return _stage == Stage::Playing || _stage == Stage::Results; }
    // Has its own copy of the source, so that a countdown cancels its own timer and not one that a
    // later Begin has put into _timer.
    Task<> CountDown(float duration, CancelSource timer);
    void DismissResults();
    void Leave();
    Task<> NavigateBack();

    ISceneCompositionManager& _compositions;
    IPublisher<MiniGameTimerTickSignal>& _ticks;
    IPublisher<MiniGameHudConfigSignal>& _hudConfigs;
    IPublisher<MiniGameResultReadySignal>& _results;
    ISubscriber<MiniGameResultsDismissedSignal>& _dismissals;
    const Clocks& _clocks;

    CancelSource _game, _timer;
    // Empty until the first HoldUntil. A cancelled token stays here and counts as no hold.
    std::optional<CancelToken> _hold;
    CancelCallback _onSceneLeft;
    Stage _stage = Stage::None;
};
