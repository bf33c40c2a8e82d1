#pragma once
#include "Lifecycle/AbstractLifecycleHandle.h"

class LifetimeScope;
class Scene;
class Scenes;

// Loads a scene that carries a lifecycle on one of its root objects, and unloads it afterwards.
class SceneLifecycleHandle : public AbstractLifecycleHandle {
public:
    SceneLifecycleHandle(std::string sceneName, Ref<Scope> parentScope, LifecyclePayload payload)
        : AbstractLifecycleHandle(std::move(parentScope), std::move(payload)), _sceneName(std::move(sceneName)) {}

protected:
    std::shared_ptr<AbstractLifecycle> FindLifecycle() const override { return _lifecycle.Lock(); }
    Task<> CreateTask(CancelToken token) override;
    Task<> TeardownTask(CancelToken token) override;
    // Adds what every scope of the scene may want to know of this handle.
    virtual void InstallScope(Scope& scope);

private:
    Task<> LoadScene(std::shared_ptr<Scope> parent, CancelToken token);
    Task<> UnloadScene(CancelToken token);

    std::string _sceneName;
    Ref<Scenes> _scenes;
    std::shared_ptr<Scene> _scene;
    Ref<AbstractLifecycle> _lifecycle;
};
