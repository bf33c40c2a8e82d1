#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"

// A step's continue rules, for the waits between the launches of a parallel step. That step is the owner in these calls.
class ConfigurableWaiter {
public:
    BaseChainStep::ContinueMode ContinueMode = BaseChainStep::ContinueMode::ContinueAutomatically;
    float ContinueDelay = 0;
    BaseChainStep::TimerType TimerType = BaseChainStep::TimerType::Scaled;  // only stored: the owner hands in the time
    Ref<Button> ContinueButton;

    bool AwaitInput() const { return ContinueMode != BaseChainStep::ContinueMode::ContinueAutomatically; }
    void StartWait(const Component& owner);
    void HandleContinueClick() { _continueEvent = true; }
    bool DidContinueInputOccur(const Component& owner, float deltaTime);
    void EndWait(const Component& owner);

    using Serialised = Members<ConfigurableWaiter, &ConfigurableWaiter::ContinueMode, &ConfigurableWaiter::ContinueDelay,
                               &ConfigurableWaiter::TimerType, &ConfigurableWaiter::ContinueButton>;

private:
    Subscription _clicks;
    float _timeCountdown = 0;
    bool _continueEvent = false;
    std::optional<std::uint32_t> _lastWaitFrame;
};
