#include "Lifecycle/SceneLifecycleHandle.h"

#include "Application/BuildSceneList.h"
#include "Common/Errors.h"
#include "Lifecycle/AbstractLifecycle.h"
#include "Scene/LifetimeScope.h"
#include "Scene/Scenes.h"

Task<> SceneLifecycleHandle::CreateTask(CancelToken token) {
    const auto parent = ParentScope.Lock();
    if (!parent) throw InvalidOperation(ToString() + " has no parent scope");
    co_await LoadScene(parent, token);
    co_await AbstractLifecycleHandle::CreateTask(token);
}

// The scopes in the scene's file become children of the parent, and know this handle. Scopes that are added later don't.
Task<> SceneLifecycleHandle::LoadScene(std::shared_ptr<Scope> parent, CancelToken token) {
    auto& scenes = parent->Get<Scenes>();
    _scenes = scenes;
    const auto install = [self = Ref(*this)](Scope& scope) { self->InstallScope(scope); };
    _scene = co_await scenes.Load(_sceneName, LoadMode::Additive, Activation::HeldBack, token, {*parent, install});
    scenes.Activate(*_scene);

    std::vector<LifetimeScope*> scopes;
    for (const SceneObject* root : _scene->Roots()) {
        if (!_lifecycle) _lifecycle = root->Find<AbstractLifecycle>();
        for (LifetimeScope* scope : root->FindAllBelow<LifetimeScope>())
            if (scope->IsActive() && !scope->BuildsItself()) scopes.push_back(scope);
    }
    for (LifetimeScope* scope : scopes) scope->Build();
}

void SceneLifecycleHandle::InstallScope(Scope& scope) {
    scope.RegisterInstance(*this).As<AbstractLifecycleHandle>();
    scope.RegisterValue(Payload());
}

// The scene goes, whatever its lifecycle does.
Task<> SceneLifecycleHandle::TeardownTask(CancelToken token) {
    std::exception_ptr failure;
    try {
        co_await AbstractLifecycleHandle::TeardownTask(token);
    } catch (...) { failure = std::current_exception(); }
    if (_scene) co_await UnloadScene(token);
    if (failure) std::rethrow_exception(failure);
}

// An engine is never without a scene.
Task<> SceneLifecycleHandle::UnloadScene(CancelToken token) {
    const auto scenes = _scenes.Lock();
    if (!scenes) co_return;
    if (scenes->All().size() > 1) {
        co_await scenes->Unload(std::exchange(_scene, nullptr));
    } else {
        const auto blank = co_await scenes->Load(BuildSceneList::Blank, LoadMode::Additive, Activation::AtOnce, token);
        scenes->SetActive(*blank);
    }
}
