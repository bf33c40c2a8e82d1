#pragma once

enum class LifecycleTransitionFlow { None, Create, Entry, UpdateLoop, Exit, Teardown };

enum class LifecycleTransitionStep {
    None,
    Create,
    LoadDependencies,
    ConstructScene,
    EnterTransition,
    Update,
    ExitTransition,
    DeconstructScene,
    UnloadDependencies,
    Dispose
};

// Where a lifecycle stands, for whoever looks for a fault. After a failure it names the step that failed, still in progress.
struct LifecycleState {
    LifecycleTransitionFlow TransitionFlow = LifecycleTransitionFlow::None;
    LifecycleTransitionStep TransitionStep = LifecycleTransitionStep::None;
    bool TransitionInProgress = false;
};
