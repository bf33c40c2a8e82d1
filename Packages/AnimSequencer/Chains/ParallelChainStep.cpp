/*
 * Launches its children without awaiting them, then checks every frame whether one is still to be
 * awaited. Before a launch it may wait by the rules of _interStepWait, and IsInterStepWaiting
 * tells ContinueEvent whether an event is meant for that wait or for the step itself. Once
 * run.IsSkipped is set, the current wait ends and the later ones are left out.
 */
#include "AnimSequencer/Chains/ParallelChainStep.h"

#include <algorithm>
#include <utility>

void ParallelChainStep::OnFileRead() {
    if (_staggerDelay > 0) {
        _interStepWait.ContinueMode = ContinueMode::ContinueAfterTime;
        // Cleared as it is converted, so that a second call doesn't overwrite the wait again.
        _interStepWait.ContinueDelay = std::exchange(_staggerDelay, 0);
    }
    if (_interStepWait.ContinueMode == ContinueMode::ContinueOnButton && !_interStepWait.ContinueButton)
        throw JsonError("\"interStepWait\" with ContinueOnButton needs a \"continueButton\"");
    MultiChainStep::OnFileRead();
}

float ParallelChainStep::GetTotalStaggerDelay() const {
    float delay = _interStepWait.ContinueMode == ContinueMode::ContinueAfterTime ? _interStepWait.ContinueDelay : 0;
    float total = 0;
    for (const auto& step : Steps)
        if (step) total += std::exchange(delay, delay / _hasteMultiplier);
    return total;
}

Task<> ParallelChainStep::Play(SkipOverride skipSettings, float speed, ChainRun& run) {
    TakeOverSkip(skipSettings, run);
    struct Launched {
        Ref<BaseChainStep> Step;
        Task<> Play;
        // A skipped step, or one that no longer exists, doesn't hold up the end.
        bool IsAwaited() const { return !Play.IsDone() && Step && !Step->IsSkipped(); }
    };
    std::vector<Launched> all;
    for (std::size_t index = 0; index < Steps.size(); ++index) {
        // The step launched just before may have led to the end of the run.
        run.Ended().ThrowIfCancelled();
        const auto step = Steps[index];
        if (!step) continue;
        if (_interStepWait.AwaitInput() && (index > 0 || _interStepWaitBeforeFirst) && !run.IsSkipped)
            co_await WaitBeforeLaunch(speed, run);
        // Asked again, since the step may have gone during the wait.
        if (step) all.push_back({step, run.LaunchStep(step, speed)});
        speed *= _hasteMultiplier;
    }
    while (std::ranges::any_of(all, &Launched::IsAwaited)) co_await NextFrame(run.Ended());
}

Task<> ParallelChainStep::WaitBeforeLaunch(float speed, ChainRun& run) {
    run.IsInterStepWaiting = true;
    _interStepWait.StartWait(run);
    co_await WaitUntil(
        [this, speed, &run] {
            // The speed already contains the haste of the steps before: with a haste of 2 and a
            // speed of 1 at the start, time runs twice as fast in the wait before the second step.
            return run.IsSkipped || _interStepWait.DidContinueInputOccur(run, GetEffectiveTimeDelta() * speed);
        },
        run.Ended());
    _interStepWait.EndWait();
    run.IsInterStepWaiting = false;
}

void ParallelChainStep::ContinueEvent() {
    const bool launches = IsInterStepWaiting() && _interStepWait.ContinueMode == ContinueMode::ContinueOnEvent;
    launches ? _interStepWait.HandleContinueClick() : MultiChainStep::ContinueEvent();
}

BaseChainStep* ParallelChainStep::TryFindSkippableStep() {
    if (auto* whole = MultiChainStep::TryFindSkippableStep()) return whole;
    for (const auto& step : Steps)
        if (BaseChainStep* skippable = step ? step->TryFindSkippableStep() : nullptr) return skippable;
    return nullptr;
}
