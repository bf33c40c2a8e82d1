/*
 * Keeps a learner's XP and word count for a course in three preferences that share a key prefix.
 * The day is a stored value and not part of the key, so saving another day replaces the last one.
 */
#include "Session/DailySessionStatsStore.h"

#include "Foundation/Extensions.h"
#include "Storage/Preferences.h"

#include <fmt/format.h>

namespace {

std::string StatsKeyPrefix(std::int64_t userId, const std::string& courseId) {
    return fmt::format("KivoWorld.DailySessionStats.{}.{}", userId, courseId);
}

}  // namespace

DailySessionStats DailySessionStatsStore::Load(std::int64_t userId, const std::string& courseId, const std::string& dayId) const {
    const std::string prefix = StatsKeyPrefix(userId, courseId);
    if (_preferences.Get(prefix + ".day").Text() != dayId) return {};
    // Missing or unreadable XP text counts as 0.
    return {TryParseLong(_preferences.Get(prefix + ".xp").Text()).value_or(0),
            int(_preferences.Get(prefix + ".words").Number(0))};
}

void DailySessionStatsStore::Save(std::int64_t userId, const std::string& courseId, const std::string& dayId,
                                  DailySessionStats stats) {
    const std::string prefix = StatsKeyPrefix(userId, courseId);
    _preferences.Set(prefix + ".day", dayId);
    // Written as text because Load parses it back as a 64-bit number.
    _preferences.Set(prefix + ".xp", std::to_string(stats.Xp));
    _preferences.Set(prefix + ".words", stats.WordsUsed);
}
