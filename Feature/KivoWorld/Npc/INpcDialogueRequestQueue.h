#pragma once
#include "Messaging/Event.h"
#include "Npc/NpcKey.h"

#include <optional>
#include <string>
#include <vector>

struct NpcDialogueRequest {
    ::NpcKey NpcKey = ::NpcKey::None;
    bool IsWelcome = false;
    std::optional<std::vector<std::string>> DialogueNodeNames{};  // none: the character's own conversation
    bool operator==(const NpcDialogueRequest&) const = default;

    static NpcDialogueRequest ForWelcome(std::vector<std::string> nodeNames) {
        return {::NpcKey::None, true, std::move(nodeNames)};
    }
    static NpcDialogueRequest ForNodes(::NpcKey npcKey, std::vector<std::string> nodeNames) {
        return {npcKey, false, std::move(nodeNames)};
    }
};

// Holds the conversation that was last asked for, until the dialogue screen takes it.
class INpcDialogueRequestQueue {
public:
    virtual ~INpcDialogueRequestQueue() = default;
    virtual Event<>& RequestQueued() = 0;
    // Replaces a request that is still pending.
    virtual void Request(NpcDialogueRequest request) = 0;
    virtual void ClearPending() = 0;
    virtual std::optional<NpcDialogueRequest> TryConsume() = 0;
};
