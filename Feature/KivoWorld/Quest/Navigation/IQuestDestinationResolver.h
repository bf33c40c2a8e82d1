#pragma once
#include "Quest/Navigation/QuestDestination.h"

#include <optional>

// Works out where a quest's next step is.
class IQuestDestinationResolver {
public:
    virtual ~IQuestDestinationResolver() = default;
    // Revisiting leads to the note, notice or programme even when the learner has seen it already.
    virtual std::optional<QuestDestination> TryResolve(const std::string& questKey, bool revisitInformationSource) const = 0;
    virtual std::optional<QuestDestination> TryResolveNpc(NpcKey npcKey) const = 0;
};
