/*
 * Awaits its children one by one through the run, whose ActiveStep tells which one is playing. A
 * skip stored in the run's ActiveSkipSettings is handed to the children that start later and
 * shortens the pauses. The search for something skippable tries the whole group first, then goes
 * down into the active child.
 */
#include "AnimSequencer/Chains/GroupChainStep.h"

Task<> GroupChainStep::Play(SkipOverride skipSettings, float speed, ChainRun& run) {
    TakeOverSkip(skipSettings, run);
    for (std::size_t index = 0; index < Steps.size(); ++index) {
        if (!Steps[index]) continue;
        co_await run.PlayStep(Steps[index], run.ActiveSkipSettings, speed, true);
        co_await Pause(run);
    }
    run.ActiveStep = nullptr;
}

Task<> GroupChainStep::Pause(ChainRun& run) {
    float timer = 0;
    // A delay of 0 costs no frame. While fast-forwarding with a SpeedFactor of 4, a delay of 2 is
    // over after 0.5.
    while (timer < _delayBetween && !IsImmediateSkipping()) {
        timer += GetEffectiveTimeDelta();
        co_await NextFrame(run.Ended());
    }
}

BaseChainStep* GroupChainStep::TryFindSkippableStep() {
    if (auto* whole = MultiChainStep::TryFindSkippableStep()) return whole;
    const auto active = ActiveStep().Lock();
    return active ? active->TryFindSkippableStep() : nullptr;
}

bool GroupChainStep::IsSkipForbidden() const {
    const auto active = ActiveStep().Lock();
    return MultiChainStep::IsSkipForbidden() || (active && active->IsSkipForbidden());
}
