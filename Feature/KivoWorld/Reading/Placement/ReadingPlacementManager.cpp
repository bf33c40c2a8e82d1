/*
 * Keeps the readings in the world in step with the quest list. A reconcile rewrites what is
 * desired, removes what no longer matches, and then tries to spawn what is missing in the
 * collection that asked. A spawn waits for its prefab, checks that it is still wanted, chooses a
 * free locator and places a pooled instance there. Maps keyed by the quest link these steps, so
 * that a quest has at most one reading and one spawn under way.
 */
#include "Reading/Placement/ReadingPlacementManager.h"

#include "Assets/AssetLoader.h"
#include "Foundation/KivoWorldLog.h"
#include "Npc/INpcManager.h"
#include "Pooling/IPrefabPool.h"
#include "Reading/Placement/ReadingLocatorChoice.h"
#include "Reading/Placement/ReadingLocatorCollection.h"
#include "Reading/ReadingDialogueBehaviour.h"
#include "Scene/Scenes.h"
#include "Tasks/Finally.h"

#include <fmt/format.h>

namespace {

// A template has no components to ask, so this looks at an instance that never becomes active.
std::optional<ReadingPlacementSurface> FindSupportedSurfaces(const Template& prefab, SceneObject& parent) {
    auto& sample = parent.GetScenes().Instantiate(prefab, &parent, Activation::HeldBack);
    // Destroys the sample on every way out, also when the search throws.
    const Finally discard([&] { sample.Destroy(); });
    const auto* behaviour = sample.Find<ReadingDialogueBehaviour>();
    return behaviour ? std::optional(behaviour->SupportedSurfaces()) : std::nullopt;
}

}  // namespace

void ReadingPlacementManager::Dispose() {
    // Without its entry here, a spawn that ends later finds nothing to retry in EndSpawn.
    _pendingSpawns.clear();
    _prefabLoads.clear();
}

bool ReadingPlacementManager::IsReadingPlacedInScene(const std::string& questKey, SceneId sceneId) const {
    const auto found = _spawnedReadings.find(questKey);
    if (found == _spawnedReadings.end()) return false;
    const SpawnedReading& spawned = found->second;
    // The entry can outlast the prop or the collection, so both references are checked before the
    // scenes are compared.
    return spawned.Behaviour && spawned.LocatorCollection && spawned.LocatorCollection->GetSceneId() == sceneId;
}

void ReadingPlacementManager::ReconcileReadingsForLocators(ReadingLocatorCollection& locatorCollection,
                                                           const std::vector<QuestEntry>& quests) {
    UpdateDesiredReadings(quests);
    RemoveInvalidSpawnedReadings();
    // Walks a copy, so that the map may change while spawns run. Removal came first, which frees
    // locators for these spawns.
    for (const auto& [questKey, desired] : auto(_desiredReadings))
        TrySpawnReadingForLocators(questKey, desired, locatorCollection);
}

void ReadingPlacementManager::UnregisterReadingsForLocators(ReadingLocatorCollection& locatorCollection) {
    // Walks a copy because UnregisterReading takes entries out of the map, which would invalidate
    // both the loop and the key passed to it.
    for (const auto& [questKey, spawned] : auto(_spawnedReadings))
        if (locatorCollection.Locators().contains(spawned.LocatorKey)) UnregisterReading(questKey);
    // Only the retry is dropped. The entry stays, since it marks a spawn that is still under way
    // and keeps a second one from starting.
    for (auto& [questKey, retry] : _pendingSpawns)
        if (retry == Ref(locatorCollection)) retry = nullptr;
}

void ReadingPlacementManager::UpdateDesiredReadings(const std::vector<QuestEntry>& quests) {
    // Starts afresh from each list, so a quest that is missing from it is no longer desired. Of
    // two quests with the same key, the first is kept.
    _desiredReadings.clear();
    for (const auto& quest : quests) {
        if (quest.QuestType != QuestType::Read) continue;
        if (quest.ReadingKey.empty())
            KivoWorldLog.Error("Read quest (" + quest.QuestKey + ") has no reading type metadata");
        else if (_desiredReadings.contains(quest.QuestKey))
            KivoWorldLog.Error("Duplicate Read quest identity (" + quest.QuestKey + ")");
        else
            _desiredReadings[quest.QuestKey] = {quest.ReadingKey, quest.QuestGiver};
    }
    // A quest that has left the list loses its tie to a scene, and may be placed elsewhere if it
    // comes back.
    std::erase_if(_placementScenes, [&](const auto& placement) { return !_desiredReadings.contains(placement.first); });
}

