// A conversation on screen opens and closes. The TV, reading, bulletin and shop screens say the same, without a character.
#pragma once
#include "Npc/NpcKey.h"

struct DialogueStartedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
struct DialogueCompletedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
struct DialogueCanceledSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
// The character was let go, and has nothing more to say. Without a character: whatever screen is open should close.
struct DialogueCancelRequestedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
