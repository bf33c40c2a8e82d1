/*
 * Implements the part of the sequencer's interfaces that doesn't depend on the kind of tween.
 * Interface is the abstract class to fill in and Played the engine's type behind it, which is how
 * ISequence goes with Sequence and ITweener with Tween. Configuring calls return the adapter for
 * chaining.
 */
#pragma once
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryConverters.h"
#include "Tweens/Tween.h"

// What sequences and tweeners have in common: each hands its calls to the engine's tween.
template <class Interface, class Played>
class TweenLibraryTween : public Interface {
public:
    explicit TweenLibraryTween(Played tween) : _tween(std::move(tween)) {}
    // TweenLibrarySequence::Insert needs the engine's own tween to put it into a sequence.
    const Played& Inner() const { return _tween; }

    ITween& SetLoops(int loops, AnimLoopType loopType) override {
        _tween.SetLoops(loops, TweenLibraryLoopTypeConverter::ToTweenLibrary(loopType));
        return *this;
    }
    ITween& SetDelay(float delay) override {
        _tween.SetDelay(delay);
        return *this;
    }
    ITween& OnComplete(ITween::Callback callback) override {
        _tween.OnComplete(std::move(callback));
        return *this;
    }
    ITween& OnStart(ITween::Callback callback) override {
        _tween.OnStart(std::move(callback));
        return *this;
    }
    void Kill(bool complete) override {
        // Must come before the cancelling. The flag is that of Complete below, here without
        // callbacks.
        if (complete) _tween.Complete(false);
        _tween.Cancel();
    }
    void Complete(bool withCallbacks) override { _tween.Complete(withCallbacks); }
    void Pause() override { _tween.Pause(); }
    bool IsPlaying() const override { return _tween.IsPlaying(); }
    bool IsComplete() const override { return _tween.IsComplete(); }

protected:
    Played _tween;
};
