#pragma once
#include "Foundation/SceneId.h"

// Before the current composition's scenes go: whoever holds something of them lets go.
struct SceneUnloadingSignal {};
// The composition is loaded and revealed, and the transition is over.
struct SceneActivatedSignal {
    ::SceneId SceneId = ::SceneId::None;
};
