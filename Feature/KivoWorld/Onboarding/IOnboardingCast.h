// Who appears during the first visit, and where.
#pragma once
#include "Npc/NpcKey.h"

#include <optional>

class IOnboardingNpcFilter {
public:
    virtual ~IOnboardingNpcFilter() = default;
    virtual bool IsAllowedToSpawn(NpcKey npcKey) const = 0;
};

class IOnboardingLocatorDirectory {
public:
    virtual ~IOnboardingLocatorDirectory() = default;
    // The key of the spot that replaces the character's own. With an empty key the character stands nowhere.
    virtual std::optional<std::string> TryGetLocatorKey(NpcKey npcKey) const = 0;
};
