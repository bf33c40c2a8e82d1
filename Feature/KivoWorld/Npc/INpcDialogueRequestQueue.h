/*
 * Describes a request for a conversation and names the queue types that carry it.
 */
#pragma once
#include "Foundation/RequestQueue.h"
#include "Npc/NpcKey.h"

#include <optional>
#include <string>
#include <vector>

struct NpcDialogueRequest {
    ::NpcKey NpcKey = ::NpcKey::None;
    bool IsWelcome = false;
    std::optional<std::vector<std::string>> DialogueNodeNames{};  // none: the character's own conversation
    bool operator==(const NpcDialogueRequest&) const = default;

    // A welcome names no character, so the flag is what marks it.
    static NpcDialogueRequest ForWelcome(std::vector<std::string> nodeNames) {
        return {::NpcKey::None, true, std::move(nodeNames)};
    }
    // An empty list still counts as a list, and differs from having none.
    static NpcDialogueRequest ForNodes(::NpcKey npcKey, std::vector<std::string> nodeNames) {
        return {npcKey, false, std::move(nodeNames)};
    }
};

using INpcDialogueRequestQueue = IRequestQueue<NpcDialogueRequest>;
using NpcDialogueRequestQueue = RequestQueue<NpcDialogueRequest>;
