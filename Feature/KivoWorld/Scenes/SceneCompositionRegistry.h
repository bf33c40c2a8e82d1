#pragma once
#include "Foundation/SceneId.h"

#include <string>
#include <vector>

// The scenes that make up one place, by their names.
struct SceneComposition {
    std::string ActiveScene;
    std::vector<std::string> AdditiveScenes;
};

struct SceneEntry {
    SceneId Id = SceneId::None;
    SceneComposition Composition;
};

struct SceneCompositionRegistry {
    std::vector<SceneEntry> Entries;

    // Of two entries with one id the later counts. Throws when there is none.
    const SceneComposition& GetComposition(SceneId id) const;
};
