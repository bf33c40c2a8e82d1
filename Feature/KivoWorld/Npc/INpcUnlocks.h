#pragma once
#include "Npc/NpcKey.h"

#include <optional>
#include <vector>

// Which characters the learner can meet.
class INpcUnlocks {
public:
    virtual ~INpcUnlocks() = default;
    virtual bool IsUnlocked(NpcKey npcKey) const = 0;
    // In lower case and in the registry's order. Also logs where the registry and the level table disagree.
    virtual std::vector<std::string> GetUnlockedNpcKeys() = 0;
    // "character_mirra" gives Mirra, if she is in the registry.
    virtual std::optional<NpcKey> TryGetNpcKeyForUnlockId(std::string_view unlockId) const = 0;
};
