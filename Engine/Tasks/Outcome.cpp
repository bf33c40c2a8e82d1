/*
 * Ends a task's shared state and wakes its waiters. A failure is stored before the end is marked,
 * so that waiters find it, and the destructor reports it if nobody has observed it.
 */
#include "Tasks/Outcome.h"

Outcome::~Outcome() {
    if (_failure && !_isObserved && _loop && _loop->Target) _loop->Target->Report(_failure);
}

void Outcome::Fail(std::exception_ptr why, const Loop* loop) {
    _failure = std::move(why);
    if (loop) _loop = loop->Handle();
    try {
        std::rethrow_exception(_failure);
    } catch (const Cancelled&) { _isObserved = _isCancelled = true; } catch (...) {
        _isObserved = false;
    }
}

std::coroutine_handle<> Outcome::Finish() {
    _isDone = true;
    while (!_waits.IsAlone()) {
        auto& wait = static_cast<Wait&>(*_waits.Next);
        // Leaves the list first: resuming may destroy the wait together with its frame, and the
        // IsAlone test below must see only those that remain.
        wait.Leave();
        if (wait._resumesLater)
            wait._loop->Add(wait, Phase::Routines);
        else if (_waits.IsAlone())
            return wait._frame;
        else
            wait._frame.resume();
    }
    return std::noop_coroutine();
}

void Outcome::Cancel() {
    Fail(std::make_exception_ptr(Cancelled()));
    _isDone = true;
    while (!_waits.IsAlone()) static_cast<Wait&>(*_waits.Next).CancelLater();
}
