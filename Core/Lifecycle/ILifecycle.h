#pragma once
#include "Lifecycle/LifecyclePayload.h"
#include "Lifecycle/LifecycleState.h"
#include "Tasks/Task.h"

// A lifecycle as its handle sees it. The four flows run in this order.
struct ILifecycle {
    virtual ~ILifecycle() = default;
    virtual LifecycleState& State() = 0;
    virtual std::optional<LifecycleResult> GetResult() = 0;

    virtual Task<> CreateFlow() = 0;
    virtual Task<> EnterFlow() = 0;
    virtual Task<> ExitFlow() = 0;
    virtual Task<> TeardownFlow() = 0;
};

// The steps that these consist of, as whoever carries them out sees them.
struct ILifecycleStrategyOwner {
    virtual ~ILifecycleStrategyOwner() = default;
    virtual LifecycleState& State() = 0;
    virtual CancelToken CancellationToken() = 0;

    virtual Task<> CreateLifecycle(CancelToken token) = 0;
    virtual Task<> LoadDependencies(CancelToken token) = 0;
    virtual Task<> ConstructScene(CancelToken token) = 0;
    virtual Task<> EnterTransition(CancelToken token) = 0;
    virtual Task<> ExitNestedLifecycles() = 0;
    virtual Task<> ExitTransition(CancelToken token) = 0;
    virtual Task<> DeconstructScene(CancelToken token) = 0;
    virtual Task<> UnloadDependencies(CancelToken token) = 0;
    virtual Task<> Dispose(CancelToken token) = 0;
    virtual Task<> TeardownNestedLifecycles() = 0;
};
