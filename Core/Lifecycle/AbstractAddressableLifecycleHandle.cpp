#include "Lifecycle/AbstractAddressableLifecycleHandle.h"

#include "Common/Errors.h"
#include "Lifecycle/AbstractLifecycle.h"
#include "Scene/LifetimeScope.h"
#include "Scene/SceneObject.h"

// The scopes in the content become children of the parent, and know this handle. Scopes that are added later don't.
Task<> AbstractAddressableLifecycleHandle::CreateTask(CancelToken token) {
    const auto parent = ParentScope.Lock();
    if (!parent) throw InvalidOperation(ToString() + " has no parent scope");
    const auto install = [self = Ref(*this)](Scope& scope) { self->InstallScope(scope); };
    co_await LoadOperation({*parent, install}, token);
    FindLifecycleAndBuildScopes();
    if (_lifecycle && !_lifecycle->IsConstructed()) {
        // None of its steps can run, not even the exit. The cause, such as a broken asset, has been logged.
        _lifecycle = nullptr;
        throw InvalidOperation(ToString() + " could not be given its services");
    }
    OnLoaded();
    co_await AbstractLifecycleHandle::CreateTask(token);
}

void AbstractAddressableLifecycleHandle::FindLifecycleAndBuildScopes() {
    std::vector<LifetimeScope*> scopes;
    for (const SceneObject* root : GetRootObjects()) {
        if (!_lifecycle) _lifecycle = root->Find<AbstractLifecycle>();
        for (LifetimeScope* scope : root->FindAllBelow<LifetimeScope>())
            if (scope->IsActive() && !scope->BuildsItself()) scopes.push_back(scope);
    }
    for (LifetimeScope* scope : scopes) scope->Build();
}

void AbstractAddressableLifecycleHandle::InstallScope(Scope& scope) {
    scope.RegisterInstance(*this).As<AbstractLifecycleHandle>();
    scope.RegisterValue(Payload());
}

// The content goes, whatever its lifecycle does.
Task<> AbstractAddressableLifecycleHandle::TeardownTask(CancelToken token) {
    std::exception_ptr failure;
    try {
        co_await AbstractLifecycleHandle::TeardownTask(token);
    } catch (...) { failure = std::current_exception(); }
    co_await UnloadOperation(token);
    if (failure) std::rethrow_exception(failure);
}
