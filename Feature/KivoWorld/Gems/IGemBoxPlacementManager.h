#pragma once
#include "Foundation/SceneId.h"
#include "Maths/Vector.h"

#include <optional>
#include <string>
#include <vector>

class GemBoxLocatorCollection;
struct GemBoxEntry;

// Puts gem boxes at free spots, and remembers boxes and loose gems while the learner is elsewhere.
class IGemBoxPlacementManager {
public:
    virtual ~IGemBoxPlacementManager() = default;
    // Starts spawning the boxes that don't stand anywhere, and the gems that were left lying in that place.
    virtual void ReconcileGemBoxesForLocators(GemBoxLocatorCollection& collection, const std::vector<GemBoxEntry>& gemBoxes) = 0;
    virtual void UnregisterGemBoxesForLocators(GemBoxLocatorCollection& collection) = 0;
    // Without a scene the gem is forgotten.
    virtual void RegisterPersistentGemPlacement(std::optional<SceneId> sceneId, const Vector3& position,
                                                const std::string& gemBoxId) = 0;
};
