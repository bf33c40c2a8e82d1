#pragma once
#include "Injection/Named.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPrefabPool.h"
#include "Scenes/SceneSignals.h"

#include <deque>
#include <map>

struct PoolEntry {
    Asset<Template> Prefab;
    int PreWarmCount = 0;  // made when the world starts
    int MaxActive = 0;     // with so many handed out, the oldest is taken back first; 0 is no limit
};

struct PrefabPoolConfig {
    std::vector<PoolEntry> Entries;
};

// Keeps the inactive instances of each template below one object, and hands out the one that came back last.
class PrefabPool final : public IPrefabPool, public Living {
public:
    PrefabPool(Named<"parent", Ref<SceneObject>> parent, const PrefabPoolConfig& config,
               ISubscriber<SceneUnloadingSignal>& sceneUnloading);
    void Dispose();

    SceneObject& Get(const Asset<Template>& prefab, Vector3 position, Quaternion rotation,
                     const FirstCreate& onFirstCreate = {}) override;
    void Release(SceneObject* instance) override;
    void ReleaseAll() override;
    void PreWarm(const Asset<Template>& prefab, int count) override;

private:
    static constexpr std::size_t MaxStored = 10000;

    struct Pool {
        std::vector<Ref<SceneObject>> Stored;
        std::size_t MaxActive = 0;
        std::deque<Ref<SceneObject>> CappedActive;  // oldest first; only kept under a limit
    };
    struct Loan {
        Ref<SceneObject> Instance;
        Pool* From;
    };

    void MakeRoom(Pool& pool);
    SceneObject& Take(Pool& pool, const Template& prefab);
    void Store(Pool& pool, SceneObject& instance);

    std::map<std::shared_ptr<Template>, Pool> _pools;
    std::map<int, Loan> _activeInstances;  // by the object's id
    Ref<SceneObject> _root;
};
