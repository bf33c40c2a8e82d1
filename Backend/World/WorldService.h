#pragma once
#include "Maths/Random.h"
#include "World/Progress/ProgressStore.h"

class DayBuilder;

// The backend's side of the world: a learner's state, their day's content, and their actions. Content files are read at each
// call, so that a day can be written while the world runs. A call that throws has changed nothing.
class WorldService {
public:
    explicit WorldService(BackendSettings settings);

    Json State(std::int64_t userId);
    Json Content(std::int64_t userId, const Json& request);
    // Only the request's "forcedQuestKeys", within reach or not, with the next day that has them all.
    Json ForcedContent(std::int64_t userId, const Json& request);
    Json AdvanceDay(std::int64_t userId, const Json& request);
    Json Act(std::int64_t userId, const std::string& actionId, const Json& action);

    // From now on these folders, with all their quests, are everybody's day.
    void ServeFolders(std::vector<std::string> folders) { _fixedFolders = std::move(folders); }
    void ServeOnlyQuests(std::vector<std::string> questKeys) { _onlyQuests = std::move(questKeys); }

private:
    LearnerProgress LoadForToday(std::int64_t userId);
    void BeginDay(LearnerProgress& progress, std::int64_t day);
    bool IsInTutorial(const LearnerProgress& progress) const;
    std::vector<std::string> OnboardingSteps() const;
    DayBuilder Build(const std::vector<std::string>& folders) const;
    DayBuilder BuildDay(std::int64_t number) const;
    Json Serve(std::int64_t userId, LearnerProgress& progress, const Json& request, Json content, const std::string& occasion);
    Json FixedState() const;

    const BackendSettings _settings;
    ProgressStore _store;
    Random _random;
    std::vector<std::string> _fixedFolders;
    std::optional<std::vector<std::string>> _onlyQuests;
};
