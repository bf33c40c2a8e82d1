// For code that must go on however a task ends.
#pragma once
#include "Foundation/KivoWorldLog.h"
#include "Logging/Failure.h"
#include "Tasks/Task.h"

#include <string>

// Waits for the task's end, and says whether it completed. Await the task itself afterwards, for its result or its failure:
//
//   const auto change = ChangeAsync(token);
//   co_await Settled(change);
//   co_await CleanUpAsync();
//   co_await change;
template <class T>
Task<bool> Settled(Task<T> task) {
    try {
        co_await task;
        co_return true;
    } catch (...) { co_return false; }
}

// The task's result, or an empty one if it was cancelled or failed. A failure is logged as "message: reason".
template <class T>
Task<T> LoggingFailure(Task<T> task, std::string message) {
    try {
        co_return co_await task;
    } catch (const Cancelled&) {  // NOLINT(bugprone-empty-catch): a cancellation is no error
    } catch (...) { KivoWorldLog.Error(Failure(std::current_exception(), message).Message); }
    co_return T();
}
