/*
 * Passes calls on a handle to the TweenState that its copies share, and does nothing on an empty
 * handle. Settings return another handle to the same state, so that they can be chained. The waits
 * end once the state has died or come far enough.
 */
#include "Tweens/Tween.h"

namespace {

// Works on a copy: a callback may drop the last other handle.
template <class Action>
void With(std::shared_ptr<TweenState> state, Action action) {
    if (state) action(*state);
}

// Parameters are taken by value, since a coroutine may outlive its caller's arguments.
Task<> WaitFor(std::shared_ptr<TweenState> state, std::function<bool(const TweenState&)> hasCome, CancelToken token) {
    // A tween that isn't kept is killed once it completes, so its death ends the wait as well. One
    // that has run back to its start is alive and not complete, so Ended goes on waiting.
    const auto isOver = [state, hasCome] { return !state || !state->IsAlive() || hasCome(*state); };
    if (isOver()) co_return;
    try {
        co_await WaitUntil(isOver, token);
    } catch (const Cancelled&) {
        // The state can't be null here, as isOver would have ended the wait before.
        state->Kill();
        throw;
    }
}

}  // namespace

Tween Tween::SetLoops(int loops, LoopKind kind) const {
    With(_state, [=](TweenState& state) { state.SetLoops(loops, kind); });
    return *this;
}
Tween Tween::SetDelay(double seconds) const {
    With(_state, [=](TweenState& state) { state.SetDelay(seconds); });
    return *this;
}
Tween Tween::SetPass(TweenPass pass, bool ignoresTimeScale) const {
    With(_state, [=](TweenState& state) { state.SetPass(pass, ignoresTimeScale); });
    return *this;
}
Tween Tween::Keep(bool keep) const {
    With(_state, [=](TweenState& state) { state.Keep(keep); });
    return *this;
}
Tween Tween::SetOwner(const Living& owner) const {
    // Capturing by reference is enough, because With runs the action before it returns.
    With(_state, [&](TweenState& state) { state.SetOwner(owner); });
    return *this;
}
Tween Tween::OnStart(Callback callback) const {
    // Kill drops the callbacks and Tells would create new ones, so a dead state must be left
    // alone.
    if (IsAlive()) _state->Tells().OnStart = std::move(callback);
    return *this;
}
Tween Tween::OnComplete(Callback callback) const {
    if (IsAlive()) _state->Tells().OnComplete = std::move(callback);
    return *this;
}
Tween Tween::OnRewind(Callback callback) const {
    if (IsAlive()) _state->Tells().OnRewind = std::move(callback);
    return *this;
}

void Tween::SetPosition(double seconds) const {
    With(_state, [=](TweenState& state) { state.SetPosition(seconds); });
}
void Tween::SetSpeed(double speed) const {
    With(_state, [=](TweenState& state) { state.SetSpeed(speed); });
}
void Tween::PlayForward() const {
    With(_state, [](TweenState& state) { state.Play(false); });
}
void Tween::PlayBackwards() const {
    With(_state, [](TweenState& state) { state.Play(true); });
}
void Tween::Pause() const {
    With(_state, [](TweenState& state) { state.Pause(); });
}
void Tween::Rewind(bool includeDelay) const {
    With(_state, [=](TweenState& state) { state.Rewind(includeDelay); });
}
void Tween::Restart() const {
    With(_state, [](TweenState& state) { state.Restart(); });
}
void Tween::Complete(bool withCallbacks) const {
    With(_state, [=](TweenState& state) { state.Complete(withCallbacks); });
}
void Tween::Cancel() const {
    With(_state, [](TweenState& state) { state.Kill(); });
}

Task<> Tween::Ended(CancelToken token) const { return WaitFor(_state, &TweenState::IsComplete, std::move(token)); }
// With loops of 2 seconds, a wait for two completed loops ends at position 4, or at once if that
// has already been reached.
Task<> Tween::UntilLoops(int completedLoops, CancelToken token) const {
    return WaitFor(_state, [=](const TweenState& state) { return state.CompletedLoops() >= completedLoops; }, std::move(token));
}
