#pragma once
#include "Npc/NpcKey.h"

#include <string>
#include <vector>

struct FriendshipEntry {
    ::NpcKey NpcKey = ::NpcKey::None;
    std::string DisplayName;
    int Score = 0;
};

// Buffered. Lists the characters whose score isn't zero.
struct FriendshipListChangedSignal {
    std::vector<FriendshipEntry> Entries;
};
