/*
 * Holds the state for placing readings: what the quests want, what stands, and what is still
 * loading. Collections drive it through the reconcile and unregister calls, and a finished load
 * carries on from there by itself. ReadingPlaced tells listeners when a prop stands.
 */
#pragma once
#include "Assets/Asset.h"
#include "Reading/Placement/IReadingPlacementManager.h"
#include "Reading/Placement/ReadingRegistry.h"
#include "Records/OrderedMap.h"
#include "Tasks/Task.h"

class AssetLoader;
class INpcManager;
class IPrefabPool;
class ReadingDialogueBehaviour;
class ReadingLocator;
class Scope;

class ReadingPlacementManager final : public Living, public IReadingPlacementManager {
public:
    ReadingPlacementManager(Scope& scope, IPrefabPool& pool, ReadingRegistry& registry, const INpcManager& npcs,
                            AssetLoader& loader)
        : _scope(scope), _pool(pool), _registry(registry), _npcs(npcs), _loader(loader) {}
    void Dispose();

    bool IsReadingPlacedInScene(const std::string& questKey, SceneId sceneId) const override;
    void ReconcileReadingsForLocators(ReadingLocatorCollection& locatorCollection,
                                      const std::vector<QuestEntry>& quests) override;
    void UnregisterReadingsForLocators(ReadingLocatorCollection& locatorCollection) override;

private:
    // Compared as a whole after a load, so a change of either the reading or the giver makes a
    // waiting spawn outdated.
    struct DesiredReading {
        std::string ReadingKey;
        NpcKey QuestGiver = NpcKey::None;
        bool operator==(const DesiredReading&) const = default;
    };
    // The keys stay readable when the referenced objects are gone. LocatorKey is what marks a
    // locator as taken.
    struct SpawnedReading {
        std::string ReadingKey, LocatorKey;
        Ref<ReadingDialogueBehaviour> Behaviour;
        Ref<ReadingLocatorCollection> LocatorCollection;
    };

    // Has to run before RemoveInvalidSpawnedReadings, which judges the spawned readings by the new
    // list.
    void UpdateDesiredReadings(const std::vector<QuestEntry>& quests);
    void RemoveInvalidSpawnedReadings();
    bool IsStillValid(const std::string& questKey, const SpawnedReading& spawned) const;
    void UnregisterReading(const std::string& questKey);

    void TrySpawnReadingForLocators(const std::string& questKey, const DesiredReading& desired,
                                    ReadingLocatorCollection& collection);
    Task<> SpawnReadingAsync(std::string questKey, DesiredReading desired, ReadingEntry entry,
                             Ref<ReadingLocatorCollection> collection);
    void EndSpawn(const std::string& questKey);
    // Empty after a failure, which is logged.
    Task<Asset<Template>> LoadPrefabAsync(ReadingEntry entry);
    // Gives the giver's position, or nothing if the giver has no placement or is in another scene
    // than the collection.
    std::optional<Vector3> FindGiverIn(const ReadingLocatorCollection& collection, NpcKey giver) const;
    // Null if the prefab lacks its component, the giver isn't in the scene, or no locator is free.
    ReadingLocator* TrySelectLocator(const std::string& questKey, const DesiredReading& desired,
                                     ReadingLocatorCollection& collection, const Template& prefab) const;
    // The pointers refer to the collection's own locators, so they shouldn't be kept across a
    // wait.
    std::vector<ReadingLocator*> FreeLocators(ReadingLocatorCollection& collection) const;
    void PlaceReading(const std::string& questKey, const std::string& readingKey, const ReadingLocator& locator,
                      ReadingLocatorCollection& collection, const Asset<Template>& prefab);

    // None of these is owned, so each must outlive the manager.
    Scope& _scope;
    IPrefabPool& _pool;
    ReadingRegistry& _registry;
    const INpcManager& _npcs;
    AssetLoader& _loader;

    // By the quest's key.
    OrderedMap<std::string, DesiredReading> _desiredReadings;
    // An entry here stops any further spawn for its quest until UnregisterReading removes it.
    std::map<std::string, SpawnedReading> _spawnedReadings;
    // An entry outlasts the reading itself and goes when the quest leaves the list.
    std::map<std::string, SceneId> _placementScenes;  // a reading stays in the place where it first stood
    // The spawns that wait for their template, each with the collection that has asked again meanwhile, if any.
    std::map<std::string, Ref<ReadingLocatorCollection>> _pendingSpawns;

    // Loads stay here until Dispose, apart from failed ones, which are removed so they can be
    // tried again.
    std::map<std::string, Task<std::shared_ptr<Template>>> _prefabLoads;  // by the reading's key
};
