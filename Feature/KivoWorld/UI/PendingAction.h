#pragma once
#include "Tasks/Task.h"

#include <optional>
#include <utility>

// A presenter's wait for the learner's next action on a view. An action that nobody waits for is dropped.
template <class T = void>
class PendingAction {
public:
    // Replaces an earlier wait, which is cancelled.
    Task<T> WaitAsync(const CancelToken& token) { return Until(_completion.emplace().Result(), token); }
    bool IsAwaited() const { return _completion.has_value(); }

    template <class... Action>
    void Resolve(Action... action) {
        if (auto completion = std::exchange(_completion, std::nullopt)) completion->Complete(action...);
    }
    void Clear() { _completion.reset(); }

private:
    static Task<T> Until(Task<T> action, CancelToken token) { co_return co_await action.Until(token); }

    std::optional<Completion<T>> _completion;
};
