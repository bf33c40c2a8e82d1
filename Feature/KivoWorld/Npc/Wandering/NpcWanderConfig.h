#pragma once
#include "Maths/Random.h"

// How characters stroll. Distances are measured along the ground.
struct NpcWanderConfig {
    float PostedTurnDegreesPerSecond = 540;
    float DwellSecondsMin = 2, DwellSecondsMax = 7;  // the pause between two walks
    float FreeWanderRadius = 10;                     // around the character's spot
    float QuestWanderRadius = 2.5f;                  // instead, for one who has a quest to give or to see finished
    float MinStepDistance = 0.75f;
    int DestinationAttempts = 4;
    float NpcSpacing = 2;
    // The strip between a posted character and its close-up camera, which the others keep out of. It begins behind the
    // character, where they would seem to grow out of its head.
    float FocusCorridorLength = 10.7f, FocusCorridorHalfWidth = 1.5f, FocusBackdropLength = 6;
    float SpeedDeadband = 0.05f;  // smaller changes of speed don't reach the animator
    float LookAroundChance = 0.35f;
    float LookAroundYawDegrees = 65;  // to either side

    float RandomDwellSeconds() const { return Random::Shared().Between(DwellSecondsMin, DwellSecondsMax); }
};
