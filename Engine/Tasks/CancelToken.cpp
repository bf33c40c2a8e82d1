/*
 * Shares one state between a source and its tokens: a flag, a ring of callbacks, links to other
 * tokens and a timer. Watch joins the ring, and Cancel sets the flag and then empties the ring.
 * Linked tokens and the timer both end in the same Cancel.
 */
#include "Tasks/CancelToken.h"

#include "Loop/Loop.h"
#include "Tasks/Guarded.h"

#include <utility>
#include <vector>

struct CancelToken::State : std::enable_shared_from_this<State> {
    Link Callbacks;
    std::atomic<bool> IsCancelled = false;
    std::vector<std::unique_ptr<CancelCallback>> Others;
    std::unique_ptr<LoopEntry> Timer;
};

namespace {

struct CancelTimer : LoopEntry {
    // At unscaled time 12 with 3 seconds to wait, it is due at 15.
    CancelTimer(const Clocks& clocks, double seconds, std::function<void()> run)
        : _clocks(clocks), _due(clocks.Unscaled() + seconds), _run(std::move(run)) {}

    bool IsDue() override { return _clocks.HasReached(_due, _clocks.Unscaled()); }
    // The function is moved out first, because a callback may call CancelAfter, which destroys
    // this timer while it runs.
    void Resume() override { std::exchange(_run, {})(); }

private:
    const Clocks& _clocks;
    double _due;
    std::function<void()> _run;
};

}  // namespace

bool CancelToken::IsCancelled() const { return _state && _state->IsCancelled; }

void CancelCallback::Watch(const CancelToken& token, std::function<void()> run) {
    Dispose();
    if (!token._state) return;
    // Runs inside this call and never joins the ring, so what it throws goes to the caller.
    if (token.IsCancelled()) return run();
    _run = std::move(run);
    Join(token._state->Callbacks);
}

void CancelCallback::Dispose() {
    Leave();
    _run = {};
}

// Wraps an existing state, so that the lambdas below can hold a plain pointer. A shared one would
// make the state own itself and never be freed.
CancelSource::CancelSource(State& state) { _state = state.shared_from_this(); }

CancelSource::CancelSource() { _state = std::make_shared<State>(); }

CancelSource::CancelSource(std::initializer_list<CancelToken> others) : CancelSource() {
    // The callbacks belong to the state, so they never outlive what they point to.
    for (const auto& other : others)
        _state->Others.push_back(
            std::make_unique<CancelCallback>(other, [state = _state.get()] { CancelSource(*state).Cancel(); }));
}

void CancelSource::Cancel() {
    const auto state = _state;  // a callback may destroy this source
    // Set before the callbacks run, so one that watches this token again runs at once instead of
    // joining the ring.
    state->IsCancelled = true;
    // Starts from the first link each time, as a callback may remove others. Each leaves before it
    // runs, so a nested Cancel can't run it twice.
    while (!state->Callbacks.IsAlone()) {
        auto& callback = static_cast<CancelCallback&>(*state->Callbacks.Next);
        callback.Leave();
        const auto run = std::exchange(callback._run, {});
        Guarded(run);
    }
}

void CancelSource::CancelAfter(double seconds) {
    auto* loop = Loop::Current();
    _state->Timer =
        std::make_unique<CancelTimer>(loop->Time(), seconds, [state = _state.get()] { CancelSource(*state).Cancel(); });
    loop->Add(*_state->Timer, Phase::Routines);
}
