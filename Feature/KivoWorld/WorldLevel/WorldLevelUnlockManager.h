/*
 * Holds what lies between gaining an unlock and showing it: announcements add ids to a pending
 * set, and MarkPresented takes them out. A starting score raises Withdrawn in place of
 * announcements. Changed is raised last in either case, so its listeners find the pending set up
 * to date.
 */
#pragma once
#include "Messaging/MessageChannel.h"
#include "WorldLevel/WorldLevelSignals.h"

#include <set>

class IKivoWorldTrackingCoordinator;
class IWorldScoreManager;

// Announces the unlocks of each level that is gained, and remembers which of them have yet to be revealed.
class WorldLevelUnlockManager final : public Living, public IWorldLevelUnlocks {
public:
    WorldLevelUnlockManager(const IWorldLevelDefinitions& levels, const IWorldScoreManager& score,
                            ISubscriber<WorldScoreChangedSignal>& scoreChanged, IPublisher<ContentUnlockedSignal>& unlocked,
                            IKivoWorldTrackingCoordinator& tracking);

    bool IsUnlocked(const std::string& unlockId) const override;
    // A pending id whose level has been lost stays in the set, but isn't revealed until the level
    // is regained.
    bool ShouldReveal(const std::string& unlockId) const override {
        return _revealPending.contains(unlockId) && IsUnlocked(unlockId);
    }
    void MarkPresented(const std::string& unlockId) override { _revealPending.erase(unlockId); }
    Event<>& Withdrawn() override { return _withdrawn; }
    Event<WorldScoreChangedSignal>& Changed() override { return _changed; }

private:
    void OnScoreChanged(const WorldScoreChangedSignal& signal);
    void AnnounceUnlocksForLevel(int level, int progressionTotal);
    void Track(const UnlockDefinition& unlock, int progressionTotal);

    const IWorldLevelDefinitions& _levels;
    const IWorldScoreManager& _score;
    IPublisher<ContentUnlockedSignal>& _unlocked;
    IKivoWorldTrackingCoordinator& _tracking;

    std::set<std::string> _revealPending;
    // Empty until the first signal, so that the levels below it aren't taken for gains.
    std::optional<int> _announcedLevel;
    Event<> _withdrawn;
    Event<WorldScoreChangedSignal> _changed;
};
