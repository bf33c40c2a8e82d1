/*
 * Loads a template, places an instance of it in a new scene and unloads that scene at the end.
 */
#include "Lifecycle/PrefabLifecycleHandle.h"

#include "Assets/AssetLoader.h"
#include "Scene/LifetimeScope.h"
#include "Scene/Scenes.h"
#include "Scene/Template.h"

Task<> PrefabLifecycleHandle::LoadOperation(ScopeSetup setup, CancelToken token) {
    const auto prefab = co_await ParentScope->Get<AssetLoader>().Load(_assetReference, token);
    _scenes = ParentScope->Get<Scenes>();
    SceneObject& root = _scenes->Instantiate(*prefab, nullptr, Activation::HeldBack);
    _scene = Ref(_scenes->NewScene(_assetReference.RuntimeKey())).Lock();
    _scenes->Move(root, *_scene);
    // Scopes are set up while the object is still held back, so the setup is in place when it
    // becomes active.
    for (LifetimeScope* scope : root.FindAllBelow<LifetimeScope>()) scope->SetUp(setup);
    root.SetActive(true);
}

std::vector<SceneObject*> PrefabLifecycleHandle::GetRootObjects() const { return _scene->Roots(); }

Task<> PrefabLifecycleHandle::UnloadOperation(CancelToken) {
    // Taking _scene out makes a second unload do nothing.
    if (const auto scenes = _scenes.Lock(); scenes && _scene) co_await scenes->Unload(std::exchange(_scene, nullptr));
}
