// What the scene knows of a class of components.
#pragma once
#include "Records/Members.h"
#include "Tasks/Living.h"

#include <string_view>

class Component;
class Scope;

// Components that derive from these are called in every frame while they are active.
struct IUpdate {
    virtual ~IUpdate() = default;
    virtual void Update() = 0;
};
struct ILateUpdate {
    virtual ~ILateUpdate() = default;
    virtual void LateUpdate() = 0;
};

struct ComponentKind {
    std::string_view Name;
    int Order;  // within each kind of callback; lower comes first
    IUpdate* (*AsUpdate)(Component& component);
    ILateUpdate* (*AsLateUpdate)(Component& component);
    void (*Inject)(Component& component, Scope& scope);  // null for a class without Construct

    template <class T>
    static const ComponentKind& Of();
};
