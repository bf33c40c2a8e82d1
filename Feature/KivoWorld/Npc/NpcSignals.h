#pragma once
#include "Npc/CharacterEmote.h"
#include "Npc/NpcKey.h"

// The character has been placed at a locator.
struct NpcSpawnSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
struct NpcEmoteSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
    CharacterEmote Emote = CharacterEmote::Happy;
};
// For every character at once.
struct NpcCelebrationChangedSignal {
    bool IsCelebrating = false;
};
// A posted character stands still and faces the learner.
struct NpcPostedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
    bool IsPosted = false;
};
// The character's voice starts or ends.
struct NpcTalkingChangedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
    bool IsTalking = false;
};
