// All that the backend remembers of one learner's world. The progress file, and each prepared progress, has this shape.
#pragma once
#include "Records/Json.h"

#include <map>
#include <optional>

// In the order in which a quest goes through them.
enum class QuestStage { Served, Acquired, Accepted, Completed };
enum class QuestOutcome { Full, Partial, Failed };

// One day's instance of a quest.
struct ServedQuest {
    std::string QuestKey, QuestInstanceId, Npc, QuestType;
    std::int64_t Day = 0;
    QuestStage State = QuestStage::Served;
    std::optional<QuestOutcome> Result;
    int RetryCount = 0;

    Json ToEntry() const;  // as the world reads it
};

struct ServedGemBox {
    std::string GemBoxId;
    std::int64_t Day = 0;
    int GemCount = 0, GemsCollected = 0;
    bool IsOpen = false;
};

struct AnsweredAction {
    std::int64_t Day = 0;
    Json Answer;
};

struct LearnerProgress {
    static constexpr const char* LastOnboardingStep = "complete";

    int Version = 0;  // of this shape; a file without one is not a progress file
    int Gems = 0;
    std::int64_t TotalXp = 0;
    float WorldScore = 0;
    std::map<std::string, int> Friendship;
    std::string OnboardingStep;

    std::int64_t ActiveDayCount = 0;  // the days on which the learner came
    std::string ActiveDate;           // "2026-12-26", the latest of them
    std::int64_t TotalSessionCount = 0, TotalQuestCompletionCount = 0;
    std::string LastSessionId;

    std::vector<ServedQuest> Quests;
    std::vector<ServedGemBox> GemBoxes;
    std::map<std::string, AnsweredAction> Actions;  // by id

    ServedQuest* FindQuest(const std::string& questKey, const std::string& questInstanceId);
    // Puts the progress into the part of the player state that never changes.
    void WriteInto(Json& playerState) const;
};

Json ToFriendshipEntry(const std::string& npc, int score);
