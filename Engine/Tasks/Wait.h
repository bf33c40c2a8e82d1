#pragma once
#include "Loop/Loop.h"
#include "Tasks/CancelToken.h"
#include "Tasks/RunningTask.h"

#include <coroutine>

// One suspended co_await. It lies in the waiting frame, so that cancelling it can take it out of its list.
class Wait : public LoopEntry {
public:
    bool IsDue() override { return true; }
    void Resume() final { _frame.resume(); }

protected:
    template <class>
    friend class Completion;
    friend class Outcome;

    template <class Promise>
    void Suspend(std::coroutine_handle<Promise> frame) {
        _frame = frame;
        if constexpr (requires { frame.promise().Running; })
            _loop = frame.promise().Running.Owner;
        else
            _loop = Loop::Current();
    }

    // Resumes with Cancelled in the loop's next step, never inside the call that cancels.
    void CancelLater() {
        _isCancelled = true;
        NotBefore = 0;
        _loop->Add(*this, Phase::Routines);
    }

    std::coroutine_handle<> _frame;
    Loop* _loop = nullptr;
    bool _isCancelled = false;
    bool _resumesLater = false;
};
