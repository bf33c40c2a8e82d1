/*
 * Loads a scene by name beside those already open, and on unloading makes sure that another scene
 * remains.
 */
#include "Lifecycle/SceneLifecycleHandle.h"

#include "Application/BuildSceneList.h"
#include "Scene/Scenes.h"

Task<> SceneLifecycleHandle::LoadOperation(ScopeSetup setup, CancelToken token) {
    auto& scenes = ParentScope->Get<Scenes>();
    _scenes = scenes;
    // The scene is held back until _scene is stored, and activated only then.
    _scene = co_await scenes.Load(_sceneName, LoadMode::Additive, Activation::HeldBack, token, std::move(setup));
    scenes.Activate(*_scene);
}

std::vector<SceneObject*> SceneLifecycleHandle::GetRootObjects() const { return _scene->Roots(); }

// An engine is never without a scene.
Task<> SceneLifecycleHandle::UnloadOperation(CancelToken token) {
    const auto scenes = _scenes.Lock();
    if (!scenes || !_scene) co_return;
    // The count includes this scene, so it takes at least two for one to be left.
    if (scenes->All().size() > 1) {
        co_await scenes->Unload(std::exchange(_scene, nullptr));
    } else {
        const auto blank = co_await scenes->Load(BuildSceneList::Blank, LoadMode::Additive, Activation::AtOnce, token);
        scenes->SetActive(*blank);
    }
}
