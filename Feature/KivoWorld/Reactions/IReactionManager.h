#pragma once
#include "Npc/NpcKey.h"

// Puts indicators over the characters who have a quest, and plays their emotes, XP and hearts on screen.
class IReactionManager {
public:
    virtual ~IReactionManager() = default;
    // Marks a character who wants to talk. A character carries one indicator at most.
    virtual void SetTalkIndicator(NpcKey npcKey, bool wanted) = 0;
};
