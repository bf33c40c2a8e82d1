/*
 * Spawns gem boxes at the locators of a place and puts back the loose gems that were left there. A
 * reconcile starts two tasks that wait for their prefabs. After the wait each one checks that the
 * collection still exists and then spawns without another pause, so overlapping reconciles see
 * each other's finished work. _placedGemBoxes decides where a box goes, and _spawnedGemBoxes tells
 * whether it stands there now. Boxes leave through ReleaseGemBoxAt, either spent or because their
 * locators are unregistered.
 */
#include "Gems/GemBoxPlacementManager.h"

#include "Assets/AssetLoader.h"
#include "Foundation/KivoWorldLog.h"
#include "Gems/GemBoxLocatorCollection.h"
#include "Gems/Objects/GemPersistenceBehavior.h"
#include "Gems/Objects/RewardBoxBehaviour.h"
#include "Maths/IListExtensions.h"
#include "Pooling/IPrefabPool.h"
#include "Records/EnumNames.h"

#include <fmt/format.h>

void GemBoxPlacementManager::ReconcileGemBoxesForLocators(GemBoxLocatorCollection& collection,
                                                          const std::vector<GemBoxEntry>& gemBoxes) {
    // The tasks run on after this call returns, so they hold a Ref to the collection and their own
    // copy of the list.
    SpawnGemBoxesAsync(collection, gemBoxes).Forget();
    SpawnPersistentGemsAsync(collection.GetSceneId(), collection).Forget();
}

// Only the standing boxes are released. Their spots stay in _placedGemBoxes, so an unopened box
// comes back to the same locator.
void GemBoxPlacementManager::UnregisterGemBoxesForLocators(GemBoxLocatorCollection& collection) {
    if (_spawnedGemBoxes.empty()) return;
    for (const auto& [key, locator] : collection.Locators()) ReleaseGemBoxAt(key);
}

void GemBoxPlacementManager::RegisterPersistentGemPlacement(std::optional<SceneId> sceneId, const Vector3& position,
                                                            const std::string& gemBoxId) {
    if (sceneId) _persistentGems[*sceneId].push_back({position, gemBoxId});
}

Task<Asset<Template>> GemBoxPlacementManager::LoadPrefabAsync(GemBoxType type) {
    const auto* entry = _registry.TryGetGemBoxEntry(type);
    if (!entry) co_return Asset<Template>();
    if (!entry->Prefab.IsKeyValid()) {
        KivoWorldLog.Error(fmt::format("No prefab reference is assigned for gembox type ({})", EnumName(type)));
        co_return Asset<Template>();
    }

    // Callers for one type share a single load. Only the caller that started it removes it after a
    // failure, which lets a later reconcile try again.
    const bool isFirst = !_prefabLoads.contains(type);
    if (isFirst) _prefabLoads.emplace(type, _loader.Load(entry->Prefab, Ended()));
    // A copy of the task, because the map entry can be erased or cleared during the wait.
    const auto load = _prefabLoads.at(type);
    try {
        co_return co_await load;
    } catch (const Cancelled&) { throw; } catch (const std::exception& error) {
        if (isFirst) _prefabLoads.erase(type);
        KivoWorldLog.Error(fmt::format("Failed to load {} type ({}): {}", isFirst ? "prefab for gembox" : "gembox for",
                                       EnumName(type), error.what()));
    }
    co_return Asset<Template>();
}

Task<> GemBoxPlacementManager::SpawnGemBoxesAsync(Ref<GemBoxLocatorCollection> collection, std::vector<GemBoxEntry> gemBoxes) {
    const auto prefab = co_await LoadPrefabAsync(GemBoxType::Box);
    if (!prefab || !collection) co_return;
    for (const auto& entry : gemBoxes) {
        // Having had a spot isn't enough to skip a box: it must also be standing there, or it is
        // spawned again.
        const auto placed = _placedGemBoxes.find(entry.GemBoxId);
        if (placed != _placedGemBoxes.end() && _spawnedGemBoxes.contains(placed->second)) continue;
        const auto locator = ChooseLocator(*collection, entry.GemBoxId);
        if (!locator) continue;
        _placedGemBoxes[entry.GemBoxId] = locator->Key();
        SpawnGemBox(prefab, *locator, entry);
    }
}

// The one where it stood before, or else one that no box has had.
Ref<GemBoxLocator> GemBoxPlacementManager::ChooseLocator(GemBoxLocatorCollection& collection, const std::string& gemBoxId) const {
    // With box a noted at L1, box b at L2 and a free L3, box b gets L2 again and a new box c gets
    // L3. L1 stays reserved for a, even while a isn't standing.
    std::vector<Ref<GemBoxLocator>> unused;
    for (const auto& [key, locator] : collection.Locators()) {
        const auto user = std::ranges::find_if(_placedGemBoxes, [&](const auto& placed) { return placed.second == key; });
        if (user == _placedGemBoxes.end())
            unused.push_back(locator);
        else if (user->first == gemBoxId)
            return locator;
    }
    return IListExtensions::Random(unused);
}

void GemBoxPlacementManager::SpawnGemBox(const Asset<Template>& prefab, const GemBoxLocator& locator, const GemBoxEntry& entry) {
    auto& instance =
        _pool.Get(prefab, locator.Position(), locator.Rotation(), [this](SceneObject& made) { made.Inject(_scope); });
    auto* box = instance.Find<RewardBoxBehaviour>();
    if (!box) {
        KivoWorldLog.Error("Gem box prefab has no RewardBoxBehaviour component");
        return _pool.Release(&instance);
    }
    // The key alone doesn't identify the box, as another may stand at that locator by now. So the
    // object is compared before anything is released.
    box->ReadyToRelease.Subscribe(*this, [this, key = locator.Key()](const Ref<RewardBoxBehaviour>& spent) {
        const auto standing = _spawnedGemBoxes.find(key);
        if (standing != _spawnedGemBoxes.end() && standing->second == Ref(spent->Object())) ReleaseGemBoxAt(key);
    });
    _spawnedGemBoxes[locator.Key()] = instance;
    // A pooled box keeps the id and gem count of its last use until this call replaces them.
    box->BindBoxData(entry);
}

void GemBoxPlacementManager::ReleaseGemBoxAt(const std::string& locatorKey) {
    // Taking the entry out first means that a second release for the same key finds nothing and
    // does nothing.
    if (const auto standing = _spawnedGemBoxes.extract(locatorKey)) _pool.Release(standing.mapped().Lock().get());
}

Task<> GemBoxPlacementManager::SpawnPersistentGemsAsync(SceneId sceneId, Ref<GemBoxLocatorCollection> collection) {
    if (!_persistentGems.contains(sceneId)) co_return;
    const auto prefab = co_await LoadPrefabAsync(GemBoxType::Gem);
    if (!prefab || !collection) co_return;

    // Taken out first: another reconcile may have waited for the same load, and a full pool adds gems to the map meanwhile.
    const auto gems = _persistentGems.extract(sceneId);
    if (!gems) co_return;
    for (const auto& [position, gemBoxId] : gems.mapped()) {
        auto* persistence = _pool.GetInjected(prefab, position, _scope).Find<GemPersistenceBehavior>();
        if (!persistence) continue;
        persistence->SetAssociatedGemBoxId(gemBoxId);
        persistence->SetRestingPlace(position);
        // On leaving the pool the gem noted the current scene, which can still be the previous one
        // during a change of place. This sets the scene it belongs to.
        persistence->SetSceneId(sceneId);
    }
}
