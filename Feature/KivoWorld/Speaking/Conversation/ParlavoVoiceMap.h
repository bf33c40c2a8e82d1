#pragma once
#include "Npc/NpcKey.h"

#include <optional>
#include <vector>

// Lends a voice to the characters whom the conversation service doesn't know.
struct ParlavoVoiceMap {
    struct VoiceEntry {
        NpcKey Npc = NpcKey::None;    // The NPC the backend has no world character for.
        NpcKey Voice = NpcKey::None;  // The NPC whose voice they borrow. Must be one the backend knows.
    };

    std::vector<VoiceEntry> Entries;

    std::optional<NpcKey> TryGetVoice(NpcKey npcKey) const {
        for (const auto& [npc, voice] : Entries)
            if (npc == npcKey && voice != NpcKey::None) return voice;
        return {};
    }
};
