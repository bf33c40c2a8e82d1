#pragma once
#include "World/Progress/LearnerProgress.h"

// What an action has to know beside the learner's progress.
struct WorldRules {
    Json WorldLevels;                          // as in the player state
    std::vector<std::string> OnboardingSteps;  // in their order
};

// Applies one world action and returns its answer: the whole patch, and the XP that it paid. Throws Refusal.
Json ApplyWorldAction(LearnerProgress& progress, const Json& action, const WorldRules& rules);
