#pragma once
#include "Tasks/Task.h"
#include "Tweens/Ease.h"
#include "Tweens/TweenState.h"

// A motion under way. Keep it to steer the motion, or forget it: it plays by itself.
// On an empty one, and on one that has ended, every operation does nothing.
class Tween {
public:
    using Callback = TweenState::Callback;

    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

    // Settings, usually right after it was made.
    Tween SetLoops(int loops, LoopKind kind = LoopKind::Restart) const;  // −1 is endless
    Tween SetDelay(double seconds) const;                                // once, before the first loop
    Tween SetPass(TweenPass pass, bool ignoresTimeScale = false) const;
    Tween IgnoreTimeScale() const { return SetPass(TweenPass::Normal, true); }
    Tween Keep(bool keep = true) const;  // stays alive after its end, so that it can be played again
    Tween SetOwner(const Living& owner) const;
    // One start for each end: it starts when it sets out from either end, and ends at the other or where it came from.
    Tween OnStart(Callback callback) const;
    Tween OnComplete(Callback callback) const;  // at the end
    Tween OnRewind(Callback callback) const;    // back at the start

    bool IsAlive() const { return _state && _state->IsAlive(); }
    bool IsPlaying() const { return _state && _state->IsPlaying(); }
    bool IsComplete() const { return _state && _state->IsComplete(); }
    bool IsBackwards() const { return _state && _state->IsBackwards(); }
    int Loops() const { return _state ? _state->Loops() : 0; }
    int CompletedLoops() const { return _state ? _state->CompletedLoops() : 0; }
    double Length() const { return _state ? _state->Length() : 0; }  // of one loop

    // Seconds over all loops; below zero it waits to begin. Setting it shows that moment and runs no callbacks.
    double Position() const { return _state ? _state->Position() : 0; }
    void SetPosition(double seconds) const;
    // At speed 0 it stands still and costs no time.
    double Speed() const { return _state ? _state->Speed() : 0; }
    void SetSpeed(double speed) const;

    void PlayForward() const;
    void PlayBackwards() const;
    void Pause() const;
    void Rewind(bool includeDelay = true) const;
    void Restart() const;
    void Complete(bool withCallbacks = true) const;  // jumps to the end; an endless one to that of its loop
    void Cancel() const;                             // stays where it is

    // Each also ends when the motion is cancelled. Cancelling the wait cancels the motion.
    Task<> Ended(CancelToken token) const;
    Task<> UntilLoops(int completedLoops, CancelToken token) const;

protected:
    friend class Sequence;
    friend class Tweens;
    std::shared_ptr<TweenState> _state;
};
