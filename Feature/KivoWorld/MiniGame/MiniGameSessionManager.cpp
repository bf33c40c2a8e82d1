/*
 * Leads one mini-game session through its stages, and the stage decides what a call does. Begin
 * starts play and perhaps a countdown, Complete publishes the result, and its dismissal goes
 * through Leave back to the earlier scene. A quit during play takes longer: Cancel cancels the
 * game's token, and Leave follows once the game answers with NotifyCancelled or Complete.
 */
#include "MiniGame/MiniGameSessionManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Scenes/ISceneCompositionManager.h"

MiniGameSessionManager::MiniGameSessionManager(ISceneCompositionManager& compositions, IPublisher<MiniGameTimerTickSignal>& ticks,
                                               IPublisher<MiniGameHudConfigSignal>& hudConfigs,
                                               IPublisher<MiniGameResultReadySignal>& results,
                                               ISubscriber<MiniGameResultsDismissedSignal>& dismissals, const Clocks& clocks)
    : _compositions(compositions),
      _ticks(ticks),
      _hudConfigs(hudConfigs),
      _results(results),
      _dismissals(dismissals),
      _clocks(clocks) {}

void MiniGameSessionManager::Start() {
    _dismissals.Subscribe(*this, [this](const MiniGameResultsDismissedSignal&) { DismissResults(); });
}

// The learner may leave in another way than through this manager, also while the result is shown.
void MiniGameSessionManager::HoldUntil(CancelToken sceneLeft) {
    _hold = sceneLeft;
    _onSceneLeft.Watch(sceneLeft, [this] {
        // The stage goes first, so that a game answering the cancel can't navigate back from a
        // scene that is already left.
        _stage = Stage::None;
        _game.Cancel();
    });
}

CancelToken MiniGameSessionManager::Begin(const MiniGameSettings& settings) {
    if (IsOnScreen()) {
        KivoWorldLog.Error("Begin called while a mini-game is already active");
        return Ended();
    }
    _stage = Stage::Playing;
    _game = CancelSource({Ended()});
    _hudConfigs.Publish({settings});
    if (!settings.HasTimer()) return _game;

    // This token hangs below the game's. A quit cancels both, but the end of the time only this
    // one, so the stage stays Playing and the result is still shown.
    _timer = CancelSource({_game});
    CountDown(settings.TimerDuration, _timer).Forget();
    return _timer;
}

Task<> MiniGameSessionManager::CountDown(float duration, CancelSource timer) {
    for (float elapsed = 0; elapsed < duration; elapsed += _clocks.Delta()) {
        _ticks.Publish({duration - elapsed, duration});
        co_await NextFrame(timer);
    }
    // The last frame may overshoot the duration, so the zero is sent separately.
    _ticks.Publish({0, duration});
    timer.Cancel();
}

void MiniGameSessionManager::Complete(const MiniGameResult& result) {
    // A game may still deliver a result after a quit; it isn't shown.
    if (_stage == Stage::Quitting) return Leave();
    if (_stage != Stage::Playing) return KivoWorldLog.Error("Complete called but no mini-game is active");
    _timer.Cancel();
    _stage = Stage::Results;
    _results.Publish({result});
}

void MiniGameSessionManager::Cancel() {
    if (_stage == Stage::Results) return DismissResults();  // no game is left that would answer
    if (_stage != Stage::Playing) return;
    _stage = Stage::Quitting;
    _game.Cancel();
}

void MiniGameSessionManager::NotifyCancelled() {
    if (_stage == Stage::Quitting) Leave();
}

void MiniGameSessionManager::DismissResults() {
    if (_stage == Stage::Results) Leave();
}

void MiniGameSessionManager::Leave() {
    // Cleared before the way back, so that a second dismissal doesn't navigate again.
    _stage = Stage::None;
    NavigateBack().Forget();
}

// A game can end while its own scene is still coming in, when another change would be dropped.
Task<> MiniGameSessionManager::NavigateBack() {
    while (_compositions.IsTransitioning()) co_await NextFrame(Ended());
    co_await _compositions.NavigateBackAsync({}, Ended());
}
