#pragma once
#include "Tasks/Promise.h"

#include <stdexcept>

// A coroutine that starts at once and runs until its first real wait. It can be stored, and awaited later and by several.
//
//   Task<bool> Door::Knock(int times) {
//       for (int i = 0; i < times; ++i) co_await Delay(0.3, Ended());  // throws Cancelled once the door is destroyed
//       co_return _isAnswered;
//   }
//
//   const bool isAnswered = co_await door.Knock(3);  // or, without waiting: door.Knock(3).Forget();
//
// Parameters are values or Living objects. A lambda says [x](this auto) -> Task<>, and captures neither `this` nor a
// reference. Keep no reference into a container across a wait. The reasons are in docs/tasks-and-lifetimes.md.
template <class T = void>
class [[nodiscard]] Task {
public:
    class Awaiter;

    Awaiter operator co_await() const& {
        static_assert(std::is_void_v<T> || std::copy_constructible<T>, "std::move the task to take its result");
        return {_result, {}, false};
    }
    Awaiter operator co_await() && { return {std::move(_result), {}, true}; }

    // Only this wait ends when the token is cancelled; the task runs on.
    Awaiter Until(const CancelToken& token) const { return {_result, token, false}; }
    // Resumes in the next step, not inside the call that finishes the task.
    Awaiter Later(const CancelToken& token) const { return {_result, token, false, true}; }

    bool IsDone() const { return _result->IsDone(); }
    bool IsCancelled() const { return _result->IsCancelled(); }
    bool HasFailed() const { return _result->HasFailed(); }
    void Forget() const {}  // fire and forget; a failure is still reported

private:
    template <class, std::size_t>
    friend struct Promise;
    template <class>
    friend class Completion;

    explicit Task(std::shared_ptr<Result<T>> result) : _result(std::move(result)) {}
    std::shared_ptr<Result<T>> _result;
};

template <class T>
class Task<T>::Awaiter : public Wait {
public:
    Awaiter(std::shared_ptr<Result<T>> result, const CancelToken& token, bool mayMove, bool resumesLater = false)
        : _result(std::move(result)), _token(token), _mayMove(mayMove) {
        _resumesLater = resumesLater;
    }

    bool await_ready() const { return _result->IsDone() || _token.IsCancelled(); }

    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> frame) {
        if constexpr (requires { frame.promise().Shared; })
            if (static_cast<Outcome*>(frame.promise().Shared.get()) == _result.get())
                throw std::logic_error("A task waits for itself");
        Suspend(frame);
        _result->Add(*this);
        _onCancel.Watch(_token, [this] { CancelLater(); });
    }

    T await_resume() {
        _onCancel.Dispose();  // the expression may go on to another wait, which the token doesn't end
        if (_isCancelled || !_result->IsDone()) throw Cancelled();
        _result->RethrowFailure();
        if constexpr (std::is_void_v<T>)
            return;
        else if constexpr (!std::copy_constructible<T>)
            return std::move(*_result->Value);  // NOLINT(bugprone-branch-clone)
        else if (_mayMove && _result.use_count() == 1)
            return std::move(*_result->Value);
        else
            return *_result->Value;
    }

private:
    std::shared_ptr<Result<T>> _result;
    CancelToken _token;
    CancelCallback _onCancel;
    bool _mayMove;
};

// The rest of what a coroutine needs.
#include "Loop/Waits.h"
#include "Tasks/Completion.h"
#include "Tasks/Quietly.h"
