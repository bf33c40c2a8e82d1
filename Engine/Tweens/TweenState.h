#pragma once
#include "Tasks/Living.h"

#include <cstdint>
#include <functional>
#include <memory>

class Tweens;

// How a further loop begins: from the start, back the way it came, or where the last one ended.
enum class LoopKind : std::int32_t { Restart, Yoyo, Incremental };

// Which part of a frame moves a tween.
enum class TweenPass : std::int32_t { Normal, Late, Fixed, Manual };

// The shared state behind a Tween handle: its position, direction and callbacks.
// Positions are seconds over all loops; below zero is the delay, in which nothing is written.
class TweenState : public Dependent, public std::enable_shared_from_this<TweenState> {
public:
    using Callback = std::function<void()>;

    struct Callbacks {
        Callback OnStart, OnComplete, OnRewind;
    };

    explicit TweenState(Tweens& tweens) : _tweens(tweens) {}
    virtual ~TweenState() = default;
    void OnOwnerEnded() final { Kill(); }

    bool IsAlive() const { return _isAlive; }
    bool IsPlaying() const { return _isAlive && _isPlaying; }
    bool IsBackwards() const { return _isBackwards; }
    bool IsComplete() const { return !_isAtStart && _position >= End(); }
    double Position() const { return _position; }
    double Speed() const { return _speed; }
    int Loops() const { return _loops; }
    int CompletedLoops() const;
    virtual double Length() const = 0;  // of one loop; infinite if something in it is
    double End() const;                 // of all loops; infinite if they are

    void SetPosition(double position);
    void SetSpeed(double speed);
    void Play(bool backwards);
    void Pause() { _isPlaying = _isGliding = false; }
    void Rewind(bool includeDelay, bool tells = true);
    void Restart();
    void Complete(bool withCallbacks);
    void Kill();

    Callbacks& Tells();
    void SetOwner(const Living& owner);
    void SetLoops(int loops, LoopKind kind);
    void SetDelay(double delay);
    void SetPass(TweenPass pass, bool ignoresTimeScale);
    void Keep(bool keep) { _isKept = keep; }

protected:
    static constexpr double Rounding = 1e-6;  // sums of frame lengths miss round numbers by a hair

    virtual double FiniteLength() const { return Length(); }
    virtual void OnKilled() {}
    // The fast path, for steps in the middle of a tween's only loop. Returns false if Advance is needed instead.
    virtual bool Glide(double /*seconds*/) { return false; }

    struct Place {
        long Loop;
        double Time;  // since that loop began
    };
    // Which of its callbacks a move fires.
    enum class Fires { Nothing, OwnEnd, Everything };

    virtual void Begin() {}  // before anything is written: start values are read here
    // Shows the position. False if a callback changed what this tween does, so that the caller must leave it alone.
    virtual bool Pose(double from, double to, bool firesCallbacks) = 0;

    Place PlaceOf(double position) const;
    double ShiftOf(long loop) const { return _shift + (_loopKind == LoopKind::Incremental ? static_cast<double>(loop) : 0); }
    bool IsMirrored(long loop) const { return _loopKind == LoopKind::Yoyo && loop % 2 == 1; }
    bool HasMoved() const { return _position > 0 || IsComplete(); }
    void MoveTo(double position, Fires fires);
    bool Run(const Callback& callback);
    bool Tell(Callback Callbacks::* callback) { return !_callbacks || Run((*_callbacks).*callback); }

    double _position = 0, _speed = 1;
    bool _isBackwards = false;
    LoopKind _loopKind = LoopKind::Restart;
    int _changes = 0;

private:
    friend class Tweens;
    friend class SequenceState;

    bool WantsSteps() const { return _isAlive && _isPlaying && _speed > 0 && !_isNested; }
    bool BelongsTo(TweenPass pass) const { return WantsSteps() && _pass == pass; }
    void Advance(double seconds);
    void Wake();
    // Notes that the tween is being controlled from outside, perhaps by one of its own callbacks.
    int Change() {
        _isGliding = false;
        return ++_changes;
    }

    Tweens& _tweens;
    std::unique_ptr<Callbacks> _callbacks;
    int _loops = 1;
    TweenPass _pass = TweenPass::Normal;
    double _delay = 0;
    double _shift = 0;  // how often an incremental sequence around this has looped
    bool _ignoresTimeScale = false;
    bool _isKept = false;  // stays alive after its end
    bool _isAlive = true, _isPlaying = true, _isListed = false, _isNested = false;
    bool _hasBegun = false;
    bool _isUnderWay = false;  // has told that it started, and hasn't reached either end since
    bool _isAtStart = true;    // tells start from end in a tween of zero length
    bool _isGliding = false;   // on the fast path until something changes
};
