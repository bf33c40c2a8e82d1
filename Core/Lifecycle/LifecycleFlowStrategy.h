#pragma once
#include "Lifecycle/ILifecycle.h"

// Runs the steps of a lifecycle in their order and notes how far it is. The first failure ends a flow.
class LifecycleFlowStrategy : public Living, public ILifecycle {
public:
    explicit LifecycleFlowStrategy(ILifecycleStrategyOwner& owner) : _owner(owner) {}

    LifecycleState& State() override { return _owner.State(); }
    std::optional<LifecycleResult> GetResult() override { return std::nullopt; }

    Task<> CreateFlow() override;
    Task<> EnterFlow() override;
    Task<> ExitFlow() override;
    Task<> TeardownFlow() override;

private:
    void StartTransition(LifecycleTransitionFlow flow, LifecycleTransitionStep step);
    void StartTransitionStep(LifecycleTransitionStep step) { _owner.State().TransitionStep = step; }
    void EndTransition() { _owner.State().TransitionInProgress = false; }

    ILifecycleStrategyOwner& _owner;
};
