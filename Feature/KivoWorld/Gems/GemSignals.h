#pragma once
#include "PlayerState/PlayerStateSnapshot.h"

#include <cstdint>

// Buffered.
struct GemBoxesChangedSignal {
    std::vector<GemBoxEntry> GemBoxes;
};
// The box has burst.
struct GemBoxAcquiredSignal {
    std::string GemBoxId;
};
// The learner has picked up gems of that box.
struct GemsAcquiredSignal {
    std::string GemBoxId;
    std::int64_t GemTotal = 0;
};
