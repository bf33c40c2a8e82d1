/*
 * Reads the state and result texts of quest entries as enums and checks the list as a whole.
 * TryParse answers yes or no for one entry, while TryValidate collects the problems of the list by
 * index; both want a result exactly when the state is Completed. Find returns the first match,
 * which is the sole one in a list that TryValidate has accepted.
 */
#include "PlayerState/QuestStateSnapshot.h"

#include "Foundation/Extensions.h"

#include <set>

#include <fmt/format.h>

namespace {

// None comes back for an unknown name as well as for None itself, so callers have one value to
// test for.
template <class E>
E ParseOrNone(const std::string& name) {
    return TryParseEnum<E>(name).value_or(E::None);
}

}  // namespace

bool QuestStateEntry::TryParse(QuestState& state, QuestResult& result) const {
    // Both outputs are written even when the answer is false, and the result stays None unless the
    // quest is completed.
    state = ParseOrNone<QuestState>(State);
    result = QuestResult::None;
    if (state == QuestState::None) return false;
    if (state != QuestState::Completed) return IsBlank(Result);
    result = ParseOrNone<QuestResult>(Result);
    return result != QuestResult::None;
}

const QuestStateEntry* QuestStateSnapshot::Find(const std::string& questKey, const std::string& questInstanceId) const {
    if (!Entries) return nullptr;
    for (const auto& entry : *Entries)
        if (entry && entry->QuestKey == questKey && entry->QuestInstanceId == questInstanceId) return &*entry;
    return nullptr;
}

bool QuestStateSnapshot::TryValidate(std::string& errorMessage) const {
    errorMessage.clear();
    if (!Entries) {
        errorMessage = "The KivoWorld quest state omitted entries";
        return false;
    }
    std::vector<std::string> problems;
    std::set<std::pair<std::string, std::string>> seen;
    for (std::size_t i = 0; i < Entries->size(); ++i) {
        const auto path = fmt::format("entries[{}]", i);
        const auto& entry = (*Entries)[i];
        if (!entry) {
            problems.push_back(path + " is null");
            continue;
        }
        // Binds by position, so the names have to follow the order of the members in
        // QuestStateEntry.
        const auto& [key, instance, stateName, resultName, retryCount] = *entry;
        // A key may repeat with different instances: "a" with "1" and "a" with "2" pass, but a
        // second "a" with "1" is a duplicate.
        if (IsBlank(key))
            problems.push_back(path + ".questKey is empty");
        else if (!seen.emplace(key, instance).second)
            problems.push_back(instance.empty()
                                   ? fmt::format("{}.questKey duplicates '{}'", path, key)
                                   : fmt::format("{}.questInstanceId duplicates '{}' for questKey '{}'", path, instance, key));

        const auto state = ParseOrNone<QuestState>(stateName);
        if (state == QuestState::None) problems.push_back(fmt::format("{}.state is invalid ('{}')", path, stateName));
        if (retryCount < 0) problems.push_back(path + ".retryCount must be nonnegative");
        // Gives at most one complaint about the result. If the state is unknown, nobody can say
        // whether a result belongs to it, so just its name is checked.
        if (state == QuestState::Completed && IsBlank(resultName))
            problems.push_back(path + ".result is required when completed");
        else if (state != QuestState::None && state != QuestState::Completed && !IsBlank(resultName))
            problems.push_back(path + ".result is only valid when completed");
        else if (!IsBlank(resultName) && ParseOrNone<QuestResult>(resultName) == QuestResult::None)
            problems.push_back(fmt::format("{}.result is invalid ('{}')", path, resultName));
    }
    if (!problems.empty())
        errorMessage = fmt::format("The KivoWorld quest state contained invalid entries: {}", fmt::join(problems, "; "));
    return problems.empty();
}
