#pragma once
#include "Assets/AssetReference.h"
#include "Lifecycle/AbstractAddressableLifecycleHandle.h"

class Scene;
class Scenes;
struct Template;

// Runs the lifecycle on the top object of a template. The object is made in a scene of its own, so that its scopes serve no
// other.
class PrefabLifecycleHandle : public AbstractAddressableLifecycleHandle {
public:
    PrefabLifecycleHandle(AssetReference<Template> assetReference, Ref<Scope> parentScope, LifecyclePayload payload)
        : AbstractAddressableLifecycleHandle(std::move(parentScope), std::move(payload)),
          _assetReference(std::move(assetReference)) {}

private:
    Task<> LoadOperation(ScopeSetup setup, CancelToken token) override;
    std::vector<SceneObject*> GetRootObjects() const override;
    Task<> UnloadOperation(CancelToken token) override;

    AssetReference<Template> _assetReference;
    Ref<Scenes> _scenes;
    std::shared_ptr<Scene> _scene;
};

// The same for a lifecycle of a known class.
template <class T>
class PrefabLifecycleHandleT : public PrefabLifecycleHandle {
public:
    using PrefabLifecycleHandle::PrefabLifecycleHandle;

    // Nothing while it isn't loaded, or if it is of another class.
    std::shared_ptr<T> Lifecycle() const { return std::dynamic_pointer_cast<T>(FindLifecycle()); }
};
