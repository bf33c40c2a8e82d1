#include "AnimSequencer/Chains/FlowChain.h"

#include <utility>

void FlowChain::Play(bool skip) {
    Object().SetActive(true);
    if (_isPlaying || !Object().IsActive()) return;
    _isPlaying = true;
    _run.Restart();
    Run(skip, _run).Forget();
}

// Any listener may stop the chain, and even start it again: the token is asked after each of them.
Task<> FlowChain::Run(bool skip, CancelToken token) {
    SetAllActive(ActivateOnPlay, true);
    SetAllActive(DeactivateOnPlay, false);
    OnStart.Raise();
    token.ThrowIfCancelled();
    CreateSteps(Steps);
    PrepareSteps(Steps);
    OnPrepared.Raise();

    for (std::size_t index = 0; index < Steps.size() && !token.IsCancelled(); ++index)
        if (Steps[index]) co_await PlayStep(Steps[index], skip, token);
    token.ThrowIfCancelled();

    _activeStep = nullptr;
    OnFinish.Raise();
    if (!token.IsCancelled()) _isPlaying = false;
}

Task<> FlowChain::PlayStep(Ref<BaseChainStep> step, bool skip, CancelToken token) {
    using enum BaseChainStep::PlaySteps;
    _activeStep = step;
    step->OnStart.Raise();
    token.ThrowIfCancelled();
    step->SetStep(Playing);
    co_await step->Play(std::nullopt, 1, token);
    if (!step || token.IsCancelled()) co_return;

    step->SetStep(Waiting);
    // Asked from the next frame on, so that the press which skipped the step doesn't continue it too.
    if (step->AwaitInput() && !skip) co_await WaitUntil([step] { return !step || step->DidContinueInputOccur(); }, token);
    if (!step) co_return;
    step->OnFinish.Raise();
    if (!token.IsCancelled()) step->SetStep(Finished);
}

void FlowChain::Update() {
    BaseChainStep* skippable = _activeStep ? _activeStep->TryFindSkippableStep() : nullptr;
    if (skippable && skippable->DidSkipInputOccur()) skippable->Skip(std::nullopt);
}

void FlowChain::Stop() {
    if (!std::exchange(_isPlaying, false)) return;
    _activeStep = nullptr;
    _run.End();
}

void FlowChain::Reset() {
    Stop();
    ResetSteps(Steps);
}

void FlowChain::PreCache() {
    for (const auto& step : ChainSteps(Steps))
        if (step) step->Create();
}

void FlowChain::ForceSkip(BaseChainStep::SkipType skipType, float skipSpeed) { SkipSteps({skipType, skipSpeed}, _run).Forget(); }

Task<> FlowChain::SkipSteps(BaseChainStep::SkipOverrideSettings settings, CancelToken token) {
    while (_activeStep && !_activeStep->ActiveSkipSettings()) {
        _activeStep->Skip(settings);
        co_await NextFrame(token);
    }
}
