/*
 * Records which character stands at which spot and keeps the bodies loaded for them. The
 * character's key ties the maps together: `_pending` gives the locator it is loading for,
 * `_spawned` its controller with the spot and scene, and `_bodies` the load itself. Suppressing a
 * home spawn or a quest indicator is kept in separate sets, so it can be asked for whether or not
 * the character is present.
 */
#pragma once
#include "Assets/Asset.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcRegistry.h"
#include "Npc/NpcSignals.h"

#include <map>
#include <set>

class AssetLoader;
class Clocks;
class INpcUnlocks;
class IOnboardingLocatorDirectory;
class IOnboardingNpcFilter;
class IPrefabPool;
class IShopkeeperDirectory;

// A character is absent, pending (its body is loading for some spot) or spawned. A spot holds one character at most.
// While a place unloads, its bodies are back in the pool a little before they are forgotten here.
class NpcManager final : public Living, public INpcManager {
public:
    NpcManager(Scope& scope, const NpcRegistry& registry, IPrefabPool& pool, const INpcUnlocks& unlocks,
               const IShopkeeperDirectory& shopkeepers, const IOnboardingLocatorDirectory& onboardingLocators,
               const IOnboardingNpcFilter& onboardingFilter, IPublisher<NpcSpawnSignal>& spawnPublisher, AssetLoader& loader,
               const Clocks& clocks);
    // Drops the kept load tasks and their shares in the templates; the spawned and pending records
    // are left as they are.
    void Dispose() { _bodies.clear(); }

    void PreloadForScene(SceneId sceneId) override;
    void ReconcileNpcsForLocators(NpcLocatorCollection& locatorCollection) override;
    Task<> WaitForPendingSpawnsAsync(SceneId sceneId, float maxWaitSeconds, CancelToken token) override;
    void UnregisterNpcsForLocators(NpcLocatorCollection& locatorCollection) override;

    // May be null. The navigation manager compares the result with a body it holds, to learn
    // whether that body is still the current one for its key.
    NpcController* TryGetNpcControllerForKey(NpcKey npcKey) const override;
    std::optional<NpcPlacement> TryGetNpcPlacement(NpcKey npcKey) const override;
    Task<bool> SpawnNpcAtLocatorAsync(NpcKey npcKey, Ref<NpcLocator> locator) override;
    bool IsLocatorOccupied(const std::string& locatorKey) const override;

    // A set, not a count: two suppressions of the same key are undone by one release, and
    // releasing an absent key does nothing.
    void SuppressHomeSpawn(NpcKey npcKey) override { _homeSpawnSuppressed.insert(npcKey); }
    void ReleaseHomeSpawn(NpcKey npcKey) override { _homeSpawnSuppressed.erase(npcKey); }

    void SuppressQuestIndicator(NpcKey npcKey) override { _questIndicatorSuppressed.insert(npcKey); }
    void ReleaseQuestIndicator(NpcKey npcKey) override;
    bool IsQuestIndicatorSuppressed(NpcKey npcKey) const override { return _questIndicatorSuppressed.contains(npcKey); }
    Event<NpcKey>& QuestIndicatorReleased() override { return _questIndicatorReleased; }

private:
    // The locator key and scene are stored beside the controller, so an entry can be matched by
    // spot or scene without reaching through the reference.
    struct Spawned {
        Ref<NpcController> Controller;
        std::string LocatorKey;
        ::SceneId SceneId;
    };

    bool IsAllowedToSpawn(NpcKey npcKey) const;
    bool MayBeShown(NpcKey npcKey) const;
    std::optional<NpcLocatorKey> GetSpawnLocatorKey(const NpcEntry& entry) const;
    std::string ChooseLocatorKey(const NpcEntry& entry) const;
    std::optional<NpcKey> OccupantOf(const std::string& locatorKey) const;
    bool HasPendingSpawns(SceneId sceneId) const;

    // The entry comes by value, since the load may outlast the caller's own copy.
    Task<Asset<Template>> LoadPrefabAsync(NpcEntry entry);
    bool PlaceNpc(NpcKey npcKey, NpcLocator& locator, const Asset<Template>& body);
    void UnregisterNpc(NpcKey npcKey);

    // These are held by reference, so they must outlive this manager.
    Scope& _scope;
    const NpcRegistry& _registry;
    IPrefabPool& _pool;
    const INpcUnlocks& _unlocks;
    const IShopkeeperDirectory& _shopkeepers;
    const IOnboardingLocatorDirectory& _onboardingLocators;
    const IOnboardingNpcFilter& _onboardingFilter;
    IPublisher<NpcSpawnSignal>& _spawnPublisher;
    AssetLoader& _loader;
    const Clocks& _clocks;

    std::map<NpcKey, Spawned> _spawned;
    std::map<NpcKey, Ref<NpcLocator>> _pending;                 // an empty reference counts as no entry
    // Holding the task, not the template, lets one entry stand for a load still under way as well
    // as a finished one.
    std::map<NpcKey, Task<std::shared_ptr<Template>>> _bodies;  // kept, so that a character comes back without a new load
    std::set<NpcKey> _homeSpawnSuppressed, _questIndicatorSuppressed;
    Event<NpcKey> _questIndicatorReleased;
};
