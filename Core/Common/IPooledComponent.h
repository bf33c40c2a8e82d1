#pragma once

class Component;

struct IComponentPool {
    virtual ~IComponentPool() = default;
    virtual void Release(Component& component) = 0;  // of another kind: ignored
};

// A component that knows its pool and cleans up when it goes back there.
struct IPooledComponent {
    virtual ~IPooledComponent() = default;
    virtual void OnReturnToPool() = 0;

    IComponentPool* ComponentPool = nullptr;
};
