#pragma once
#include "Tasks/Wait.h"

#include <exception>
#include <memory>
#include <optional>

// The state that a task shares with its handles: whether it has ended, its failure, and its waiters.
class Outcome {
public:
    Outcome() = default;
    Outcome(const Outcome&) = delete;
    ~Outcome();  // reports an unobserved exception

    bool IsDone() const { return _isDone; }
    bool IsCancelled() const { return _isCancelled; }
    bool HasFailed() const { return _failure && !_isCancelled; }

    // The loop reports the failure if nobody awaits it.
    void Fail(std::exception_ptr why, const Loop* loop = Loop::Current());

    // Resumes the waiters in order, all but the last, which the caller resumes: a chain of tasks needs no stack.
    [[nodiscard]] std::coroutine_handle<> Finish();
    // Ends without a result. The waiters resume with Cancelled in the next step.
    void Cancel();

    void Add(Wait& wait) { wait.Join(_waits); }
    void RethrowFailure() {
        _isObserved = true;
        if (_failure) std::rethrow_exception(_failure);
    }

private:
    Link _waits;
    std::exception_ptr _failure;
    std::shared_ptr<LoopHandle> _loop;  // set only by a failure
    bool _isDone = false, _isObserved = false, _isCancelled = false;
};

template <class T>
struct Result : Outcome {
    std::optional<T> Value;
};
template <>
struct Result<void> : Outcome {};
