#include "Scene/LifetimeScope.h"

#include "Injection/ScopeOverrides.h"
#include "Runtime/Engine.h"
#include "Scene/Scene.h"

void LifetimeScope::OnCreated() {
    if (_buildsItself) Build();
}

void LifetimeScope::OnDestroyed() { _container.reset(); }

void LifetimeScope::Build() {
    if (_container) return;
    const auto& overrides = GetEngine().Get<ScopeOverrides>();
    Scope* parent = overrides.Parent();
    _container = Scope::New(parent ? parent : &ParentScope());
    GetLife()->Keep(_container->GetLife());
    Configure(*_container);
    overrides.Install(*_container);
    _container->Build();
    InjectScene();
}

Scope& LifetimeScope::ParentScope() { return GetEngine().GetScope(); }

// The nearest scope above a component injects it; one without a scope above gets the first of its scene.
bool LifetimeScope::IsInCharge(const Component& component) const {
    const auto* nearest = component.Object().FindAbove<LifetimeScope>();
    return !nearest || nearest == this;
}

void LifetimeScope::InjectScene() {
    for (const SceneObject* root : std::vector(Object().GetScene().Roots()))
        for (Component* component : root->FindAllBelow<Component>()) {
            if (component == this || !component->Kind().Inject || !IsInCharge(*component)) continue;
            try {
                component->Kind().Inject(*component, *_container);
            } catch (...) { GetLife()->GetLoop()->Report(std::current_exception()); }
        }
}
