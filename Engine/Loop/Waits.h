#pragma once
#include "Tasks/Wait.h"

#include <functional>

// Base of the waits below. Each names its token, and throws Cancelled when that is cancelled: usually the object's Ended(), a
// component's WhileActive(), or Uncancellable for a wait that must go on whatever happens.
class LoopWait : public Wait {
public:
    bool await_ready() const { return _token.IsCancelled(); }

    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> frame) {
        Suspend(frame);
        Begin(_loop->Time());
        _loop->Add(*this, _phase);
        _onCancel.Watch(_token, [this] {
            _isCancelled = true;
            NotBefore = 0;
        });
    }

    void await_resume() const { _token.ThrowIfCancelled(); }

protected:
    explicit LoopWait(CancelToken token, Phase phase = Phase::Routines) : _token(std::move(token)), _phase(phase) {}
    virtual void Begin(const Clocks& clocks) { NotBefore = clocks.FrameNumber() + 1; }

private:
    CancelToken _token;
    CancelCallback _onCancel;
    Phase _phase;
};

// co_await NextFrame(token): never ends in the frame in which it began.
struct NextFrame : LoopWait {
    explicit NextFrame(CancelToken token, Phase phase = Phase::Routines) : LoopWait(std::move(token), phase) {}
};

// co_await AtPhase(Phase::EndOfFrame, token): in this frame, if that phase is still to come.
struct AtPhase : LoopWait {
    explicit AtPhase(Phase phase, CancelToken token) : LoopWait(std::move(token), phase) {}

protected:
    void Begin(const Clocks&) override {}
};

// co_await Delay(2, token): seconds, counted from the next frame.
class Delay : public LoopWait {
public:
    explicit Delay(double seconds, CancelToken token, Clock clock = Clock::Game)
        : LoopWait(std::move(token)), _seconds(seconds), _clock(clock) {}

    bool IsDue() override { return _isCancelled || Clocks::HasReached(_due, _clocks->At(_clock)); }

protected:
    void Begin(const Clocks& clocks) override {
        LoopWait::Begin(clocks);
        _clocks = &clocks;
        _due = clocks.At(_clock) + _seconds;
    }

private:
    double _seconds, _due = 0;
    Clock _clock;
    const Clocks* _clocks = nullptr;
};

// co_await WaitUntil([this] { return _isReady; }, token): tested once a frame, from the next frame on. An exception from the
// condition is thrown out of the wait.
class WaitUntil : public LoopWait {
public:
    explicit WaitUntil(std::function<bool()> condition, CancelToken token)
        : LoopWait(std::move(token)), _condition(std::move(condition)) {}

    bool IsDue() override;
    void await_resume() const;

private:
    std::function<bool()> _condition;
    std::exception_ptr _failure;
};
