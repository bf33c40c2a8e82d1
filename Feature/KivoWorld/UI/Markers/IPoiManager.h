#pragma once
#include "Maths/Vector.h"

#include <optional>
#include <string>

class InteractablePoiUiController;
class ZonePoiUiController;

// The markers over points of interest: at most one for each id. Spawning gives null when the id is taken.
class IPoiManager {
public:
    virtual ~IPoiManager() = default;
    // Names a place.
    virtual ZonePoiUiController* TrySpawnZonePoiMarker(const std::string& id, Vector3 position,
                                                       const std::string& nameLineId) = 0;
    // Invites a tap, which comes as a PoiTappedSignal with the id.
    virtual InteractablePoiUiController* TrySpawnInteractablePoiMarker(const std::string& id, Vector3 position) = 0;
    virtual void DespawnPoiMarker(const std::string& id) = 0;
    virtual std::optional<Vector3> TryGetPoiMarkerPosition(const std::string& id) const = 0;
};
