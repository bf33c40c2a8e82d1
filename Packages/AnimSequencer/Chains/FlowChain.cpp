/*
 * Runs a list of steps in order within one ChainRun, which holds the phase, the active step and
 * the token that ends the run. Play makes a fresh run and starts the PlayAll task; Update,
 * ForceSkip and CutShort act on the same run while that task waits. Stop abandons a run by letting
 * go of it.
 */
#include "AnimSequencer/Chains/FlowChain.h"

#include "Runtime/Engine.h"
#include "Tasks/Finally.h"

void FlowChain::Play(bool skip) {
    Object().SetActive(true);
    if (IsPlaying() || !Object().IsActive()) return;
    _run = MakeShared<ChainRun>(*this, GetEngine().Get<Input>());
    PlayAll(skip, *_run).Forget();
}

// Any listener may stop the chain, and even start it again: the token is asked after each of them.
Task<> FlowChain::PlayAll(bool skip, ChainRun& run) {
    run.CurrentStep = ChainRun::PlaySteps::Playing;
    // Also done when a cancelled token throws out of the task, so IsPlaying can't stay true for
    // this run.
    const Finally finished([&run] { run.CurrentStep = ChainRun::PlaySteps::Finished; });
    SetAllActive(ActivateOnPlay, true);
    SetAllActive(DeactivateOnPlay, false);
    OnStart.Raise();
    run.Ended().ThrowIfCancelled();
    CreateSteps(Steps);
    PrepareSteps(Steps, &run);
    OnPrepared.Raise();
    run.Ended().ThrowIfCancelled();

    // By index with the size asked each time, because Steps may grow meanwhile and iterators would
    // then be invalid.
    for (std::size_t index = 0; index < Steps.size(); ++index)
        if (Steps[index]) co_await run.PlayStep(Steps[index], std::nullopt, 1, !skip);
    // This ends a SkipSteps loop too, which goes on only while a step is active.
    run.ActiveStep = nullptr;
    OnFinish.Raise();
}

void FlowChain::Update() {
    const auto active = ActiveStep().Lock();
    BaseChainStep* skipped = active ? active->TryFindSkippableStep() : nullptr;
    if (!skipped) return;
    // A step was found, so ActiveStep wasn't null and _run is set.
    _run->OnSkippedByPress();
    skipped->Skip(std::nullopt);
}

void FlowChain::Stop() { _run = nullptr; }

void FlowChain::CutShort() {
    // Goes through a copy of the list, so a change to Steps during a skip doesn't disturb the
    // loop.
    for (const auto& step : ChainSteps(Steps))
        if (step && step->CurrentStep() >= BaseChainStep::PlaySteps::Playing) step->Skip(BaseChainStep::SkipOverrideSettings());
    Stop();
}

void FlowChain::Reset() {
    Stop();
    ResetSteps(Steps);
}

void FlowChain::PreCache() { CreateSteps(Steps); }

void FlowChain::ForceSkip(BaseChainStep::SkipType skipType, float skipSpeed) {
    if (IsPlaying()) SkipSteps({skipType, skipSpeed}, *_run).Forget();
}

Task<> FlowChain::SkipSteps(BaseChainStep::SkipOverrideSettings settings, ChainRun& run) {
    do {
        // At most one skip per frame, which gives PlayAll the time to move on to the next step.
        if (run.ActiveStep) run.ActiveStep->Skip(settings);
        co_await NextFrame(run.Ended());
    } while (run.ActiveStep && !run.ActiveStep->ActiveSkipSettings());
}
