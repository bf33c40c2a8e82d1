/*
 * Links an instance to its pool and passes the pool's get and release notices on to the poolable
 * components of the same object.
 */
#include "Pooling/PooledObject.h"

#include "Pooling/IPoolable.h"
#include "Pooling/PrefabPool.h"
#include "Scene/SceneObject.h"
#include "Tasks/Guarded.h"

// The list of poolables is built only here, so a component added later isn't told anything.
void PooledObject::Initialize(PrefabPool& pool) {
    _pool = pool;
    for (const auto& component : Object().Components())
        if (auto* poolable = dynamic_cast<IPoolable*>(component.get())) _poolables.emplace_back(poolable);
}

void PooledObject::Tell(void (IPoolable::*call)()) const {
    for (const auto& poolable : _poolables)
        if (const auto alive = poolable.Lock()) {
            IPoolable& told = *alive;
            Guarded([&] { (told.*call)(); }, "The pooled", typeid(told));
        }
}

void PooledObject::NotifyGet() { Tell(&IPoolable::OnGetFromPool); }

void PooledObject::NotifyRelease() { Tell(&IPoolable::OnReturnToPool); }

// Goes through the pool, which calls NotifyRelease on the way back. Does nothing once the pool is
// gone.
void PooledObject::Release() {
    if (const auto pool = _pool.Lock()) pool->Release(&Object());
}
