/*
 * Takes markers from the prefab pool and remembers them by id until they are despawned or the
 * scene unloads. Both public spawn methods go through TrySpawn, which picks the prefab by reaction
 * key, and then hand the id and, for a zone, its localized name to the controller.
 */
#include "UI/Markers/PoiManager.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Pooling/IPrefabPool.h"
#include "Scene/SceneObject.h"
#include "UI/Markers/InteractablePoiUiController.h"
#include "UI/Markers/ZonePoiUiController.h"

PoiManager::PoiManager(const ReactionRegistry& reactions, Scope& scope, IPrefabPool& pool, IDialogueLineLookup& lines,
                       ISubscriber<SceneUnloadingSignal>& sceneUnloading)
    : _reactions(reactions), _scope(scope), _pool(pool), _lines(lines) {
    // The pool takes all markers back. An id that stayed would block its marker for good, or release somebody else's.
    sceneUnloading.Subscribe(*this, [this](const SceneUnloadingSignal&) { _poiMarkers.clear(); });
}

template <class Controller>
Controller* PoiManager::TrySpawn(const std::string& id, ReactionKey key, Vector3 position) {
    const ReactionEntry* entry = _reactions.TryGetReactionEntry(key);
    // A key without an entry gives null just as a taken id does. Nothing has left the pool by
    // then, so there is nothing to give back.
    if (!entry || _poiMarkers.contains(id)) return nullptr;
    SceneObject& marker = _pool.GetInjected(entry->Prefab, position, _scope);
    _poiMarkers.emplace(id, marker);
    return marker.Find<Controller>();
}

ZonePoiUiController* PoiManager::TrySpawnZonePoiMarker(const std::string& id, Vector3 position, const std::string& nameLineId) {
    auto* marker = TrySpawn<ZonePoiUiController>(id, ReactionKey::ZonePoiIndicator, position);
    if (marker) marker->Bind(_lines.GetLocalizedLine(nameLineId).Text, id);
    return marker;
}

InteractablePoiUiController* PoiManager::TrySpawnInteractablePoiMarker(const std::string& id, Vector3 position) {
    auto* marker = TrySpawn<InteractablePoiUiController>(id, ReactionKey::InteractableIndicator, position);
    if (marker) marker->SetInteractableId(id);
    return marker;
}

void PoiManager::DespawnPoiMarker(const std::string& id) {
    // The id is free again before the marker is released. An unknown id does nothing.
    if (const auto removed = _poiMarkers.extract(id)) _pool.Release(removed.mapped().Lock().get());
}

std::optional<Vector3> PoiManager::TryGetPoiMarkerPosition(const std::string& id) const {
    const auto found = _poiMarkers.find(id);
    // An entry whose object has gone counts as no marker.
    if (found == _poiMarkers.end() || !found->second) return {};
    return found->second->GetTransform().Position();
}
