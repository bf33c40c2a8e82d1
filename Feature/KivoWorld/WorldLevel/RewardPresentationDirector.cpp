/*
 * Plays the stages of a score change in a fixed order, each through the handlers registered for
 * it. A stage waits until the place is ready and the attention gate is open, then runs its
 * handlers one after the other. An interruption cancels the stage but not the run: the stage is
 * repeated once the gate opens, except for the hearts, which are then skipped. Cancelling the
 * run's token ends the whole run, and the releases are called either way.
 */
#include "WorldLevel/RewardPresentationDirector.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "Tasks/Finally.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

#include <algorithm>

#include <fmt/format.h>

RewardPresentationDirector::RewardPresentationDirector(ISubscriber<SceneUnloadingSignal>& sceneUnloading,
                                                       ISubscriber<SceneActivatedSignal>& sceneActivated) {
    sceneUnloading.Subscribe(*this, [this](const auto&) { _isAway = true; });
    sceneActivated.Subscribe(*this, [this](const auto& activated) { ArriveAsync(activated.SceneId).Forget(); });
}

Task<> RewardPresentationDirector::ArriveAsync(SceneId place) {
    co_await NextFrame(Ended());  // the place's components register their handlers when they start
    // Word sort counts as being away, so stages wait there until another scene is activated.
    _isAway = place == SceneId::WordSort;
}

Task<> RewardPresentationDirector::RunAsync(PostDialogueWorldScoreChangedSignal signal, CancelToken token) {
    const Finally release([this] { InvokeReleases(); });
    co_await RunStageAsync(RewardStage::Toast, signal, token);
    if (signal.Level > signal.PrevLevel) {
        co_await RunStageAsync(RewardStage::Vignette, signal, token);
        co_await RunStageAsync(RewardStage::AnticipationZoom, signal, token);
    }
    if (signal.DialogueNpcKey != NpcKey::None) co_await RunStageAsync(RewardStage::HeartsFlurry, signal, token);
    co_await RunStageAsync(RewardStage::WorldBarFill, signal, token);
    // A rise from level 2 to 4 shows the modal for 3 and then for 4. Without a rise the loop does
    // not run.
    for (int level = signal.PrevLevel + 1; level <= signal.Level; ++level)
        co_await RunStageAsync(RewardStage::LevelUpModal, RewardContext{signal, level}, token);
    co_await RunStageAsync(RewardStage::UnlockReveal, signal, token);
    co_await RunStageAsync(RewardStage::WorldBarReturn, signal, token);
}

void RewardPresentationDirector::Interrupt() {
    // The reveal can still be ended by the run's token or by unregistering its handler.
    if (_stageSource && !_inRevealStage) _stageSource->Cancel();
}

void RewardPresentationDirector::RegisterStage(RewardStage stage, RewardStageHandler handler) {
    if (std::ranges::count(_handlers[stage], handler) == 0) _handlers[stage].push_back(std::move(handler));
}

void RewardPresentationDirector::UnregisterStage(RewardStage stage, const RewardStageHandler& handler) {
    std::erase(_handlers[stage], handler);
    // The stage's source is cancelled, not the run's, so the stage waits for a handler and is
    // played again.
    if (_stageSource && _activeHandler == handler) _stageSource->Cancel();
}

void RewardPresentationDirector::RegisterRelease(RewardRelease callback) {
    if (std::ranges::count(_releases, callback) == 0) _releases.push_back(std::move(callback));
}

void RewardPresentationDirector::UnregisterRelease(const RewardRelease& callback) { std::erase(_releases, callback); }

// An interrupted flurry counts as done, a reveal ignores Interrupt, and a standard stage is
// interrupted and repeated.
RewardPresentationDirector::StageKind RewardPresentationDirector::KindOf(RewardStage stage) {
    if (stage == RewardStage::HeartsFlurry) return StageKind::Flurry;
    return stage == RewardStage::UnlockReveal ? StageKind::Reveal : StageKind::Standard;
}

