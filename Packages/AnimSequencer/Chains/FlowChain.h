#pragma once
#include "AnimSequencer/Chains/ChainRules.h"

// Plays its steps one after the other as one presentation, which the learner taps through or skips.
class FlowChain : public Component, public IUpdate {
public:
    ChainSteps Steps;  // may grow during a run
    // In the order in which a run gets to them.
    std::vector<Ref<SceneObject>> ActivateOnPlay, DeactivateOnPlay;
    AuthoredEvent OnStart, OnPrepared, OnFinish;

    // Activates the chain's object and starts a run, unless one is going on. With `skip` no step waits for its continue rule.
    void Play(bool skip = false);
    // Abandons the run. What its steps have set in motion goes on.
    void Stop();
    void Reset();
    void PreCache();

    // Skips one step after the other, though not their continue rules. Ends at a group or parallel step that outlasts a frame.
    void ForceSkip(BaseChainStep::SkipType skipType, float skipSpeed);
    void ForceSkipImmediate() { ForceSkip(BaseChainStep::SkipType::Immediate, 0); }
    void ForceSkipFastForward(float speed) { ForceSkip(BaseChainStep::SkipType::FastForward, speed); }

    bool IsPlaying() const { return _isPlaying; }
    const Ref<BaseChainStep>& ActiveStep() const { return _activeStep; }

    void Update() override;

    using Serialised = Members<FlowChain, &FlowChain::Steps, &FlowChain::OnStart, &FlowChain::OnFinish, &FlowChain::OnPrepared,
                               &FlowChain::ActivateOnPlay, &FlowChain::DeactivateOnPlay>;

protected:
    void OnDisabled() override { Stop(); }

private:
    Task<> Run(bool skip, CancelToken token);
    Task<> PlayStep(Ref<BaseChainStep> step, bool skip, CancelToken token);
    Task<> SkipSteps(BaseChainStep::SkipOverrideSettings settings, CancelToken token);

    Ref<BaseChainStep> _activeStep;
    Lifetime _run{*this};
    bool _isPlaying = false;
};
