/*
 * Declares the manager that links three kinds of state: prefab loads shared between callers, boxes
 * by locator, and loose gems by scene. The public calls return at once, and the private tasks do
 * the spawning when a prefab is ready. Box and gem state outlives a single visit, so a place can
 * be filled again.
 */
#pragma once
#include "Assets/Asset.h"
#include "Gems/GemBoxRegistry.h"
#include "Gems/IGemBoxPlacementManager.h"
#include "Tasks/Task.h"

class AssetLoader;
class GemBoxLocator;
class IPrefabPool;
class SceneObject;
class Scope;

class GemBoxPlacementManager final : public Living, public IGemBoxPlacementManager {
public:
    GemBoxPlacementManager(Scope& scope, IPrefabPool& pool, GemBoxRegistry& registry, AssetLoader& loader)
        : _scope(scope), _pool(pool), _registry(registry), _loader(loader) {}
    // Drops the shared loads only. Standing boxes and remembered gems are left as they are.
    void Dispose() { _prefabLoads.clear(); }

    void ReconcileGemBoxesForLocators(GemBoxLocatorCollection& collection, const std::vector<GemBoxEntry>& gemBoxes) override;
    void UnregisterGemBoxesForLocators(GemBoxLocatorCollection& collection) override;
    void RegisterPersistentGemPlacement(std::optional<SceneId> sceneId, const Vector3& position,
                                        const std::string& gemBoxId) override;

private:
    struct PersistentGem {
        Vector3 Position;
        std::string GemBoxId;
    };

    // Empty without a row in the registry, and after a failure, which is logged.
    Task<Asset<Template>> LoadPrefabAsync(GemBoxType type);
    Task<> SpawnGemBoxesAsync(Ref<GemBoxLocatorCollection> collection, std::vector<GemBoxEntry> gemBoxes);
    Ref<GemBoxLocator> ChooseLocator(GemBoxLocatorCollection& collection, const std::string& gemBoxId) const;
    void SpawnGemBox(const Asset<Template>& prefab, const GemBoxLocator& locator, const GemBoxEntry& entry);
    void ReleaseGemBoxAt(const std::string& locatorKey);
    Task<> SpawnPersistentGemsAsync(SceneId sceneId, Ref<GemBoxLocatorCollection> collection);

    Scope& _scope;
    IPrefabPool& _pool;
    GemBoxRegistry& _registry;
    AssetLoader& _loader;

    // A load that succeeded stays here, so later spawns of that type await the finished task
    // instead of loading again.
    std::map<GemBoxType, Task<std::shared_ptr<Template>>> _prefabLoads;
    std::map<std::string, Ref<SceneObject>> _spawnedGemBoxes;  // by the locator's key
    std::map<std::string, std::string> _placedGemBoxes;        // the locator where each box stood last; never forgotten
    // A scene's entry is taken out when its gems are spawned, and filled again as uncollected gems
    // go back to the pool.
    std::map<SceneId, std::vector<PersistentGem>> _persistentGems;
};
