#pragma once

// A component on the top object of a pooled template. Going back to the pool isn't an end: OnReturnToPool stops whatever this use
// of the object has started.
class IPoolable {
public:
    virtual ~IPoolable() = default;
    virtual void OnGetFromPool() = 0;
    virtual void OnReturnToPool() = 0;
};
