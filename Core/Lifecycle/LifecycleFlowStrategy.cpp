/*
 * Drives each flow by awaiting the owner's steps in turn and writing the current flow and step
 * into the owner's state. The step is noted before its work begins, and the progress flag is
 * cleared only when the whole flow has succeeded.
 */
#include "Lifecycle/LifecycleFlowStrategy.h"

using Flow = LifecycleTransitionFlow;
using Step = LifecycleTransitionStep;

void LifecycleFlowStrategy::StartTransition(Flow flow, Step step) { _owner.State() = {flow, step, true}; }

Task<> LifecycleFlowStrategy::CreateFlow() {
    StartTransition(Flow::Create, Step::Create);
    // The token is asked for anew at each step, so a step gets the one that the owner gives at
    // that time.
    co_await _owner.CreateLifecycle(_owner.CancellationToken());
    StartTransitionStep(Step::LoadDependencies);
    co_await _owner.LoadDependencies(_owner.CancellationToken());
    StartTransitionStep(Step::ConstructScene);
    co_await _owner.ConstructScene(_owner.CancellationToken());
    EndTransition();
}

Task<> LifecycleFlowStrategy::EnterFlow() {
    StartTransition(Flow::Entry, Step::EnterTransition);
    co_await _owner.EnterTransition(_owner.CancellationToken());
    EndTransition();
}

Task<> LifecycleFlowStrategy::ExitFlow() {
    StartTransition(Flow::Exit, Step::ExitTransition);
    // Nested lifecycles finish their exit before this one's transition starts; they get no token.
    co_await _owner.ExitNestedLifecycles();
    co_await _owner.ExitTransition(_owner.CancellationToken());
    EndTransition();
}

Task<> LifecycleFlowStrategy::TeardownFlow() {
    StartTransition(Flow::Teardown, Step::DeconstructScene);
    const auto nested = _owner.TeardownNestedLifecycles();  // side by side with the following
    co_await _owner.DeconstructScene(_owner.CancellationToken());
    StartTransitionStep(Step::UnloadDependencies);
    co_await _owner.UnloadDependencies(_owner.CancellationToken());
    StartTransitionStep(Step::Dispose);
    co_await _owner.Dispose(_owner.CancellationToken());
    // Joined last, so a failure in the nested teardown surfaces after this lifecycle's own steps
    // and leaves the state at Dispose.
    co_await nested;
    EndTransition();
}
