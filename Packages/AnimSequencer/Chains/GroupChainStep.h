#pragma once
#include "AnimSequencer/Chains/MultiChainStep.h"

// Plays its steps one after the other, with a pause after each.
class GroupChainStep final : public MultiChainStep {
public:
    const Ref<BaseChainStep>& ActiveStep() const { return _activeStep; }

    Task<> Play(SkipOverride skipSettings, float speed, CancelToken token) override;
    void Reset() override;
    BaseChainStep* TryFindSkippableStep() override;
    bool DidSkipInputOccur() override;

private:
    Task<> PlayStep(Ref<BaseChainStep> step, float speed, CancelToken token);
    Task<> Pause(CancelToken token);

    float _delayBetween = 0;
    Ref<BaseChainStep> _activeStep;

public:
    using Serialised = Extends<GroupChainStep, MultiChainStep, &GroupChainStep::_delayBetween>;
};
