/*
 * Keeps one sorted set of message types for the whole process, behind a mutex.
 */
#include "Lifecycle/ActivityMessageTypes.h"

#include <mutex>
#include <set>

namespace {

std::mutex lock;  // modules may run on several threads
std::set<std::string> known;

}  // namespace

void ActivityMessageTypes::Add(const std::vector<std::string>& types) {
    const std::lock_guard guard(lock);
    known.insert(types.begin(), types.end());
}

bool ActivityMessageTypes::IsUnknown(const std::string& type) {
    const std::lock_guard guard(lock);
    if (known.contains(type)) return false;
    // "Chess.Move" gives "Chess.", and the first entry not below that shows whether the activity
    // has any. If it has none, the answer is false.
    const std::string activity = type.substr(0, type.find('.') + 1);
    const auto next = known.lower_bound(activity);
    return next != known.end() && next->starts_with(activity);
}
