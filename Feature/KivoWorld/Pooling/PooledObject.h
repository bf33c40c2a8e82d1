#pragma once
#include "Scene/Component.h"

class IPoolable;
class PrefabPool;

// The pool puts one on each instance that it makes. It tells the IPoolable components of its object when they go out and come
// back.
class PooledObject final : public Component {
public:
    void Initialize(PrefabPool& pool);
    void NotifyGet();
    void NotifyRelease();
    // Gives the object back to its pool.
    void Release();

    bool IsFirstCreateComplete = false;

private:
    void Tell(void (IPoolable::*call)()) const;

    Ref<PrefabPool> _pool;
    std::vector<Ref<IPoolable>> _poolables;
};
