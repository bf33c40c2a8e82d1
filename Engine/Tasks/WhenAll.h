#pragma once
#include "Tasks/Task.h"

#include <vector>

// Ends when all have ended, or as soon as one fails. The others run on in either case.
Task<> WhenAll(std::vector<Task<>> tasks);

template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
    std::vector<Task<>> ends;
    for (const auto& task : tasks) ends.push_back([task](this auto) -> Task<> { co_await task; }());
    co_await WhenAll(std::move(ends));
    std::vector<T> results;
    for (auto& task : tasks) results.push_back(co_await std::move(task));
    co_return results;
}

// Ends with the first one that ends, and says which it was; fails if that one failed. The others run on.
Task<std::size_t> WhenAny(std::vector<Task<>> tasks);

// Cancels the source when the time has passed, unless `stopped` is cancelled first.
Task<> CancelAfterDelay(CancelSource source, double seconds, Clock clock, CancelToken stopped);

struct TimedOut : std::runtime_error {
    TimedOut() : std::runtime_error("timed out") {}
};

// Waits no longer than that; then fails with TimedOut. The task itself runs on.
template <class T>
Task<T> WithTimeout(Task<T> task, double seconds, Clock clock = Clock::Unscaled) {
    struct Timer {
        ~Timer() { Stopped.Cancel(); }
        CancelSource TooLate, Stopped;
    } timer;
    CancelAfterDelay(timer.TooLate, seconds, clock, timer.Stopped).Forget();
    try {
        co_return co_await task.Until(timer.TooLate);
    } catch (const Cancelled&) {
        if (task.IsCancelled()) throw;
    }
    throw TimedOut();
}

// Ends, without an error, in the step after the token was cancelled.
Task<> UntilCancelled(CancelToken token);
