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
// Asks whichever screen is open to close.
struct DialogueCancelRequestedSignal {};
