#include "AnimSequencer/Chains/GroupChainStep.h"

Task<> GroupChainStep::Play(SkipOverride skipSettings, float speed, CancelToken token) {
    BeginPlay(skipSettings);
    for (std::size_t index = 0; index < Steps.size(); ++index) {
        if (!Steps[index]) continue;
        co_await PlayStep(Steps[index], speed, token);
        co_await Pause(token);
        token.ThrowIfCancelled();
    }
    _activeStep = nullptr;
    EndPlay();
}

Task<> GroupChainStep::PlayStep(Ref<BaseChainStep> step, float speed, CancelToken token) {
    _activeStep = step;
    step->OnStart.Raise();
    token.ThrowIfCancelled();
    step->SetStep(PlaySteps::Playing);
    co_await step->Play(_activeSkipSettings, speed, token);
    if (step) step->SetStep(PlaySteps::Waiting);
    while (step && !step->DidContinueInputOccur()) co_await NextFrame(token);
    if (!step) co_return;
    step->OnFinish.Raise();
    step->SetStep(PlaySteps::Finished);
}

Task<> GroupChainStep::Pause(CancelToken token) {
    float timer = 0;
    while (timer < _delayBetween && !IsImmediateSkipping()) {
        timer += GetEffectiveTimeDelta();
        co_await NextFrame(token);
    }
}

void GroupChainStep::Reset() {
    _activeStep = nullptr;
    MultiChainStep::Reset();
}

BaseChainStep* GroupChainStep::TryFindSkippableStep() {
    if (CanSkip()) return this;
    return _activeStep ? _activeStep->TryFindSkippableStep() : nullptr;
}

bool GroupChainStep::DidSkipInputOccur() {
    return _activeStep && _activeStep->CanSkip() ? _activeStep->DidSkipInputOccur() : MultiChainStep::DidSkipInputOccur();
}
