/*
 * Checks a world action, changes the learner's progress in place and answers with the new values.
 * ApplyWorldAction checks the fields that all actions share and then picks a handler by type. The
 * handlers find the quest or gem box that the payload names through QuestOf and GemBoxOf, which
 * refuse an unknown one. Refusals come before the first change, and a step that has already been
 * taken is answered without paying again. Nothing is saved here; that is left to the caller.
 */
#include "World/Progress/WorldActions.h"

#include "Records/EnumNames.h"
#include "Records/TextCase.h"
#include "Server/Refusal.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

struct Reward {
    int Xp, Gems, Friendship;
    float WorldScore;
};

// The town grows with every quest that is seen through; doing it well shows in the rest.
Reward RewardFor(const ServedQuest& quest) {
    // These two types pay the same whatever the outcome, so they are sorted out before the result
    // is looked at.
    if (EqualAnyCase(quest.QuestType, "Association") || EqualAnyCase(quest.QuestType, "Choice")) return {10, 0, 5, 5};
    // The result has to be set by now: value() throws on an empty one.
    switch (quest.Result.value()) {
        case QuestOutcome::Full:
            return {20, 5, 10, 10};
        case QuestOutcome::Partial:
            return {15, 2, 10, 10};
        case QuestOutcome::Failed:
            return {10, 0, 5, 10};
    }
    std::unreachable();
}

// Adds up the gems of the levels that the score has just reached. The lower bound is left out and
// the upper one included, so no level is paid twice: going from 90 to 100 pays a level that
// requires 100, and going on from 100 to 110 skips it.
int GemsOfLevelsBetween(const Json& levels, float before, float after) {
    constexpr int currency = 3;
    std::int64_t gems = 0;
    for (const auto& level : levels.Items()) {
        const double required = level["requiredWorldScore"].Number();
        if (required <= before || required > after) continue;
        // A level can unlock several things; those of another type add no gems.
        for (const auto& unlock : level["unlocks"].Items())
            if (unlock["unlockType"].Integer() == currency) gems += unlock["currencyAmount"].Integer();
    }
    return int(gems);
}

// Returns the XP.
int Pay(LearnerProgress& progress, const ServedQuest& quest, const WorldRules& rules) {
    const auto reward = RewardFor(quest);
    // The old score is kept while the new one is stored, since the level gems depend on both.
    const float before = std::exchange(progress.WorldScore, progress.WorldScore + reward.WorldScore);
    progress.Gems += reward.Gems + GemsOfLevelsBetween(rules.WorldLevels, before, progress.WorldScore);
    progress.TotalXp += reward.Xp;
    progress.Friendship[quest.Npc] += reward.Friendship;
    ++progress.TotalQuestCompletionCount;
    return reward.Xp;
}

const std::string& RequireText(const Json& holder, std::string_view name) {
    if (!holder[name].IsText()) throw Refusal(Refusal::Malformed, fmt::format("Expected a text as \"{}\"", name));
    return holder[name].Text();
}

Json PatchOf(const LearnerProgress& progress) {
    return Json::Object{{"learnerState", Json::Object{{"gems", progress.Gems}, {"totalXp", progress.TotalXp}}}};
}

Json AnswerOf(Json patch, int xp = 0) {
    return Json::Object{{"statePatch", std::move(patch)}, {"xpAwarded", xp}, {"baseXpAwarded", xp}};
}

// Call this after the progress has been changed, as the patch copies the values that it finds.
// Friendship is left out for a character with whom the learner has no score yet.
Json QuestAnswerOf(const LearnerProgress& progress, const ServedQuest& quest, int xp = 0) {
    auto patch = PatchOf(progress);
    if (const auto score = progress.Friendship.find(quest.Npc); score != progress.Friendship.end())
        patch.Set("friendship", Json::Object{{"scores", Json::List{ToFriendshipEntry(quest.Npc, score->second)}}});
    patch.Set("quests", Json::Object{{"entries", Json::List{quest.ToEntry()}}});
    patch.Set("worldScore", progress.WorldScore);
    return AnswerOf(std::move(patch), xp);
}

// Finds the quest by key and instance and makes sure that the type sent agrees with the one
// remembered, ignoring case. The reference points into the progress, so a change through it
// changes the learner's quest.
ServedQuest& QuestOf(LearnerProgress& progress, const Json& payload) {
    const auto& key = RequireText(payload, "questId");
    // A payload may leave the instance out, and the search then runs with an empty one. Anything
    // else that isn't a text is refused.
    const auto instance = payload["questInstanceId"].IsNull() ? "" : RequireText(payload, "questInstanceId");
    const auto& type = RequireText(payload, "questType");
    auto* quest = progress.FindQuest(key, instance);
    if (!quest)
        throw Refusal(Refusal::Unknown, fmt::format("The learner has no quest '{}' with the instance '{}'", key, instance));
    if (!EqualAnyCase(type, quest->QuestType))
        throw Refusal(Refusal::Malformed,
                      fmt::format("The quest '{}' is of the type '{}', not '{}'", key, quest->QuestType, type));
    return *quest;
}

