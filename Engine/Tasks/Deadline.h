#pragma once
#include "Tasks/WhenAll.h"

// A token that is cancelled with another one, or when its time is up. Unlike WithTimeout, it stops the work that was given it.
//
//   const Deadline deadline(10, Clock::Game, token);
//   if (!co_await Quietly(Download(deadline)) && deadline.HasPassed()) ShowTimeout();
class Deadline {
public:
    Deadline(double seconds, Clock clock, const CancelToken& token) : _either({_timeIsUp, token}) {
        CancelAfterDelay(_timeIsUp, seconds, clock, _stopped).Forget();
    }
    Deadline(const Deadline&) = delete;
    ~Deadline() { _stopped.Cancel(); }

    bool HasPassed() const { return _timeIsUp.IsCancelled(); }
    operator CancelToken() const { return _either.Token(); }

private:
    CancelSource _timeIsUp, _stopped, _either;
};
