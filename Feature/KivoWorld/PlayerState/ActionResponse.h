/*
 * Plain data for an action's outcome; the optional parts tell "not mentioned" from a real value,
 * so an absent WorldScore differs from a score of 0.
 */
#pragma once
#include "PlayerState/PlayerStateSnapshot.h"

struct FriendshipScorePatch {
    std::string NpcKey;
    int Score = 0;
};

struct FriendshipStatePatch {
    std::vector<FriendshipScorePatch> Scores;
};

struct ActionStatePatch {
    LearnerStatePatch LearnerState;
    std::optional<FriendshipStatePatch> Friendship;
    std::optional<QuestStateSnapshot> Quests;
    std::optional<float> WorldScore;
};

// What a world action changed.
struct ActionResponse {
    ActionStatePatch StatePatch;
    std::int64_t XpAwarded = 0;
    std::optional<std::int64_t> BaseXpAwarded;
};
