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
    // Abandons the run: no further step begins. The motions that are already under way play to their end.
    void Stop();
    // The same, but those motions jump to their end.
    void CutShort();
    void Reset();
    void PreCache();

    // Skips one step after the other, though not their continue rules. Ends at a group or parallel step that outlasts a frame.
    void ForceSkip(BaseChainStep::SkipType skipType, float skipSpeed);
    void ForceSkipImmediate() { ForceSkip(BaseChainStep::SkipType::Immediate, 0); }
    void ForceSkipFastForward(float speed) { ForceSkip(BaseChainStep::SkipType::FastForward, speed); }

    bool IsPlaying() const { return _run && _run->CurrentStep == BaseChainStep::PlaySteps::Playing; }
    Ref<BaseChainStep> ActiveStep() const { return IsPlaying() ? _run->ActiveStep : nullptr; }

    void Update() override;

    using Serialised = Members<FlowChain, &FlowChain::Steps, &FlowChain::OnStart, &FlowChain::OnFinish, &FlowChain::OnPrepared,
                               &FlowChain::ActivateOnPlay, &FlowChain::DeactivateOnPlay>;

protected:
    void OnDisabled() override { Stop(); }

private:
    Task<> PlayAll(bool skip, ChainRun& run);
    Task<> SkipSteps(BaseChainStep::SkipOverrideSettings settings, ChainRun& run);

    std::shared_ptr<ChainRun> _run;  // the latest: steps that weren't awaited may outlast the play
};
