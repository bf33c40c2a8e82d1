// Leaving the world: the request, and the survey that may come before the end.
#pragma once
#include <string>
#include <vector>

struct SessionQuitRequestedSignal {
    bool AudioAlreadyFaded = false;
};
struct ShowDifficultyTrackerSignal {
    std::vector<std::string> CompletedQuestIds;  // instance ids
};
struct DifficultyTrackerCompletedSignal {};
