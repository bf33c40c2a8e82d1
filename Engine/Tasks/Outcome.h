#pragma once
#include "Tasks/Wait.h"

#include <exception>
#include <memory>
#include <optional>

// What a task leaves behind: shared, so that many can wait for it and the task can be stored.
class Outcome {
public:
    Outcome() = default;
    Outcome(const Outcome&) = delete;
    ~Outcome();  // reports a failure that nobody asked for

    bool IsDone() const { return _isDone; }
    bool IsCancelled() const { return _isCancelled; }
    bool HasFailed() const { return _failure && !_isCancelled; }

    void Fail(std::exception_ptr why);

    // Resumes the waiters in order, all but the last, which the caller resumes: a chain of tasks needs no stack.
    [[nodiscard]] std::coroutine_handle<> Finish();
    // Ends without a result. The waiters resume with Cancelled in the next step.
    void Cancel();

    void Add(Wait& wait) { wait.Join(_waits); }
    void RethrowFailure() {
        _isHeard = true;
        if (_failure) std::rethrow_exception(_failure);
    }

private:
    Link _waits;
    std::exception_ptr _failure;
    std::shared_ptr<LoopHandle> _loop;  // only of a failure
    bool _isDone = false, _isHeard = false, _isCancelled = false;
};

template <class T>
struct Result : Outcome {
    std::optional<T> Value;
};
template <>
struct Result<void> : Outcome {};
