#pragma once
#include "Lifecycle/AbstractLifecycleHandle.h"
#include "Scene/ScopeSetup.h"

class SceneObject;

// Loads content that carries a lifecycle on one of its root objects, and unloads it afterwards.
class AbstractAddressableLifecycleHandle : public AbstractLifecycleHandle {
public:
    using AbstractLifecycleHandle::AbstractLifecycleHandle;

    std::shared_ptr<AbstractLifecycle> Lifecycle() const { return _lifecycle.Lock(); }  // once it is loaded

protected:
    // Ends when the content is active. The setup is for every scope in it.
    virtual Task<> LoadOperation(ScopeSetup setup, CancelToken token) = 0;
    virtual std::vector<SceneObject*> GetRootObjects() const = 0;
    virtual Task<> UnloadOperation(CancelToken token) = 0;  // also when nothing was loaded
    // Adds what every scope of the content may want to know of this handle.
    virtual void InstallScope(Scope& scope);
    virtual void OnLoaded() {}  // the lifecycle has its services, and none of its steps has begun

    std::shared_ptr<AbstractLifecycle> FindLifecycle() const override { return Lifecycle(); }
    Task<> CreateTask(CancelToken token) override;
    Task<> TeardownTask(CancelToken token) override;

private:
    void FindLifecycleAndBuildScopes();

    Ref<AbstractLifecycle> _lifecycle;
};
