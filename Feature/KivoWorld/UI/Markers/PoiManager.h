/*
 * Declares the pooled implementation of IPoiManager, which shares one map of ids between spawning,
 * despawning and position lookup.
 */
#pragma once
#include "Messaging/MessageChannel.h"
#include "Reactions/ReactionRegistry.h"
#include "Scenes/SceneSignals.h"
#include "UI/Markers/IPoiManager.h"

class IDialogueLineLookup;
class IPrefabPool;
class SceneObject;
class Scope;

class PoiManager final : public IPoiManager, public Living {
public:
    PoiManager(const ReactionRegistry& reactions, Scope& scope, IPrefabPool& pool, IDialogueLineLookup& lines,
               ISubscriber<SceneUnloadingSignal>& sceneUnloading);

    ZonePoiUiController* TrySpawnZonePoiMarker(const std::string& id, Vector3 position, const std::string& nameLineId) override;
    InteractablePoiUiController* TrySpawnInteractablePoiMarker(const std::string& id, Vector3 position) override;
    void DespawnPoiMarker(const std::string& id) override;
    std::optional<Vector3> TryGetPoiMarkerPosition(const std::string& id) const override;

private:
    /* Defined in the source file, so it can be instantiated only there. */
    template <class Controller>
    Controller* TrySpawn(const std::string& id, ReactionKey key, Vector3 position);

    /* These four are held by reference and must outlive the manager. */
    const ReactionRegistry& _reactions;
    Scope& _scope;
    IPrefabPool& _pool;
    IDialogueLineLookup& _lines;
    /* A Ref can be empty when its object has gone, so it is tested before its position is read. */
    std::map<std::string, Ref<SceneObject>> _poiMarkers;
};
