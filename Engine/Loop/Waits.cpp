/*
 * An exception from the condition is kept while the loop tests it, then rethrown in the waiting
 * coroutine.
 */
#include "Loop/Waits.h"

bool WaitUntil::IsDue() {
    if (_isCancelled) return true;
    try {
        return _condition();
    } catch (...) {
        _failure = std::current_exception();
        return true;
    }
}

void WaitUntil::await_resume() const {
    LoopWait::await_resume();
    if (_failure) std::rethrow_exception(_failure);
}
