/*
 * Stores the list of actions under one key of the preferences. Each method reads the list anew,
 * and a change writes it back whole, so there is no copy in memory that could differ from it. An
 * empty list removes the key.
 */
#include "Network/UnconfirmedActions.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/Record.h"
#include "Storage/Preferences.h"

#include <algorithm>

namespace {

constexpr const char* PreferencesKey = "KivoWorld.UnconfirmedActions";

// A quest may have been done again after a visit in which nothing got through. The learner's retries are counted.
bool IsSameDeed(const WorldAction& one, const WorldAction& other) {
    if (one.ActionId == other.ActionId) return true;
    // A second "quest_accepted" for the same user, course and quest matches the kept one despite
    // its new id, while two "quest_retry" both stay. Gems with different ids don't match either,
    // since their id is their subject.
    return one.UserId == other.UserId && one.Payload["courseId"] == other.Payload["courseId"] && one.Type == other.Type &&
           one.Type != "quest_retry" && one.Subject() == other.Subject();
}

}  // namespace

void UnconfirmedActions::Keep(const WorldAction& action) {
    auto actions = ReadAll();
    const auto earlier = std::ranges::find_if(actions, [&](const WorldAction& kept) { return IsSameDeed(kept, action); });
    // A replacement takes the earlier one's place in the list, so the order in which the actions
    // are sent again doesn't change.
    if (earlier == actions.end())
        actions.push_back(action);
    else
        *earlier = action;
    WriteAll(actions);
}

void UnconfirmedActions::Forget(const std::string& actionId) {
    auto actions = ReadAll();
    if (std::erase_if(actions, [&](const WorldAction& action) { return action.ActionId == actionId; }) > 0) WriteAll(actions);
}

std::vector<WorldAction> UnconfirmedActions::Of(std::int64_t userId) const {
    auto actions = ReadAll();
    std::erase_if(actions, [userId](const WorldAction& action) { return action.UserId != userId; });
    return actions;
}

std::vector<WorldAction> UnconfirmedActions::ReadAll() const {
    const Json& kept = _preferences.Get(PreferencesKey);
    if (!kept.HasValue()) return {};
    try {
        return FromJson<std::vector<WorldAction>>(kept);
    } catch (const JsonError& error) {
        // A list that can't be read counts as empty, and the next Keep writes a new one in its
        // place.
        KivoWorldLog.Error(std::string("The unconfirmed actions in the preferences can't be read: ") + error.what());
        return {};
    }
}

void UnconfirmedActions::WriteAll(const std::vector<WorldAction>& actions) {
    if (actions.empty())
        _preferences.Remove(PreferencesKey);
    else
        _preferences.Set(PreferencesKey, ToJson(actions));
}
