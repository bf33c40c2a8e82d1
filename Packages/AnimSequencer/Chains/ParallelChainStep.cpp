#include "AnimSequencer/Chains/ParallelChainStep.h"

#include <utility>

void ParallelChainStep::OnFileRead() {
    if (_staggerDelay > 0) {
        _interStepWait.ContinueMode = ContinueMode::ContinueAfterTime;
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

Task<> ParallelChainStep::Play(SkipOverride skipSettings, float speed, CancelToken token) {
    BeginPlay(skipSettings);
    _isInterStepWaiting = false;
    SetStep(PlaySteps::Playing);
    for (std::size_t index = 0; index < Steps.size(); ++index) {
        const auto step = Steps[index];
        if (!step) continue;
        if (_interStepWait.AwaitInput() && (index > 0 || _interStepWaitBeforeFirst) && !IsHurrying())
            co_await WaitBeforeLaunch(speed, token);
        token.ThrowIfCancelled();
        if (step) PlayStep(step, speed, WhileActive()).Forget();  // plays on when the chain is stopped
        speed *= _hasteMultiplier;
    }
    while (!FinishEndedSteps()) co_await NextFrame(token);
    SetStep(PlaySteps::Finished);
    EndPlay();
}

Task<> ParallelChainStep::WaitBeforeLaunch(float speed, CancelToken token) {
    _isInterStepWaiting = true;
    _interStepWait.StartWait(*this);
    co_await WaitUntil(
        [this, speed] { return IsHurrying() || _interStepWait.DidContinueInputOccur(*this, GetEffectiveTimeDelta() * speed); },
        token);
    _interStepWait.EndWait(*this);
    _isInterStepWaiting = false;
}

Task<> ParallelChainStep::PlayStep(Ref<BaseChainStep> step, float speed, CancelToken token) {
    step->SetStep(PlaySteps::Playing);
    step->IsActive = true;
    step->OnStart.Raise();
    co_await step->Play(_activeSkipSettings, speed, token);
    if (step) step->IsActive = false;
}

void ParallelChainStep::ContinueEvent() {
    const bool launches = _isInterStepWaiting && _interStepWait.ContinueMode == ContinueMode::ContinueOnEvent;
    launches ? _interStepWait.HandleContinueClick() : MultiChainStep::ContinueEvent();
}

// True when no step is left to wait for.
bool ParallelChainStep::FinishEndedSteps() {
    bool areAllDone = true;
    for (std::size_t index = 0; index < Steps.size(); ++index) {
        const auto step = Steps[index].Lock();
        if (!step || step->IsSkipped || step->CurrentStep() == PlaySteps::Finished) continue;
        if (!step->IsActive && step->CurrentStep() == PlaySteps::Playing) step->SetStep(PlaySteps::Waiting);
        if (step->CurrentStep() == PlaySteps::Waiting && step->DidContinueInputOccur()) {
            step->OnFinish.Raise();
            step->SetStep(PlaySteps::Finished);
        } else {
            areAllDone = false;
        }
    }
    return areAllDone;
}

BaseChainStep* ParallelChainStep::TryFindSkippableStep() {
    if (CanSkip()) return this;
    for (const auto& step : Steps)
        if (BaseChainStep* skippable = step ? step->TryFindSkippableStep() : nullptr) return skippable;
    return nullptr;
}
