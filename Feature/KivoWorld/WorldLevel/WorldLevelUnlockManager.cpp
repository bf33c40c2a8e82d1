/*
 * Turns score changes into announcements of unlocks. Each signal moves the level last seen here,
 * and unless it brings a starting score, the unlocks of the levels gained since then are marked as
 * pending, published and tracked. Whether something is unlocked is worked out afresh from the
 * table and the current score.
 */
#include "WorldLevel/WorldLevelUnlockManager.h"

#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "WorldLevel/IWorldScoreManager.h"

namespace {

// Empty for an id that doesn't begin with the prefix.
std::string NameAfter(std::string_view prefix, const std::string& unlockId) {
    return unlockId.starts_with(prefix) ? unlockId.substr(prefix.size()) : "";
}

}  // namespace

WorldLevelUnlockManager::WorldLevelUnlockManager(const IWorldLevelDefinitions& levels, const IWorldScoreManager& score,
                                                 ISubscriber<WorldScoreChangedSignal>& scoreChanged,
                                                 IPublisher<ContentUnlockedSignal>& unlocked,
                                                 IKivoWorldTrackingCoordinator& tracking)
    : _levels(levels), _score(score), _unlocked(unlocked), _tracking(tracking) {
    scoreChanged.Subscribe(*this, [this](const WorldScoreChangedSignal& signal) { OnScoreChanged(signal); });
}

bool WorldLevelUnlockManager::IsUnlocked(const std::string& unlockId) const {
    // Answered before the table is asked, which would throw without levels.
    if (unlockId.empty()) return false;
    const auto level = _levels.TryGetUnlockLevel(unlockId);
    return level && _score.GetCurrentLevel() >= *level;
}

void WorldLevelUnlockManager::OnScoreChanged(const WorldScoreChangedSignal& signal) {
    // The first signal only sets the starting point. After that, a rise from 2 to 4 announces
    // levels 3 and 4. A fall announces nothing but lowers the starting point, so regained levels
    // are announced again.
    const auto before = std::exchange(_announcedLevel, signal.Level);
    if (signal.IsInitialForCourse)
        _withdrawn.Raise();
    else if (before)
        for (int level = *before + 1; level <= signal.Level; ++level) AnnounceUnlocksForLevel(level, signal.Level);
    _changed.Raise(signal);
}

void WorldLevelUnlockManager::AnnounceUnlocksForLevel(int level, int progressionTotal) {
    for (const auto& unlock : _levels.GetUnlocksAtLevel(level)) {
        if (unlock.UnlockId.empty()) continue;
        // Marked before the signal goes out, so a subscriber that asks ShouldReveal while handling
        // it finds the id pending.
        _revealPending.insert(unlock.UnlockId);
        _unlocked.Publish({unlock.UnlockId, unlock.UnlockType, unlock.CurrencyAmount, level});
        Track(unlock, progressionTotal);
    }
}

// The type and the prefix of the id both have to match. The total is the level that the whole
// change reached: in a rise from 2 to 4, a character of level 3 is tracked with 4.
void WorldLevelUnlockManager::Track(const UnlockDefinition& unlock, int progressionTotal) {
    const auto character = NameAfter(WorldLevelUnlockIds::CharacterPrefix, unlock.UnlockId);
    const auto building = NameAfter(WorldLevelUnlockIds::BuildingPrefix, unlock.UnlockId);
    if (unlock.UnlockType == UnlockType::Character && !character.empty())
        _tracking.TrackCharacterUnlock(character, progressionTotal);
    if (unlock.UnlockType == UnlockType::Building && !building.empty()) _tracking.TrackLocationUnlock(building);
}
