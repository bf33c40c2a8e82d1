#pragma once
#include "Dialogue/IEntryPointFilter.h"

class WorldActionQueue;

// While the backend has yet to confirm that a quest was accepted or completed, its state in the journal is the old one. Whoever
// went by that would offer the same task again, so nobody speaks of the quest until then.
class UndecidedQuests final : public IEntryPointFilter {
public:
    explicit UndecidedQuests(const WorldActionQueue& actions) : _actions(actions) {}
    bool IsHeldBack(const std::string& condition) const override;

private:
    const WorldActionQueue& _actions;
};
