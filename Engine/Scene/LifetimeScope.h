// A scope that lives in a scene. Before any other component there is created, it builds its services and injects the others.
#pragma once
#include "Scene/Component.h"

class LifetimeScope : public Component {
public:
    static constexpr int ExecutionOrder = -5000;

    // Its services, once it is built.
    Scope* Container() const { return _container.get(); }
    bool BuildsItself() const { return _buildsItself; }
    // Once. Happens by itself when the object becomes active, unless the scene says "buildsItself": false.
    void Build();

protected:
    void OnCreated() override;
    void OnDestroyed() override;

    virtual void Configure(Scope& /*scope*/) {}
    // Whose services these build on. While a scene loads for an activity, the activity's scope comes first.
    virtual Scope& ParentScope();

private:
    bool IsInCharge(const Component& component) const;
    void InjectScene();

    OwnedScope _container;
    bool _buildsItself = true;

public:
    using Serialised = Members<LifetimeScope, &LifetimeScope::_buildsItself>;
};