void ReadingPlacementManager::RemoveInvalidSpawnedReadings() {
    // Copied for the same reason as in UnregisterReadingsForLocators: entries are removed during
    // the walk.
    for (const auto& [questKey, spawned] : auto(_spawnedReadings))
        if (!IsStillValid(questKey, spawned)) UnregisterReading(questKey);
}

bool ReadingPlacementManager::IsStillValid(const std::string& questKey, const SpawnedReading& spawned) const {
    const auto* desired = _desiredReadings.Find(questKey);
    if (!desired || desired->ReadingKey != spawned.ReadingKey || !spawned.LocatorCollection) return false;
    const auto giver = _npcs.TryGetNpcPlacement(desired->QuestGiver);
    // A giver without a known placement is no reason to remove the reading. If the reading stands
    // in scene A, it stays while the giver is nowhere, and goes once the giver is found in scene
    // B.
    return !giver || giver->SceneId == spawned.LocatorCollection->GetSceneId();
}

// Leaves the quest's entry in _placementScenes, so while the quest is still listed its reading can
// return only to the same scene.
void ReadingPlacementManager::UnregisterReading(const std::string& questKey) {
    const auto removed = _spawnedReadings.extract(questKey);
    if (removed && removed.mapped().Behaviour) _pool.Release(&removed.mapped().Behaviour->Object());
}

void ReadingPlacementManager::TrySpawnReadingForLocators(const std::string& questKey, const DesiredReading& desired,
                                                         ReadingLocatorCollection& collection) {
    if (_spawnedReadings.contains(questKey)) return;
    const auto firstScene = _placementScenes.find(questKey);
    // The first placement binds the quest to a scene: once placed in A, a collection of B is
    // turned away here even if the giver has moved to B.
    if (firstScene != _placementScenes.end() && firstScene->second != collection.GetSceneId()) return;
    // Not an error: the giver may not have appeared yet, and the collection asks again when a
    // character spawns.
    if (!FindGiverIn(collection, desired.QuestGiver)) return;

    const auto* entry = _registry.TryGetReadingEntry(desired.ReadingKey);
    if (!entry) return KivoWorldLog.Error("No ReadingRegistry entry exists for reading type (" + desired.ReadingKey + ")");
    // One spawn per quest runs at a time. A request that comes meanwhile is only noted, the latest
    // replacing any before it, and EndSpawn takes it up.
    if (_pendingSpawns.contains(questKey))
        _pendingSpawns[questKey] = collection;
    else
        SpawnReadingAsync(questKey, desired, *entry, collection).Forget();
}

// Takes its arguments by value, since the caller's references may be gone when it resumes after
// the load.
Task<> ReadingPlacementManager::SpawnReadingAsync(std::string questKey, DesiredReading desired, ReadingEntry entry,
                                                  Ref<ReadingLocatorCollection> collection) {
    // Marks the spawn as under way before the first wait. Null means that nobody has asked again.
    _pendingSpawns[questKey] = nullptr;
    // Runs on each way out, so a failed or cancelled spawn doesn't block the quest for good.
    const Finally done([&] { EndSpawn(questKey); });
    const auto prefab = co_await LoadPrefabAsync(entry);
    const auto* stillDesired = _desiredReadings.Find(questKey);
    // During the wait the collection may be destroyed, the quest may leave the list, or its
    // reading or giver may change. A spawn with outdated data gives up here and leaves the new
    // data to the retry.
    if (!prefab || !collection || !stillDesired || *stillDesired != desired) co_return;
    if (const auto* locator = TrySelectLocator(questKey, desired, *collection, *prefab))
        PlaceReading(questKey, desired.ReadingKey, *locator, *collection, prefab);
}

void ReadingPlacementManager::EndSpawn(const std::string& questKey) {
    // The entry has to go before the retry, or TrySpawnReadingForLocators would take this spawn
    // for one still running and merely note the request again.
    const auto pending = _pendingSpawns.extract(questKey);
    const auto* desired = _desiredReadings.Find(questKey);
    if (!pending || !desired) return;
    // Lock gives null if nobody asked again or the collection is gone. After a successful spawn
    // the retry ends at once, because the quest already has its reading.
    if (const auto retry = pending.mapped().Lock()) TrySpawnReadingForLocators(questKey, *desired, *retry);
}

