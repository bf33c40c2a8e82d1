#pragma once
#include "Tasks/Link.h"

#include <atomic>
#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>

// Thrown out of a wait that was cancelled. A task that doesn't catch it ends without an error being reported.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

// Tells work that its result is no longer wanted. A default token is never cancelled.
class CancelToken {
public:
    bool IsCancelled() const;  // any thread
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }

protected:
    friend class CancelCallback;
    struct State;
    std::shared_ptr<State> _state;
};

// For a wait that goes on even after its object has ended: co_await Delay(1, Uncancellable).
inline const CancelToken Uncancellable;

// Runs once when its token is cancelled, at once if it was already. Destroying it unregisters the callback.
class CancelCallback : private Link {
public:
    CancelCallback() = default;
    CancelCallback(const CancelToken& token, std::function<void()> run) { Watch(token, std::move(run)); }

    void Watch(const CancelToken& token, std::function<void()> run);
    void Dispose();

private:
    friend class CancelSource;
    std::function<void()> _run;
};

// Cancels its token and all copies of it. Callbacks run inside Cancel() and may cancel again or dispose themselves.
class CancelSource : public CancelToken {
public:
    CancelSource();
    // Is cancelled as soon as one of the others is.
    explicit CancelSource(std::initializer_list<CancelToken> others);

    void Cancel();
    // Counts unscaled time. A later call replaces the earlier one.
    void CancelAfter(double seconds);
    CancelToken Token() const { return *this; }

private:
    explicit CancelSource(State& state);
};
