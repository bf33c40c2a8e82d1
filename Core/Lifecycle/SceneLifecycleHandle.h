/*
 * Declares the handle for a lifecycle that lives in a named scene, supplying the loading, root
 * lookup and unloading that its base class calls for.
 */
#pragma once
#include "Lifecycle/AbstractAddressableLifecycleHandle.h"

class Scene;
class Scenes;

// Runs the lifecycle of a scene.
class SceneLifecycleHandle : public AbstractAddressableLifecycleHandle {
public:
    SceneLifecycleHandle(std::string sceneName, Ref<Scope> parentScope, LifecyclePayload payload)
        : AbstractAddressableLifecycleHandle(std::move(parentScope), std::move(payload)), _sceneName(std::move(sceneName)) {}

private:
    Task<> LoadOperation(ScopeSetup setup, CancelToken token) override;
    std::vector<SceneObject*> GetRootObjects() const override;
    Task<> UnloadOperation(CancelToken token) override;

    std::string _sceneName;
    Ref<Scenes> _scenes;
    // Null until loading is done; GetRootObjects may be called only while it is set.
    std::shared_ptr<Scene> _scene;
};
