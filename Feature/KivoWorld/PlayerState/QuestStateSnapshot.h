#pragma once
#include "Quest/QuestState.h"

#include <optional>
#include <string>
#include <vector>

// What the backend knows of one of the learner's quests.
struct QuestStateEntry {
    std::string QuestKey;
    std::string QuestInstanceId;  // empty when the quest has none
    std::string State;
    std::string Result;  // only of a completed quest
    int RetryCount = 0;

    // False for a state without a meaning, or a result that doesn't go with it.
    bool TryParse(QuestState& state, QuestResult& result) const;
};

struct QuestStateSnapshot {
    std::optional<std::vector<std::optional<QuestStateEntry>>> Entries{std::in_place};

    const QuestStateEntry* Find(const std::string& questKey, const std::string& questInstanceId) const;  // or null
    bool TryValidate(std::string& errorMessage) const;
};
