#pragma once
#include <cstdint>
#include <string>

class Preferences;

struct DailySessionStats {
    std::int64_t Xp = 0;
    int WordsUsed = 0;
    bool operator==(const DailySessionStats&) const = default;
};

// Keeps the counts of one day for each learner and course.
class IDailySessionStatsStore {
public:
    virtual ~IDailySessionStatsStore() = default;
    // Zeros unless that day is the one that was saved last.
    virtual DailySessionStats Load(std::int64_t userId, const std::string& courseId, const std::string& dayId) const = 0;
    virtual void Save(std::int64_t userId, const std::string& courseId, const std::string& dayId, DailySessionStats stats) = 0;
};

class DailySessionStatsStore final : public IDailySessionStatsStore {
public:
    explicit DailySessionStatsStore(Preferences& preferences) : _preferences(preferences) {}

    DailySessionStats Load(std::int64_t userId, const std::string& courseId, const std::string& dayId) const override;
    void Save(std::int64_t userId, const std::string& courseId, const std::string& dayId, DailySessionStats stats) override;

private:
    Preferences& _preferences;
};
