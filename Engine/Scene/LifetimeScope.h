// A scope that lives in a scene. Before any other component there is created, it builds its services and injects the others.
#pragma once
#include "Scene/Component.h"
#include "Scene/ScopeSetup.h"

class LifetimeScope : public Component {
public:
    static constexpr int ExecutionOrder = -5000;

    // Its services, once it is built.
    Scope* Container() const { return _container.get(); }
    bool BuildsItself() const { return _buildsItself; }
    // Call it before the scope is built. Scenes::Load does so for every scope in the file.
    void SetUp(ScopeSetup setup) { _setup = std::move(setup); }
    // Once. Happens by itself when the object becomes active, unless the scene says "buildsItself": false.
    void Build();

protected:
    void OnCreated() override;
    void OnDestroyed() override;

    virtual void Configure(Scope& /*scope*/) {}
    // The parent, unless SetUp has named one.
    virtual Scope& ParentScope();

private:
    void InjectScene();

    ScopeSetup _setup;
    OwnedScope _container;
    bool _buildsItself = true;

public:
    using Serialised = Members<LifetimeScope, &LifetimeScope::_buildsItself>;
};
