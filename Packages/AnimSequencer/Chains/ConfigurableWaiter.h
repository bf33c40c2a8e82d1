#pragma once
#include "AnimSequencer/Chains/ChainRun.h"

// A step's continue rules, for the waits between the launches of a parallel step, within that step's run.
class ConfigurableWaiter {
public:
    BaseChainStep::ContinueMode ContinueMode = BaseChainStep::ContinueMode::ContinueAutomatically;
    float ContinueDelay = 0;
    BaseChainStep::TimerType TimerType = BaseChainStep::TimerType::Scaled;  // only stored: the owner hands in the time
    Ref<Button> ContinueButton;

    bool AwaitInput() const { return ContinueMode != BaseChainStep::ContinueMode::ContinueAutomatically; }
    void StartWait(const ChainRun& run);
    void HandleContinueClick() { _continueEvent = true; }
    bool DidContinueInputOccur(const ChainRun& run, float deltaTime);
    void EndWait() { _clicks.Dispose(); }

    using Serialised = Members<ConfigurableWaiter, &ConfigurableWaiter::ContinueMode, &ConfigurableWaiter::ContinueDelay,
                               &ConfigurableWaiter::TimerType, &ConfigurableWaiter::ContinueButton>;

private:
    Subscription _clicks;
    float _timeCountdown = 0;
    bool _continueEvent = false;
};
