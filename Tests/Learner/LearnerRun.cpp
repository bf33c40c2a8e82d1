/*
 * Plays the days of one learner in a single data folder, so that progress carries over from one
 * day to the next. Each day has a fresh Sitting, with a Learner that acts in it and an Audit that
 * checks it. After the diligent or restless part has left the world, overdue tasks and rewards are
 * checked and the saved progress is printed. A Finding passes through to the caller once the
 * screen has been recorded.
 */
#include "LearnerRun.h"

#include "Checks/Audit.h"
#include "Play/RestlessLearner.h"
#include "Server/LocalBackend.h"
#include "Storage/Files.h"

#include <algorithm>

#include <fmt/ranges.h>

namespace {

constexpr int DaysOfWeek = 7;
constexpr double LongestDaySeconds = 2 * 60 * 60;

std::filesystem::path ContentOf(const HostOptions& host) { return std::filesystem::path(host.AssetFolder) / "Backend"; }

}  // namespace

LearnerRun::LearnerRun(Options options, Diary& diary)
    : _options(std::move(options)), _diary(diary), _keys(AnswerKey::ReadAll(ContentOf(_options.Host))) {}

void LearnerRun::Play() {
    for (int day = 0; day < (_options.IsRestless ? 1 : _options.Days); ++day) PlayDay(day);
}

void LearnerRun::PlayDay(int day) {
    HostOptions host = _options.Host;
    host.DataFolder = _data.Path;
    // Counts on from the day in the options: with DaysAhead at 2, the third day played has 4.
    host.DaysAhead += day;
    Sitting sitting(host, _options.IsBackendFaulty, _diary);
    _options.BeforeDay(sitting.Host());
    // Gives each day of a week its own number: seed 3 has 21 to 27, and seed 4 starts at 28.
    Learner learner(sitting, host.Seed.value() * DaysOfWeek + std::uint64_t(day));
    Audit audit(sitting, learner, _keys);
    try {
        _options.IsRestless ? FidgetThroughDay(sitting, learner, audit) : WorkThroughDay(sitting, learner, audit);
        // Needs a world that has ended, which is why both ways through the day finish with
        // LeaveWorld.
        sitting.WaitForOverdueTasks();
        audit.CheckRewards();
    } catch (const Finding&) {
        // The sitting is declared outside the try block, so the host is still there to show the
        // screen of the finding.
        sitting.WriteLook();
        if (!_options.Picture.empty()) sitting.Host().SavePicture(_options.Picture);
        throw;
    }
    const LearnerProgress progress = sitting.SavedProgress();
    fmt::print("Day {}: {:.0f} s played, {} celebrations, {} aborts; {} quests, {} XP and {} gems so far\n", day + 1,
               sitting.Now(), learner.Celebrations(), sitting.Aborts(), progress.TotalQuestCompletionCount, progress.TotalXp,
               progress.Gems);
    std::fflush(stdout);
    // Holds once, after the seventh day. A shorter run isn't measured against the week, and
    // neither is a restless one, which has a single day.
    if (day + 1 == DaysOfWeek) CheckWeek(progress);
}

// A visit that brings a new level may make room for more quests, so the learner comes back until one has nothing left to do.
void LearnerRun::WorkThroughDay(Sitting& sitting, Learner& learner, Audit& audit) {
    DiligentLearner diligent(learner, _keys);
    diligent.IsSilent = _options.IsSilent;
    diligent.BetweenQuests = [&] {
        // The chance is drawn only under a faulty backend, so a run with a sound one spends no
        // random number here.
        const bool isInHurry = _options.IsBackendFaulty && learner.Chance().Below(3) == 0;
        isInHurry ? learner.LeaveWorld() : audit.CheckScreen();
    };
    for (auto state = diligent.Step(); state != DiligentLearner::State::Done; state = diligent.Step()) {
        if (sitting.Now() > LongestDaySeconds) throw Finding("The day doesn't end");
        if (state == DiligentLearner::State::Busy) continue;
        // Reached when the learner is neither busy nor done. What was remembered belongs to the
        // launch before, so it is dropped after the new one is checked.
        audit.CheckNextLaunch();
        diligent.LoseTrack();
        diligent.ForgetChats();
    }
    const bool isCelebrationMissing = learner.Celebrations() == 0 || diligent.HasWorkedOnTask();
    if (isCelebrationMissing && !_options.IsBackendFaulty) throw Finding("The day's tasks were done without a celebration");
    learner.LeaveWorld();
    if (!_options.IsBackendFaulty) return;
    // Trouble may have left the screen and the backend apart, so one more launch is checked. It
    // opens the world again, hence the second LeaveWorld.
    audit.CheckNextLaunch();
    learner.LeaveWorld();
}

