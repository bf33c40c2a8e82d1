#pragma once
#include "Tasks/Living.h"
#include "World/Progress/LearnerProgress.h"

#include <set>

class Engine;
class WorldActionQueue;

// What the learner has done in the town, as scripts and gem boxes tell it there, before the backend hears of it.
class Deeds {
public:
    // Between any two frames, since each launch makes a new world.
    void Follow(Engine& engine);
    // What the backend doesn't know of; empty if it knows all.
    std::string FindLost(const LearnerProgress& saved) const;

private:
    struct Done {
        std::set<std::pair<std::string, std::string>> Quests;  // with their instances
        // What is left lying of a box is collected when the learner leaves, so its gems count from the next launch on.
        std::set<std::string> GemBoxes, OpenedNow;
    };

    const std::shared_ptr<Done> _done = std::make_shared<Done>();
    Ref<WorldActionQueue> _world;  // lives as long as it
};
