#pragma once
#include <string>

// The quest or shop that a speaking node belongs to, all as the content writes it.
struct DialogueNodeSpeakingInfo {
    std::string ResourceId;
    std::string QuestType;
    std::string NpcKey;
    std::string CefrLevel;
    std::string QuestKey;
    std::string QuestInstanceId;

    bool operator==(const DialogueNodeSpeakingInfo&) const = default;
};
