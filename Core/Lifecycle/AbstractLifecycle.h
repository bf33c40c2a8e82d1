#pragma once
#include "Lifecycle/ILifecycle.h"
#include "Lifecycle/LifecyclePayload.h"
#include "Scene/Component.h"

class AbstractLifecycleHandle;
class ILifecycleStack;

// The heart of everything that is shown full-screen: a component on a root object of its scene. It never starts itself; a
// handle loads the scene and runs it. Subclasses override the steps.
class AbstractLifecycle : public Component, public ILifecycle, protected ILifecycleStrategyOwner {
public:
    using Living::IsConstructed;

    // Who runs this lifecycle now.
    Ref<AbstractLifecycleHandle> Handle;

    LifecycleState& State() override = 0;
    Task<> CreateFlow() override { return Strategy().CreateFlow(); }
    Task<> EnterFlow() override { return Strategy().EnterFlow(); }
    Task<> ExitFlow() override { return Strategy().ExitFlow(); }
    Task<> TeardownFlow() override { return Strategy().TeardownFlow(); }

    const std::optional<LifecycleResult>& Result() const { return _result; }
    void SetResult(LifecycleResult result);
    // For results that are worked out only when the lifecycle exits.
    std::optional<LifecycleResult> GetResult() override { return _result; }

    // These exit and are torn down together with this lifecycle.
    void RegisterNested(Ref<ILifecycleStack> stack) { _nestedStacks.push_back(std::move(stack)); }
    void RegisterNested(std::shared_ptr<AbstractLifecycleHandle> handle) { _nestedHandles.push_back(std::move(handle)); }

    // The lifecycle asks to leave.
    void ExitLifecycle();

protected:
    // A strategy is made in this lifecycle's own life.
    void SetStrategy(ILifecycle& strategy) { _strategyInstance = &strategy; }

    Task<> CreateLifecycle(CancelToken) override { co_return; }
    Task<> LoadDependencies(CancelToken) override { co_return; }
    Task<> ConstructScene(CancelToken) override { co_return; }
    Task<> EnterTransition(CancelToken) override { co_return; }
    Task<> ExitTransition(CancelToken) override { co_return; }
    Task<> DeconstructScene(CancelToken) override { co_return; }
    Task<> UnloadDependencies(CancelToken) override { co_return; }
    Task<> Dispose(CancelToken) override { co_return; }

private:
    ILifecycle& Strategy();
    Task<> ExitAndShutdown();
    Task<> ExitNestedLifecycles() final;
    Task<> TeardownNestedLifecycles() final;

    ILifecycle* _strategyInstance = nullptr;
    std::optional<LifecycleResult> _result;
    std::vector<Ref<ILifecycleStack>> _nestedStacks;
    std::vector<std::shared_ptr<AbstractLifecycleHandle>> _nestedHandles;
};
