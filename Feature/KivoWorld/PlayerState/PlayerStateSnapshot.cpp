/*
 * Applies patches to the learner's numbers and decides whether a snapshot is usable.
 * PlayerStateSnapshot::TryValidate makes sure that the sections are present before it reads them
 * and stops at the first problem, whereas the friendship and quest checks it calls gather theirs
 * into one message. Eligibility is a separate question: a snapshot without a course can be valid
 * and still not let the learner in.
 */
#include "PlayerState/PlayerStateSnapshot.h"

#include "Foundation/Extensions.h"
#include "Records/TextCase.h"

#include <cmath>
#include <set>

#include <fmt/format.h>

namespace {

// An absent patch value leaves the target alone, and a present one counts as a change if it
// differs: 5 onto 5 gives false.
template <class T>
bool Apply(const std::optional<T>& patch, T& value) {
    const bool changes = patch && *patch != value;
    if (changes) value = *patch;
    return changes;
}

// The index of the first level that breaks the rules, if any.
std::optional<std::size_t> FindWrongLevel(const std::vector<std::optional<WorldLevelEntry>>& levels) {
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const auto& entry = levels[i];
        if (!entry || entry->Level != static_cast<int>(i) || !std::isfinite(entry->RequiredWorldScore)) return i;
        // Levels are checked in order, so the entry at i - 1 is known to be present here. Scores
        // of 0, 50, 50 give index 2, as an equal score doesn't rise.
        const bool rises =
            i == 0 ? entry->RequiredWorldScore == 0 : levels[i - 1]->RequiredWorldScore < entry->RequiredWorldScore;
        if (!rises) return i;
    }
    return {};
}

}  // namespace

bool LearnerStatePatch::ApplyTo(LearnerState& state) const {
    bool hasChanged = Apply(Gems, state.Gems);
    // Uses |= and not ||, which would skip the remaining fields once one had changed.
    hasChanged |= Apply(Streak, state.Streak);
    hasChanged |= Apply(TotalXp, state.TotalXp);
    return hasChanged;
}

bool FriendshipState::TryValidate(std::string& errorMessage) const {
    errorMessage.clear();
    if (!Scores) {
        errorMessage = "The KivoWorld friendship state omitted scores";
        return false;
    }
    std::vector<std::string> problems;
    std::set<std::string> seen;
    for (std::size_t i = 0; i < Scores->size(); ++i) {
        const auto& entry = (*Scores)[i];
        if (!entry) {
            problems.push_back(fmt::format("scores[{}] is null", i));
            continue;
        }
        // Keys are compared in lower case, so "Kivo" and "kivo" are duplicates. Blank keys are
        // reported as empty and don't enter the set.
        if (IsBlank(entry->NpcKey))
            problems.push_back(fmt::format("scores[{}].npcKey is empty", i));
        else if (!seen.insert(LowerCase(entry->NpcKey)).second)
            problems.push_back(fmt::format("scores[{}].npcKey duplicates '{}'", i, entry->NpcKey));
        if (entry->Score < 0) problems.push_back(fmt::format("scores[{}].score is negative ({})", i, entry->Score));
    }
    if (!problems.empty())
        errorMessage = fmt::format("The KivoWorld friendship state contained invalid scores: {}", fmt::join(problems, "; "));
    return problems.empty();
}

bool PlayerStateSnapshot::TryValidate(std::int64_t expectedUserId, std::string& errorMessage) const {
    const auto refuse = [&](std::string why) {
        errorMessage = "The KivoWorld player-state response " + std::move(why);
        return false;
    };
    errorMessage.clear();
    if (UserId != expectedUserId) return refuse("contained a different user ID");
    if (!Profile || !LearnerState || !LearnerState->Health || !LanguageCourseProgression || !Friendship || !Quests)
        return refuse("omitted a required section");
    if (!LearnerState->HasGems()) return refuse("omitted learnerState.gems");
    // The missing marker is itself negative, so it has to be tested before the range, or an
    // omitted score would be called invalid. The finite check also catches NaN, for which the
    // comparison with 0 is false.
    if (WorldScore == MissingWorldScore) return refuse("omitted worldScore");
    if (WorldScore < 0 || !std::isfinite(WorldScore)) return refuse("contained an invalid worldScore");
    // Blank languages are wrong only together with a course. Without one they pass, and
    // TryValidateKivoWorldEligibility turns the learner away instead.
    if (!IsBlank(LanguageCourseProgression->CourseId)) {
        if (IsBlank(Profile->FromLanguage)) return refuse("contained an invalid profile.fromLanguage");
        if (IsBlank(Profile->LearningLanguage)) return refuse("contained an invalid profile.learningLanguage");
    }
    if (!LearnerState->HasStreak()) return refuse("omitted learnerState.streak");
    if (!LearnerState->HasTotalXp()) return refuse("omitted learnerState.totalXp");
    if (LearnerState->Streak < 0 || LearnerState->TotalXp < 0) return refuse("contained invalid XP or streak data");
    if (!Friendship->TryValidate(errorMessage)) return false;
    if (WorldLevels.empty()) return refuse("must include nonempty worldLevels");
    if (const auto wrong = FindWrongLevel(WorldLevels))
        return refuse(fmt::format(
            "contained an invalid worldLevels[{}]; levels must start at 0 with a score of 0 and rise strictly", *wrong));
    return Quests->TryValidate(errorMessage);
}

bool PlayerStateSnapshot::TryValidateKivoWorldEligibility(std::string& errorMessage) const {
    const bool isEligible = LanguageCourseProgression && !IsBlank(LanguageCourseProgression->CourseId);
    errorMessage =
        isEligible ? "" : "KivoWorld requires an active language course. Switch from Math, Music, or Chess to a language course.";
    return isEligible;
}
