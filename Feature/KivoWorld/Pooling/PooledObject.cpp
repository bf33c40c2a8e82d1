#include "Pooling/PooledObject.h"

#include "Pooling/IPoolable.h"
#include "Pooling/PrefabPool.h"
#include "Scene/SceneObject.h"

void PooledObject::Initialize(PrefabPool& pool) {
    _pool = pool;
    for (const auto& component : Object().Components())
        if (auto* poolable = dynamic_cast<IPoolable*>(component.get())) _poolables.emplace_back(poolable);
}

void PooledObject::NotifyGet() {
    for (const auto& poolable : _poolables)
        if (poolable) poolable->OnGetFromPool();
}

void PooledObject::NotifyRelease() {
    for (const auto& poolable : _poolables)
        if (poolable) poolable->OnReturnToPool();
}

void PooledObject::Release() {
    if (const auto pool = _pool.Lock()) pool->Release(&Object());
}