Task<Asset<Template>> ReadingPlacementManager::LoadPrefabAsync(ReadingEntry entry) {
    if (!entry.Prefab.IsKeyValid()) {
        KivoWorldLog.Error("No prefab reference is assigned for reading type (" + entry.ReadingKey + ")");
        co_return Asset<Template>();
    }
    const bool isFirst = !_prefabLoads.contains(entry.ReadingKey);
    // Quests with the same reading type share one load: the first starts it and the others await
    // it. A finished load stays in the map and serves later spawns.
    if (isFirst) _prefabLoads.emplace(entry.ReadingKey, _loader.Load(entry.Prefab, Ended()));
    // A copy of the task, so that it survives if its map entry is erased during the wait.
    const auto load = _prefabLoads.at(entry.ReadingKey);
    try {
        co_return co_await load;
    } catch (const Cancelled&) { throw; } catch (const std::exception& error) {
        // Forgetting a failed load lets a later spawn try again. Only the caller that started it
        // erases it, so that another waiter can't remove a newer load.
        if (isFirst) _prefabLoads.erase(entry.ReadingKey);
        KivoWorldLog.Error(fmt::format("Failed to load prefab for reading type ({}): {}", entry.ReadingKey, error.what()));
    }
    co_return Asset<Template>();
}

std::optional<Vector3> ReadingPlacementManager::FindGiverIn(const ReadingLocatorCollection& collection, NpcKey giver) const {
    const auto placement = _npcs.TryGetNpcPlacement(giver);
    if (!placement || placement->SceneId != collection.GetSceneId()) return {};
    return placement->Position;
}

ReadingLocator* ReadingPlacementManager::TrySelectLocator(const std::string& questKey, const DesiredReading& desired,
                                                          ReadingLocatorCollection& collection, const Template& prefab) const {
    const auto surfaces = FindSupportedSurfaces(prefab, collection.Object());
    if (!surfaces) {
        KivoWorldLog.Error("Failed to spawn reading (" + desired.ReadingKey +
                           ") because its prefab has no ReadingDialogueBehaviour component");
        return nullptr;
    }
    // Looked up again because the giver may have moved or left while the prefab was loading.
    const auto giver = FindGiverIn(collection, desired.QuestGiver);
    if (!giver) return nullptr;
    const ReadingLocatorChoice choice{.QuestKey = questKey,
                                      .ReadingKey = desired.ReadingKey,
                                      .SceneId = collection.GetSceneId(),
                                      .SupportedSurfaces = *surfaces,
                                      .GiverPosition = *giver,
                                      .MaximumDistance = _registry.MaximumSpawnDistance()};
    return choice.From(FreeLocators(collection));
}

std::vector<ReadingLocator*> ReadingPlacementManager::FreeLocators(ReadingLocatorCollection& collection) const {
    std::vector<ReadingLocator*> free;
    for (const auto& [key, locator] : collection.Locators()) {
        // Checks the readings of all collections, which works because a locator's key is unique in
        // the world.
        const auto standsThere = [&](const auto& spawned) { return spawned.second.LocatorKey == key; };
        if (locator && std::ranges::none_of(_spawnedReadings, standsThere)) free.push_back(&*locator);
    }
    return free;
}

void ReadingPlacementManager::PlaceReading(const std::string& questKey, const std::string& readingKey,
                                           const ReadingLocator& locator, ReadingLocatorCollection& collection,
                                           const Asset<Template>& prefab) {
    auto& instance =
        _pool.Get(prefab, locator.Position(), locator.Rotation(), [this](SceneObject& made) { made.Inject(_scope); });
    instance.SetParent(&locator.Object());
    // TrySelectLocator has already found this component in a sample of the same prefab, so the
    // result isn't checked.
    auto& behaviour = *instance.Find<ReadingDialogueBehaviour>();
    behaviour.Initialize(readingKey);

    // Both maps are written before the event, so a listener that asks IsReadingPlacedInScene gets
    // true.
    _spawnedReadings[questKey] = {readingKey, locator.Key(), behaviour, collection};
    _placementScenes[questKey] = collection.GetSceneId();
    ReadingPlaced.Raise(questKey);
}
