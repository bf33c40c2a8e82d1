/*
 * Holds the configured table that maps characters to their tutorial locators.
 */
#pragma once
#include "Npc/NpcKey.h"
#include "Npc/NpcLocator.h"

struct OnboardingLocatorEntry {
    ::NpcKey NpcKey = ::NpcKey::None;
    // May stay empty; the lookup then logs an error.
    std::optional<NpcLocatorKey> LocatorKey;
};

// Where characters stand during the tutorial.
struct OnboardingLocatorOverrides {
    std::vector<OnboardingLocatorEntry> Entries;

    std::optional<std::string> TryGetLocatorKey(NpcKey npcKey) const;
};
