#pragma once
#include "Foundation/SceneId.h"

#include <optional>
#include <string>

// The id of the marker over the door in the town that leads to the scene.
inline std::optional<std::string> GetBuildingDoorPoiId(SceneId scene) {
    switch (scene) {
        case SceneId::Cafe:
            return "cafe";
        case SceneId::KivoMart:
            return "mart";
        case SceneId::Restaurant:
            return "restaurant";
        default:
            return {};
    }
}
