#pragma once

// What the steps of the first visit grant, as bits.
enum class OnboardingCapability {
    None = 0,
    WorldLevelBar = 1,
    QuestButton = 2,
    CafeHoldRelease = 4,         // the cafe may be revealed
    LocatorOverrideRelease = 8,  // characters go back to their own spots
    QuestHoldRelease = 16,       // quests may be offered
};

constexpr OnboardingCapability operator|(OnboardingCapability a, OnboardingCapability b) {
    return static_cast<OnboardingCapability>(static_cast<int>(a) | static_cast<int>(b));
}
