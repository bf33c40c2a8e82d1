#pragma once
#include "Dialogue/IEntryPointFilter.h"

class IPlayerStateReader;
class WorldActionQueue;

// While the backend has yet to confirm that a quest was accepted or completed, its state in the journal is the old one. Whoever
// went by that would offer the same task again, so nobody speaks of the quest until then. While the player state is read anew,
// that may be any quest.
class UndecidedQuests final : public IEntryPointFilter {
public:
    UndecidedQuests(const WorldActionQueue& actions, const IPlayerStateReader& playerState)
        : _actions(actions), _playerState(playerState) {}
    bool IsHeldBack(const std::string& condition) const override;

private:
    const WorldActionQueue& _actions;
    const IPlayerStateReader& _playerState;
};
