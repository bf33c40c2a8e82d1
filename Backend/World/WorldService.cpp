/*
 * Serves the learner's state and content and takes in actions, with the progress store as the
 * memory between requests. Apart from actions, requests go through LoadForToday, which begins a
 * new day once the local date has moved on. The content calls end in Serve, which gives each quest
 * an instance id and remembers it, so that a later Act can find it. Each method changes its own
 * copy of the progress, and nothing lasts until that copy is saved.
 */
#include "World/WorldService.h"

#include "Records/TextCase.h"
#include "Server/Refusal.h"
#include "Storage/Files.h"
#include "World/DayBuilder.h"
#include "World/Progress/WorldActions.h"
#include "World/QuestSelection.h"

#include <algorithm>

#include <fmt/chrono.h>

namespace {

constexpr int GemBoxesPerDay = 3, LeastGemsInBox = 3, MostGemsInBox = 6;
// For so many active days a quest, a gem box or an action id stays valid. After that it is unknown, and pays no more.
constexpr std::int64_t DaysRemembered = 14;
// The tutorial may take several days, and its quests are done once.
constexpr std::string_view TutorialOccasion = "tutorial";

std::string LocalDate(int daysAhead) {
    auto date = fmt::localtime(std::time(nullptr));
    // The day may run past the end of the month: mktime turns January 33 into February 2.
    date.tm_mday += daysAhead;
    date.tm_hour = 12;  // clear of a change to summer time
    std::mktime(&date);
    return fmt::format("{:%Y-%m-%d}", date);
}

// Uses the count of active days instead of the date, so an advanced day gives its quests new ids
// even on the same date.
std::string OccasionOfDay(const LearnerProgress& progress) { return fmt::format("day-{}", progress.ActiveDayCount); }

void Remember(LearnerProgress& progress, const Json& quest) {
    const auto &key = quest["questKey"].Text(), &instance = quest["questInstanceId"].Text();
    // A quest that is already known keeps its stage, result and retries when the content is
    // fetched again.
    if (progress.FindQuest(key, instance)) return;
    progress.Quests.push_back({key,
                               instance,
                               LowerCase(quest["npc"].Text()),
                               LowerCase(quest["questType"].Text()),
                               progress.ActiveDayCount,
                               QuestStage::Served,
                               {},
                               0});
}

}  // namespace

WorldService::WorldService(BackendSettings settings)
    : _settings(std::move(settings)), _store(_settings), _random(_settings.Seed.value_or(std::random_device()())) {}

Json WorldService::State(std::int64_t userId) {
    auto state = FixedState();
    state.Set("userId", userId);
    // Written last, so the learner's own values go on top of the fixed ones.
    LoadForToday(userId).WriteInto(state);
    return state;
}

Json WorldService::Content(std::int64_t userId, const Json& request) {
    auto progress = LoadForToday(userId);
    // Fixed folders come before the tutorial, and the tutorial before the ordinary day. Neither of
    // the first two is filtered by what the learner has available.
    if (!_fixedFolders.empty()) return Serve(userId, progress, request, Build(_fixedFolders).Content(), OccasionOfDay(progress));
    if (IsInTutorial(progress)) {
        const auto tutorial = Build({DayBuilder::SharedFolder, DayBuilder::TutorialFolder});
        return Serve(userId, progress, request, tutorial.Content(), std::string(TutorialOccasion));
    }
    const auto day = BuildDay(progress.ActiveDayCount);
    const auto& available = request["availableContentIds"];
    // A quest has to pass both tests: the list of chosen quests, if there is one, and its reach. A
    // request without "availableContentIds" skips the second and gets all the shops as well.
    const auto isWanted = [&](const Json& quest) {
        if (_onlyQuests && !std::ranges::count(*_onlyQuests, quest["questKey"].Text())) return false;
        return !available.HasValue() || IsWithinReach(day, quest, available.Items());
    };
    const auto content = available.HasValue() ? SelectShops(day.Content(), available.Items()) : day.Content();
    return Serve(userId, progress, request, SelectQuests(content, isWanted), OccasionOfDay(progress));
}

