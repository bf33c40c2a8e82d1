#pragma once
#include "Network/WorldActionRoute.h"
#include "Quest/QuestDefinition.h"

enum class PendingQuestActionType { Acquired, Accepted, Completed, Retry };

// A step of a quest that the backend has yet to confirm.
struct PendingQuestAction {
    std::string ActionId;
    std::string ClientCreatedAt;
    std::int64_t UserId = 0;
    QuestDefinition Definition;
    std::string CourseId;  // empty until it is queued, for which the player state must be known
    PendingQuestActionType Type = PendingQuestActionType::Acquired;
    QuestResult Result = QuestResult::None;
    int RequestRetryCount = 0;

    std::string GetActionName() const;  // "quest acceptance action"
    std::string ToString() const { return GetActionName() + " '" + ActionId + "'"; }
    QuestState ExpectedState() const;

    bool IsSameQuest(const PendingQuestAction& other) const;
    // Each of the learner's retries counts, so none is a duplicate.
    bool IsDuplicateOf(const PendingQuestAction& other) const;
    // Whether a quest in that state has no more need of this action.
    bool IsSatisfiedBy(QuestState state) const;
    bool IsSatisfiedBySnapshot(const PlayerStateSnapshot& snapshot) const;

    WorldAction ToWorldAction(const std::string& timezone, const PlayerStateSnapshot& snapshot) const;
};
