/*
 * Lends out instances of templates and takes them back. Get makes room under the limit, takes a
 * stored instance or makes one, records the loan, places the instance, and only then activates and
 * notifies it. Release removes the loan, notifies the instance and stores it inactive. The loan
 * map decides whether an object is out, so a second Release finds nothing. Loans point into
 * _pools, whose map entries stay where they are as others are added.
 */
#include "Pooling/PrefabPool.h"

#include "Pooling/PooledObject.h"
#include "Scene/Scenes.h"

PrefabPool::PrefabPool(Named<"parent", Ref<SceneObject>> parent, const PrefabPoolConfig& config,
                       ISubscriber<SceneUnloadingSignal>& sceneUnloading)
    : _root(parent.Value->GetScenes().Create("[PrefabPool]", parent.Value.Lock().get())) {
    sceneUnloading.Subscribe(*this, [this](const SceneUnloadingSignal&) { ReleaseAll(); });
    for (const auto& entry : config.Entries) {
        if (!entry.Prefab) continue;
        // An entry without a limit leaves MaxActive alone, so it doesn't clear one that an earlier
        // entry set for the same template.
        if (entry.MaxActive > 0) _pools[entry.Prefab.Share()].MaxActive = entry.MaxActive;
        PreWarm(entry.Prefab, entry.PreWarmCount);
    }
}

void PrefabPool::Dispose() {
    if (const auto root = _root.Lock()) root->Destroy();
    _activeInstances.clear();
}

SceneObject& PrefabPool::Get(const Asset<Template>& prefab, Vector3 position, Quaternion rotation,
                             const FirstCreate& onFirstCreate) {
    if (!prefab) throw std::invalid_argument("The pool was asked for an instance of no template");
    Pool& pool = _pools[prefab.Share()];
    MakeRoom(pool);

    SceneObject& instance = Take(pool, *prefab);
    _activeInstances.emplace(instance.Id(), Loan{instance, &pool});  // first, so that one that fails on its way out can come back
    if (pool.MaxActive > 0) pool.CappedActive.emplace_back(instance);
    instance.GetTransform().SetPosition(position);
    instance.GetTransform().SetRotation(rotation);
    auto& pooled = *instance.Find<PooledObject>();
    if (onFirstCreate && !pooled.IsFirstCreateComplete) {
        onFirstCreate(instance);
        // Set after the callback, so that one that throws is tried again the next time this
        // instance goes out.
        pooled.IsFirstCreateComplete = true;
    }
    instance.SetActive(true);
    pooled.NotifyGet();
    return instance;
}

void PrefabPool::Release(SceneObject* instance) {
    if (!instance) return;
    // The loan goes before anything is notified, so a component that calls Release again from its
    // callback does nothing.
    const auto loan = _activeInstances.extract(instance->Id());
    if (!loan || !loan.mapped().Instance) return;
    Pool& pool = *loan.mapped().From;
    std::erase(pool.CappedActive, loan.mapped().Instance);
    if (auto* pooled = instance->Find<PooledObject>()) pooled->NotifyRelease();
    Store(pool, *instance);
}

void PrefabPool::ReleaseAll() {
    // Loans of destroyed objects are dropped here, because Release needs the object to find its
    // loan.
    std::erase_if(_activeInstances, [](const auto& loan) { return !loan.second.Instance; });
    // Walks a copy, since each Release takes its entry out of the map.
    for (const auto& [id, loan] : std::map(_activeInstances)) Release(loan.Instance.Lock().get());
}

void PrefabPool::PreWarm(const Asset<Template>& prefab, int count) {
    if (!prefab) return;
    Pool& pool = _pools[prefab.Share()];
    std::vector<SceneObject*> instances;
    // All are taken before any is stored. Storing each at once would make the next Take return the
    // same one again.
    for (int i = 0; i < count; ++i) instances.push_back(&Take(pool, *prefab));
    for (SceneObject* instance : instances) Store(pool, *instance);
}

void PrefabPool::MakeRoom(Pool& pool) {
    // With a limit of 3 and 3 out, the oldest is released and 2 remain before the new one joins.
    // It is popped here first, so the queue shrinks even if that object has been destroyed.
    while (pool.MaxActive > 0 && pool.CappedActive.size() >= pool.MaxActive) {
        const auto oldest = pool.CappedActive.front().Lock();
        pool.CappedActive.pop_front();
        Release(oldest.get());
    }
}

SceneObject& PrefabPool::Take(Pool& pool, const Template& prefab) {
    // Entries whose object was destroyed while stored are dropped on the way.
    while (!pool.Stored.empty()) {
        const auto stored = pool.Stored.back().Lock();
        pool.Stored.pop_back();
        if (stored) return *stored;
    }
    // Held back from activation, so that Get can place it and run the first-create callback before
    // SetActive.
    auto& instance = _root->GetScenes().Instantiate(prefab, _root.Lock().get(), Activation::HeldBack);
    instance.Add<PooledObject>().Initialize(*this);
    return instance;
}

void PrefabPool::Store(Pool& pool, SceneObject& instance) {
    instance.SetActive(false);
    if (pool.Stored.size() >= MaxStored) return instance.Destroy();
    // One that was moved below another parent while it was out returns below the root.
    if (const auto root = _root.Lock(); root && instance.Parent() != root.get()) instance.SetParent(root.get());
    pool.Stored.emplace_back(instance);
}