Task<> RewardPresentationDirector::RunStageAsync(RewardStage stage, PostDialogueWorldScoreChangedSignal signal,
                                                 CancelToken token) {
    return RunStageAsync(stage, RewardContext{signal, signal.Level}, std::move(token));
}

Task<> RewardPresentationDirector::RunStageAsync(RewardStage stage, RewardContext context, CancelToken token) {
    // hadHandler tells a stage that nobody shows, which is skipped with a warning, from one that
    // lost its handler on the way, which waits for a new one.
    for (bool hadHandler = false;;) {
        if (_attentionGate) co_await WaitUntil([this] { return !_isAway && !_attentionGate->IsAttentionBlocked(); }, token);
        token.ThrowIfCancelled();

        if (HasHandler(stage)) {
            hadHandler = true;
            // False means that the stage was cut short or its handlers vanished; the loop then
            // waits for the gate again and starts the stage afresh.
            if (co_await TryPlayStageAsync(stage, context, token)) co_return;
        } else if (hadHandler) {
            // Its place was unloaded; the next one brings a new handler.
            co_await WaitUntil([this, stage] { return HasHandler(stage); }, token);
        } else {
            co_return KivoWorldLog.Warning(fmt::format("Skipping reward stage '{}': no handler registered", EnumName(stage)));
        }
    }
}

Task<bool> RewardPresentationDirector::TryPlayStageAsync(RewardStage stage, RewardContext context, CancelToken token) {
    // Linked to the run's token, so cancelling the run also cancels the stage, while Interrupt
    // reaches the stage alone.
    const CancelSource source({token});
    _stageSource = source;
    _inRevealStage = KindOf(stage) == StageKind::Reveal;
    const Finally leave([this] {
        _stageSource.reset();
        _inRevealStage = false;
    });

    bool ranAny = false;
    // Goes through a copy, because handlers may be registered or unregistered during the waits.
    // One that was removed meanwhile is skipped by the check below.
    for (const auto& handler : auto(_handlers[stage])) {
        if (std::ranges::count(_handlers[stage], handler) == 0) continue;
        ranAny = true;
        if (co_await Quietly(RunHandlerAsync(stage, handler, context, source))) continue;
        // Tells the two cancellations apart: if the run itself was cancelled this throws and ends
        // it, otherwise the stage's kind decides whether it is repeated.
        token.ThrowIfCancelled();
        co_return KindOf(stage) == StageKind::Flurry;
    }
    co_return ranAny;
}

Task<> RewardPresentationDirector::RunHandlerAsync(RewardStage stage, RewardStageHandler handler, RewardContext context,
                                                   CancelToken token) {
    // Remembered so that UnregisterStage can tell whether the handler it removes is the one
    // running.
    _activeHandler = handler;
    const Finally leave([this] { _activeHandler.reset(); });
    const auto present = [handler, context](CancelToken given) { return handler(context, std::move(given)); };
    // The level-up modal takes its turn through the gate, which holds the screen for it; the other
    // stages call their handler directly.
    const bool needsAttention = stage == RewardStage::LevelUpModal && _attentionGate;
    co_await (needsAttention ? _attentionGate->PresentAttentionAsync(present, token) : present(token));
}

bool RewardPresentationDirector::HasHandler(RewardStage stage) {
    // Handlers whose owner is gone are removed first, so a stage left with nothing but these
    // counts as having none.
    std::erase_if(_handlers[stage], [](const RewardStageHandler& handler) { return !handler.IsAlive(); });
    return !_handlers[stage].empty();
}

void RewardPresentationDirector::InvokeReleases() {
    // The copy lets a release unregister itself or others while the loop runs.
    for (const auto& release : auto(_releases)) {
        // Caught one by one, so that a release that throws does not keep the later ones from being
        // called.
        try {
            if (release.IsAlive()) release();
        } catch (const std::exception& failure) { KivoWorldLog.Error(fmt::format("Reward release failed: {}", failure.what())); }
    }
}
