#include "Scene/LifetimeScope.h"

#include "Runtime/Engine.h"
#include "Scene/Scene.h"

void LifetimeScope::OnCreated() {
    if (_buildsItself) Build();
}

void LifetimeScope::OnDestroyed() { _container.reset(); }

void LifetimeScope::Build() {
    if (_container) return;
    const auto [parent, install] = std::exchange(_setup, {});
    if (parent && !*parent) throw Cancelled();  // the scope that asked for the scene has ended meanwhile
    _container = Scope::New(parent ? parent->Lock().get() : &ParentScope());
    GetLife()->Keep(_container->GetLife());
    Configure(*_container);
    if (install) install(*_container);
    if (Scene& scene = Object().GetScene(); !scene._scope) scene._scope = *_container;
    _container->Build();
    InjectScene();
}

Scope& LifetimeScope::ParentScope() { return GetEngine().GetScope(); }

// The nearest scope above a component injects it; one without a scope above gets the first of its scene.
void LifetimeScope::InjectScene() {
    for (SceneObject* root : std::vector(Object().GetScene().Roots()))
        for (Component* component : root->FindAllBelow<Component>())
            if (component != this && component->Object().FindScope() == _container.get()) Object().GetScenes().Inject(*component);
}
