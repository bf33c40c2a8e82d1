#pragma once
#include "WorldLevel/IWorldLevels.h"

#include <string>

// Buffered.
struct WorldScoreChangedSignal {
    int PrevLevel = 0, Level = 0;
    float Score = 0, LevelProgress = 0, LevelRequirement = 0;
    bool IsInitialForCourse = false;  // the score that the learner came with, which is nothing to celebrate
};
// Once for each unlock of a newly reached level.
struct ContentUnlockedSignal {
    std::string UnlockId;
    ::UnlockType UnlockType = ::UnlockType::None;
    int CurrencyAmount = 0;
    int Level = 0;
};
// Buffered.
struct UnlockPresentationStateSignal {
    bool IsPresenting = false;
};
