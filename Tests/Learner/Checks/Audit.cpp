/*
 * Three checks compare the learner's screen and the calls to the host with the progress that the
 * backend has saved. CheckScreen repeats its comparison until nothing differs or the time to
 * settle is over, and CheckNextLaunch does the same after a launch without trouble. CheckRewards
 * counts what was added since the audit was constructed, so an Audit has to be made before the
 * play it judges.
 */
#include "Checks/Audit.h"

#include "Elements/Documents.h"
#include "Elements/LabelElement.h"
#include "Look/SceneSearch.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Records/TextCase.h"

#include <algorithm>

#include <fmt/ranges.h>

namespace {

constexpr double SettlingSeconds = 20;  // for answers that are under way, and rewards that are still being shown

// A quest's instance is that of the tutorial or of the day.
const ServedQuest* FindLatest(const LearnerProgress& progress, const std::string& key) {
    // Searches from the back, so that the quest served last is found when a key occurs more than
    // once.
    const auto found = std::find_if(progress.Quests.rbegin(), progress.Quests.rend(),
                                    [&](const ServedQuest& quest) { return quest.QuestKey == key; });
    return found == progress.Quests.rend() ? nullptr : &*found;
}

std::ptrdiff_t CountCompleted(const LearnerProgress& progress) {
    return std::ranges::count(progress.Quests, QuestStage::Completed, &ServedQuest::State);
}

std::string DifferenceInFriends(const Learner::Friends& shown, const LearnerProgress& saved) {
    std::map<std::string, int> friends;
    // The saved names are expected in lower case; those on the screen are brought to it before the
    // maps are compared.
    for (const auto& [name, hearts] : shown) friends[LowerCase(name)] = hearts;
    return friends == saved.Friendship ? "" : fmt::format("friends {} instead of {}", friends, saved.Friendship);
}

}  // namespace

void Audit::CheckScreen() {
    const double deadline = _sitting.Now() + SettlingSeconds;
    while (_learner.ReturnToTown() && !_sitting.HasLaunchMetTrouble()) {
        // Decided before the comparison, which takes time itself. With a start at 100 the deadline
        // is 120: a comparison that begins at 119 and ends at 125 isn't the last, and one more
        // follows.
        const bool isLastTry = _sitting.Now() > deadline;
        const std::string difference = Difference();
        // Trouble may have begun during the comparison, and then its result says nothing about the
        // game.
        if (difference.empty() || _sitting.HasLaunchMetTrouble()) return;
        if (isLastTry) throw Finding("The screen shows " + difference);
    }
}

// Returns the first difference found, or an empty string. One copy of the saved progress serves
// for all comparisons. The town is looked at first, since the numbers are read from a running
// world and the lists are opened from the town.
std::string Audit::Difference() {
    const Look town = _learner.See();
    if (!town.IsInTown()) return "no town";
    if (town.IsRecording) return "the town, but the microphone is open";
    const LearnerProgress saved = _sitting.SavedProgress();
    if (auto lost = _sitting.Done().FindLost(saved); !lost.empty()) return lost;
    if (auto numbers = DifferenceInNumbers(town, saved); !numbers.empty()) return numbers;

    const auto friends = _learner.ReadFriends();
    if (!friends) return "no list of friends";
    if (auto difference = DifferenceInFriends(*friends, saved); !difference.empty()) return difference;

    const auto tasks = _learner.ReadTasks();
    const bool isInTutorial = saved.OnboardingStep != LearnerProgress::LastOnboardingStep;
    // During the tutorial the list of tasks may be missing; afterwards its absence is a
    // difference.
    return tasks ? DifferenceInTasks(*tasks, saved) : isInTutorial ? "" : "no list of tasks";
}

