#pragma once
#include "Network/WorldActionRoute.h"

class Preferences;

// What learners have done and the backend has yet to confirm, kept in the preferences from visit to visit.
class UnconfirmedActions final {
public:
    explicit UnconfirmedActions(Preferences& preferences) : _preferences(preferences) {}

    void Keep(const WorldAction& action);  // in place of the one with its id, or one that says the same
    void Forget(const std::string& actionId);
    std::vector<WorldAction> Of(std::int64_t userId) const;  // in the order in which they were done

private:
    std::vector<WorldAction> ReadAll() const;
    void WriteAll(const std::vector<WorldAction>& actions);

    Preferences& _preferences;
};