Json WorldService::ForcedContent(std::int64_t userId, const Json& request) {
    const auto& forced = request["forcedQuestKeys"].Items();
    if (forced.empty()) throw Refusal(Refusal::Malformed, "Expected a list of quests as \"forcedQuestKeys\"");
    const auto isForced = [&](const Json& quest) { return std::ranges::count(forced, quest["questKey"]) > 0; };

    auto progress = LoadForToday(userId);
    // The search begins with the learner's current day and looks at as many days as the content
    // has.
    for (std::int64_t ahead = 0; ahead < std::ssize(DayBuilder::FindDays(_settings.Content)); ++ahead) {
        const auto folders = DayBuilder::FoldersOfDay(_settings.Content, progress.ActiveDayCount + ahead);
        // The outline is enough to tell whether the day fits, so only the day that is served gets
        // built in full.
        const auto outline = DayBuilder::ReadOutline(_settings.Content, folders);
        const auto isOfDay = [&](const Json& key) {
            return std::ranges::any_of(outline["selectedQuests"].Items(),
                                       [&](const Json& quest) { return quest["questKey"] == key; });
        };
        // One day must have all of the forced quests; they aren't put together from several.
        if (!std::ranges::all_of(forced, isOfDay)) continue;
        const auto day = BuildDay(progress.ActiveDayCount + ahead);
        // The occasion is the learner's own day, not the one the quests come from. On day 4, a
        // quest found two days ahead still gets an id that starts with "day-4".
        return Serve(userId, progress, request, SelectQuests(day.Content(), isForced), OccasionOfDay(progress));
    }
    throw Refusal(Refusal::Unknown, "No day has all of the quests " + request["forcedQuestKeys"].Print());
}

// A request that comes again expects a day that has passed, and moves nothing.
Json WorldService::AdvanceDay(std::int64_t userId, const Json& request) {
    const auto expected = request["expectedActiveDayCount"].Integer();
    if (expected < 1) throw Refusal(Refusal::Malformed, "Expected a positive whole number as \"expectedActiveDayCount\"");
    auto progress = LoadForToday(userId);
    if (expected > progress.ActiveDayCount)
        throw Refusal(Refusal::Conflict, fmt::format("The learner's day is {}, not {}", progress.ActiveDayCount, expected));
    // On day 5, a request that expects 5 moves on to day 6. When it comes again, 5 is below 6, so
    // it only reads the current day, and one that expects 7 is a conflict.
    if (expected == progress.ActiveDayCount) {
        // The date stays as it is, so the next change of date begins yet another day.
        BeginDay(progress, expected + 1);
        _store.Save(userId, progress);
    }
    return Json::Object{{"activeDayCount", progress.ActiveDayCount}, {"activeLocalDate", progress.ActiveDate}};
}

Json WorldService::Act(std::int64_t userId, const std::string& actionId, const Json& action) {
    // Loads without beginning a new day, so an action that arrives after midnight still counts for
    // the day the learner was on.
    auto progress = _store.Load(userId);
    // A known id gets its stored answer and changes nothing, which keeps a repeated request from
    // paying twice.
    if (const auto earlier = progress.Actions.find(actionId); earlier != progress.Actions.end()) return earlier->second.Answer;
    // A refusal leaves here before anything is stored, so the same id can be tried again.
    auto answer = ApplyWorldAction(progress, action, {FixedState()["worldLevels"], OnboardingSteps()});
    progress.Actions[actionId] = {progress.ActiveDayCount, answer};
    _store.Save(userId, progress);
    return answer;
}

LearnerProgress WorldService::LoadForToday(std::int64_t userId) {
    auto progress = _store.Load(userId);
    const auto today = LocalDate(_settings.DaysAhead);
    // Dates written as year, month and day compare correctly as texts. An equal or earlier date
    // changes nothing, and a gap of several days still counts as one active day.
    if (today <= progress.ActiveDate) return progress;
    // A prepared learner has come on every day since the real date, so that each of the days can be looked at directly.
    BeginDay(progress, progress.ActiveDayCount + 1 + (progress.ActiveDate.empty() ? std::max(_settings.DaysAhead, 0) : 0));
    // Set only now, because an empty date marks a prepared learner in the line above. With a count
    // of 0 and two days ahead, such a learner begins on day 3.
    progress.ActiveDate = today;
    _store.Save(userId, progress);
    return progress;
}