// The gem counter slides in only while gems are picked up, and the XP go to the host, so both are read from inside.
std::string Audit::DifferenceInNumbers(const Look& town, const LearnerProgress& saved) {
    Engine& engine = _sitting.Host().GetEngine();
    const PlayerStateSnapshot& state = *FindService<IPlayerStateReader>(engine)->Current();
    const std::string gems = engine.Get<Documents>().Screen().Top().Find<LabelElement>("gem-tracker-text")->Text();
    if (gems != std::to_string(saved.Gems)) return fmt::format("{} gems instead of {}", gems, saved.Gems);
    if (const auto xp = state.LearnerState->TotalXp; xp != saved.TotalXp)
        return fmt::format("{} XP instead of {}", xp, saved.TotalXp);

    int level = 0;
    // The last entry that the score reaches wins, so the levels have to come in ascending order.
    // With thresholds 0, 20 and 40, a score of 45 gives the third entry's level.
    for (const auto& entry : state.WorldLevels)
        if (entry->RequiredWorldScore <= saved.WorldScore) level = entry->Level;
    // The level is compared only while its label is on the screen.
    const bool isLevelWrong = town.Shows("LEVEL *") && !town.Shows(fmt::format("LEVEL {}", level));
    return isLevelWrong ? fmt::format("another level than {}", level) : "";
}

std::string Audit::DifferenceInTasks(const Learner::Tasks& tasks, const LearnerProgress& saved) const {
    for (const AnswerKey& key : _keys) {
        const auto task = tasks.find(key.Task);
        // Only tasks that the learner sees in the list can be compared, so a key without a task,
        // or with one that isn't listed, is passed over.
        if (key.Task.empty() || task == tasks.end()) continue;
        const ServedQuest* quest = FindLatest(saved, key.Quest);
        if (!quest) return key.Quest + ", which wasn't served";
        // The task's flag is true while it is shown as open, so equality is the fault: open on the
        // screen but completed in the progress, or done on the screen but not completed.
        if (task->second == (quest->State == QuestStage::Completed)) return key.Quest + (task->second ? " as open" : " as done");
    }
    return {};
}

void Audit::CheckNextLaunch() {
    _sitting.HoldBackendTrouble(true);
    // CheckScreen returns quietly when the launch has met trouble, so a launch that gave up is
    // noticed only by comparing this count afterwards.
    const int aborts = _sitting.Aborts();
    if (_learner.EnterWorld()) CheckScreen();
    if (_sitting.Aborts() > aborts) throw Finding("The next launch gave up, though the backend was well again");
    _sitting.HoldBackendTrouble(false);
}

void Audit::CheckRewards() {
    const LearnerProgress saved = _sitting.SavedProgress();
    std::set<std::string> rewarded;
    for (const Json& call : _sitting.Host().App().Calls()) {
        const Json& event = call["arguments"].At(1);
        if (event["kivoworld_progression_type"].Text() != "xp") continue;
        const std::string& key = event["kivoworld_quest_id"].Text();
        const ServedQuest* quest = FindLatest(saved, key);
        // The insertion fails for a key that is already there, which means a second announcement.
        if (!rewarded.insert(key).second) throw Finding("The reward for " + key + " was announced twice");
        // The total told to the host can't be above the saved one: 120 announced with 100 saved
        // means that 20 XP were lost.
        if (!quest || quest->State != QuestStage::Completed || event["kivoworld_progression_total"].Integer() > saved.TotalXp)
            throw Finding("The reward for " + key + " was announced, but is lost");
    }

    std::int64_t payments = 0, xp = 0;
    for (const auto& [id, action] : saved.Actions) {
        // Actions from before the audit have no part in these sums.
        if (_before.Actions.contains(id)) continue;
        // Adds one for an answer that awarded XP, and nothing for one that awarded none.
        payments += action.Answer["xpAwarded"].Integer() > 0;
        xp += action.Answer["xpAwarded"].Integer();
    }
    const auto completed = CountCompleted(saved) - CountCompleted(_before);
    const auto told = std::ranges::count_if(_sitting.Host().App().Calls(), [](const Json& call) {
        return call["arguments"].At(0)["type"].Text() == "KivoWorldActivityMessage.QuestCompleted";
    });
    if (told != completed) throw Finding(fmt::format("{} quests were completed, but the host was told of {}", completed, told));
    // Each completed quest has to pay once. Two quests of 10 XP make 2 payments and 20 XP, and the
    // saved total has to have grown by the same 20.
    if (payments != completed || xp != saved.TotalXp - _before.TotalXp)
        throw Finding(fmt::format("{} quests were completed, but {} paid; {} XP were answered, and {} saved", completed, payments,
                                  xp, saved.TotalXp - _before.TotalXp));
}