void LearnerRun::FidgetThroughDay(Sitting& sitting, Learner& learner, Audit& audit) {
    RestlessLearner restless(learner, _keys);
    // With the usual beginnings, seed 10 comes in here as a regular learner, while seed 15 starts
    // as new and doesn't.
    if (_options.Host.Seed.value() % 5 == 0 && _options.Host.From != "new") {
        std::vector<std::string> quests;
        for (const AnswerKey& key : _keys)
            if (key.Giver != "rusk") quests.push_back(key.Quest);
        sitting.Host().Backend().Local()->ServeOnlyQuests(std::move(quests));
        restless.LikeWordSort();
    }
    // The way to the town and the way out share one minute; the time for the audit between them doesn't count.
    const auto leave = [&] {
        const double start = sitting.Now();
        learner.ReturnToTown();
        // Taken before the audit starts: if the way to the town took 20 of the 60 seconds, 40 are
        // left for the way out.
        const double secondsLeft = Learner::LongestWaySeconds - (sitting.Now() - start);
        audit.CheckScreen();
        learner.LeaveWorld(secondsLeft);
    };
    while (sitting.Now() < _options.Seconds) {
        restless.PlayRound(_options.Seconds - sitting.Now());
        // One round in eight on average ends with leaving, two with a check of the screen, and
        // after the other five the learner just goes on.
        const int next = learner.Chance().Below(8);
        if (next == 0) {
            leave();
            if (_options.IsBackendFaulty) audit.CheckNextLaunch();
        }
        if (next == 1 || next == 2) audit.CheckScreen();
    }
    leave();
    audit.CheckNextLaunch();
    learner.LeaveWorld();
}

// A second try under a faulty backend, and cards in place of a talk, pay less.
void LearnerRun::CheckWeek(const LearnerProgress& progress) const {
    std::vector<std::string> missed;
    for (const AnswerKey& key : _keys) {
        const auto isDone = [&](const ServedQuest& quest) {
            return quest.QuestKey == key.Quest &&
                   (_options.IsBackendFaulty || _options.IsSilent ? quest.Result.has_value()
                                                                  : quest.Result == QuestOutcome::Full);
        };
        // The key of the onboarding has no quest and is skipped. For the others one good result is
        // enough, however often the quest was served.
        if (!key.Quest.empty() && std::ranges::none_of(progress.Quests, isDone)) missed.push_back(key.Quest);
    }
    // Stricter than the loop above: with a sound backend each served quest needs a result, even if
    // the same quest was finished another time.
    for (const ServedQuest& quest : progress.Quests)
        if (!quest.Result && !_options.IsBackendFaulty) missed.push_back(quest.QuestKey + " of " + quest.QuestInstanceId);
    if (!missed.empty()) throw Finding(fmt::format("The week ended without {}", fmt::join(missed, ", ")));

    const Json state = Json::Parse(ReadFile(ContentOf(_options.Host) / "PlayerState.json").value());
    // Relies on worldLevels being in rising order, as the last entry is taken for the highest
    // level.
    if (progress.WorldScore < state["worldLevels"].Items().back()["requiredWorldScore"].Number())
        throw Finding("The week doesn't reach the last level");
}