void WorldService::BeginDay(LearnerProgress& progress, std::int64_t day) {
    progress.ActiveDayCount = day;
    // On day 20, something from day 6 is 14 days old and goes, while something from day 7 stays.
    const auto isOld = [day](const auto& served) { return day - served.Day >= DaysRemembered; };
    // Tutorial quests are told by the start of their instance id, which Serve builds from the
    // occasion.
    std::erase_if(progress.Quests,
                  [&](const auto& quest) { return isOld(quest) && !quest.QuestInstanceId.starts_with(TutorialOccasion); });
    std::erase_if(progress.GemBoxes, isOld);
    std::erase_if(progress.Actions, [&](const auto& entry) { return isOld(entry.second); });
    // Boxes from earlier days stay beside the new ones until they are too old. The day in the id
    // keeps them apart.
    for (int number = 1; number <= GemBoxesPerDay; ++number)
        progress.GemBoxes.push_back(
            {fmt::format("day-{}-box-{}", day, number), day, _random.Between(LeastGemsInBox, MostGemsInBox)});
}

// Without a tutorial folder nobody is held in the tutorial, whatever step is saved.
bool WorldService::IsInTutorial(const LearnerProgress& progress) const {
    return progress.OnboardingStep != LearnerProgress::LastOnboardingStep &&
           std::filesystem::is_directory(_settings.Content / DayBuilder::TutorialFolder);
}

std::vector<std::string> WorldService::OnboardingSteps() const {
    const auto folders = _fixedFolders.empty() ? std::vector<std::string>{DayBuilder::TutorialFolder} : _fixedFolders;
    const auto outline = DayBuilder::ReadOutline(_settings.Content, folders);
    std::vector<std::string> steps;
    for (const auto& step : outline["onboardingFlow"]["steps"].Items()) steps.push_back(step["key"].Text());
    // Added after the authored steps, so it ranks as the latest one and the tutorial can be ended
    // even if the outline lists no steps.
    steps.emplace_back(LearnerProgress::LastOnboardingStep);
    return steps;
}

DayBuilder WorldService::Build(const std::vector<std::string>& folders) const {
    DayBuilder day(_settings.Content, folders);
    // Problems are thrown before the day is handed out, so content that has some isn't served.
    day.ThrowProblems();
    return day;
}

DayBuilder WorldService::BuildDay(std::int64_t number) const {
    auto day = DayBuilder::ForDay(_settings.Content, number);
    day.ThrowProblems();
    return day;
}

// Makes the content the learner's own, and its quests ones that they can act on. A quest that comes on another occasion is
// another one.
Json WorldService::Serve(std::int64_t userId, LearnerProgress& progress, const Json& request, Json content,
                         const std::string& occasion) {
    auto quests = content["selectedQuests"].Items();
    for (auto& quest : quests) {
        // The needs are for choosing quests, which is over by now, and aren't part of the answer.
        quest.Remove("needs");
        // Key and occasion make the id, as in "day-3-" and the key. The same quest on the same
        // occasion gets the same id, and so is remembered once.
        Remember(progress, quest.Set("questInstanceId", occasion + '-' + quest["questKey"].Text()));
    }
    // A session may fetch its content more than once.
    const auto& session = request["sessionId"].Text();
    // Counts a session when its id differs from the last one. Requests with A, A and B count two,
    // while a request without an id counts each time.
    if (std::exchange(progress.LastSessionId, session) != session || session.empty()) ++progress.TotalSessionCount;
    // Saved before the answer goes out, so that the learner can act on these quests as soon as
    // they arrive.
    _store.Save(userId, progress);

    content.Set("date", progress.ActiveDate);
    content.Set("contentProgress", Json(content["contentProgress"])
                                       .Set("activeDayCount", progress.ActiveDayCount)
                                       .Set("totalSessionCount", progress.TotalSessionCount)
                                       .Set("totalQuestCompletionCount", progress.TotalQuestCompletionCount)
                                       .Set("dailyQuestCount", quests.size()));
    // Comes after the count above has been taken, as the list is moved away here.
    content.Set("selectedQuests", std::move(quests));
    return content;
}

// Reads the file anew on each call, and value() throws if it can't be read.
Json WorldService::FixedState() const { return Json::Parse(ReadFile(_settings.Content / "PlayerState.json").value()); }
