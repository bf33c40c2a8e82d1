/*
 * Turns a learner's progress into the JSON that the world reads, and finds quests in it. WriteInto
 * gathers the lists with the help of both entry functions and then sets them in the player state.
 */
#include "World/Progress/LearnerProgress.h"

#include "Records/EnumNames.h"
#include "Records/TextCase.h"

Json ToFriendshipEntry(const std::string& npc, int score) { return Json::Object{{"npcKey", npc}, {"score", score}}; }

Json ServedQuest::ToEntry() const {
    Json entry = Json::Object{{"questKey", QuestKey},
                              {"questInstanceId", QuestInstanceId},
                              {"state", LowerCase(EnumName(State))},
                              {"retryCount", RetryCount}};
    // Left out until the quest has a result.
    if (Result) entry.Set("result", LowerCase(EnumName(*Result)));
    return entry;
}

// Null if no quest has both keys. The pointer leads into Quests and is lost when that vector
// grows.
ServedQuest* LearnerProgress::FindQuest(const std::string& questKey, const std::string& questInstanceId) {
    for (auto& quest : Quests)
        if (quest.QuestKey == questKey && quest.QuestInstanceId == questInstanceId) return &quest;
    return nullptr;
}

void LearnerProgress::WriteInto(Json& playerState) const {
    Json::List scores, quests, boxes;
    for (const auto& [npc, score] : Friendship) scores.push_back(ToFriendshipEntry(npc, score));
    // Quests that are merely served stay hidden, and boxes of earlier days are dropped below.
    for (const auto& quest : Quests)
        if (quest.State != QuestStage::Served) quests.push_back(quest.ToEntry());
    for (const auto& box : GemBoxes)
        if (box.Day == ActiveDayCount)
            boxes.emplace_back(Json::Object{
                {"gemBoxId", box.GemBoxId}, {"gemCount", box.GemCount}, {"state", box.IsOpen ? "acquired" : "available"}});

    // Changes a copy of the old learnerState, so its other members survive. The members set below
    // are replaced whole.
    playerState.Set("learnerState", Json(playerState["learnerState"]).Set("gems", Gems).Set("totalXp", TotalXp));
    playerState.Set("friendship", Json::Object{{"scores", std::move(scores)}});
    playerState.Set("quests", Json::Object{{"entries", std::move(quests)}});
    playerState.Set("gemState", Json::Object{{"gemBoxes", std::move(boxes)}});
    playerState.Set("onboardingStep", OnboardingStep);
    playerState.Set("worldScore", WorldScore);
}