Json MoveQuest(LearnerProgress& progress, const Json& payload, QuestStage stage) {
    auto& quest = QuestOf(progress, payload);
    // A stage only moves forward. If a late "quest_acquired" comes after the quest was accepted,
    // the quest stays accepted.
    quest.State = std::max(quest.State, stage);
    return QuestAnswerOf(progress, quest);
}

Json RetryQuest(LearnerProgress& progress, const Json& payload) {
    // A completed quest counts no more retries, and MoveQuest leaves its stage alone too.
    if (auto& quest = QuestOf(progress, payload); quest.State != QuestStage::Completed) ++quest.RetryCount;
    return MoveQuest(progress, payload, QuestStage::Accepted);
}

Json CompleteQuest(LearnerProgress& progress, const Json& payload, const WorldRules& rules) {
    auto& quest = QuestOf(progress, payload);
    const auto& name = RequireText(payload, "questResult");
    const auto result = EnumFromName<QuestOutcome>(name, true);
    if (!result) throw Refusal(Refusal::Malformed, fmt::format("Expected the result full, partial or failed, not '{}'", name));
    // A second completion gets the current values with 0 XP, and the first result stands. The
    // result sent is still checked before this, so a malformed one is refused either way.
    if (quest.State == QuestStage::Completed) return QuestAnswerOf(progress, quest);
    quest.State = QuestStage::Completed;
    // Must come before Pay, which chooses the reward by this result.
    quest.Result = result;
    const int xp = Pay(progress, quest, rules);
    return QuestAnswerOf(progress, quest, xp);
}

ServedGemBox& GemBoxOf(LearnerProgress& progress, const Json& payload) {
    const auto& id = RequireText(payload["gemsActionPayload"], "gemId");
    const auto box = std::ranges::find(progress.GemBoxes, id, &ServedGemBox::GemBoxId);
    if (box == progress.GemBoxes.end()) throw Refusal(Refusal::Unknown, fmt::format("The learner has no gem box '{}'", id));
    return *box;
}

Json OpenGemBox(LearnerProgress& progress, const Json& payload) {
    GemBoxOf(progress, payload).IsOpen = true;
    return AnswerOf(PatchOf(progress));
}

// Gem actions aren't sent in turn, so the first gem may overtake the opening of its box.
Json CollectGems(LearnerProgress& progress, const Json& payload) {
    auto& box = GemBoxOf(progress, payload);
    const auto count = payload["gemsActionPayload"]["obtainedGems"].Integer();
    // What is left limits each request. With 5 gems in the box and 3 collected, a request for 2 is
    // taken and one for 3 is a conflict.
    const int left = box.GemCount - box.GemsCollected;
    if (count < 1) throw Refusal(Refusal::Malformed, "Expected a positive whole number as \"obtainedGems\"");
    if (count > left) throw Refusal(Refusal::Conflict, fmt::format("The gem box '{}' has {} gem(s) left", box.GemBoxId, left));
    // The count is known to lie between 1 and what is left, so it fits into an int.
    box.GemsCollected += int(count);
    progress.Gems += int(count);
    // Opens the box as well, whether or not its own action has arrived, and builds the answer from
    // the new number of gems.
    return OpenGemBox(progress, payload);
}

Json UpdateOnboardingStep(LearnerProgress& progress, const Json& payload, const std::vector<std::string>& steps) {
    const auto& name = RequireText(payload, "onboardingStep");
    // Both positions are looked up in the same list, so that they can be compared as earlier and
    // later.
    const auto step = std::ranges::find(steps, name), saved = std::ranges::find(steps, progress.OnboardingStep);
    if (step == steps.end()) throw Refusal(Refusal::Unknown, fmt::format("The tutorial has no step '{}'", name));
    // The tutorial doesn't go back: with the third step saved, the second changes nothing but
    // still gets an answer. A saved step that the list no longer has gives way to the one sent.
    if (saved == steps.end() || saved < step) progress.OnboardingStep = name;
    return AnswerOf(PatchOf(progress));
}

}  // namespace

Json ApplyWorldAction(LearnerProgress& progress, const Json& action, const WorldRules& rules) {
    const auto& type = RequireText(action, "type");
    const auto& payload = action["payload"];
    RequireText(action, "clientCreatedAt");
    // These have to be there as texts, but no handler reads their values. An action that lacks one
    // is refused before its type is looked at.
    for (const auto* name : {"timezone", "courseId", "learningLanguage", "fromLanguage"}) RequireText(payload, name);

    if (type == "quest_acquired") return MoveQuest(progress, payload, QuestStage::Acquired);
    if (type == "quest_accepted") return MoveQuest(progress, payload, QuestStage::Accepted);
    if (type == "quest_retry") return RetryQuest(progress, payload);
    if (type == "quest_completed") return CompleteQuest(progress, payload, rules);
    if (type == "gem_box_acquired") return OpenGemBox(progress, payload);
    if (type == "gems_acquired") return CollectGems(progress, payload);
    if (type == "onboarding_step_updated") return UpdateOnboardingStep(progress, payload, rules.OnboardingSteps);
    throw Refusal(Refusal::Malformed, fmt::format("There is no action of the type '{}'", type));
}
