#include "Tasks/Outcome.h"

Outcome::~Outcome() {
    if (_failure && !_isHeard && _loop && _loop->Target) _loop->Target->Report(_failure);
}

void Outcome::Fail(std::exception_ptr why) {
    _failure = std::move(why);
    if (const auto* loop = Loop::Current()) _loop = loop->Handle();
    try {
        std::rethrow_exception(_failure);
    } catch (const Cancelled&) { _isHeard = _isCancelled = true; } catch (...) {
        _isHeard = false;
    }
}

std::coroutine_handle<> Outcome::Finish() {
    _isDone = true;
    while (!_waits.IsAlone()) {
        auto& wait = static_cast<Wait&>(*_waits.Next);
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
