/*
 * Fits the engine's Sequence to the sequencer's ISequence. What it has in common with single
 * tweens comes from TweenLibraryTween, and it adds the timeline, speed, direction, loops and
 * waiting. It keeps no state beside the inherited _tween, so its getters read the engine's present
 * values.
 */
#pragma once
#include "AnimSequencer/Abstraction/ISequence.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryTween.h"
#include "Tweens/Sequence.h"

class TweenLibrarySequence final : public TweenLibraryTween<ISequence, Sequence> {
public:
    using TweenLibraryTween::TweenLibraryTween;

    ISequence& InsertCallback(float atPosition, Callback callback) override;
    ISequence& PrependCallback(Callback callback) override;
    ISequence& SetAutoKill(bool autoKill) override;
    ISequence& SetTarget(const Living& target) override;
    ISequence& SetUpdate(AnimUpdateType updateType, bool isIndependentUpdate) override;
    ISequence& OnRewind(Callback callback) override;
    ISequence& Insert(float atPosition, ITweener& tweener) override;

    void PlayForward() override { _tween.PlayForward(); }
    void PlayBackwards() override { _tween.PlayBackwards(); }
    void Rewind(bool includeDelay) override { _tween.Rewind(includeDelay); }
    /* The engine counts in double and may report a position below zero, which the interface shows
       as 0: -0.5 reads as 0. */
    float FullPosition() const override { return static_cast<float>(std::max(_tween.Position(), 0.0)); }
    /* A negative position is passed on as it is, unlike in the getter. */
    void SetFullPosition(float position) override { _tween.SetPosition(position); }
    float TimeScale() const override { return static_cast<float>(_tween.Speed()); }
    void SetTimeScale(float timeScale) override { _tween.SetSpeed(timeScale); }
    bool IsBackwards() const override { return _tween.IsBackwards(); }
    void Restart() override { _tween.Restart(); }
    float Length() const override { return static_cast<float>(_tween.Length()); }
    bool IsAlive() const override { return _tween.IsAlive(); }
    int Loops() const override { return _tween.Loops(); }
    int CompletedLoops() const override { return _tween.CompletedLoops(); }
    /* The interface has no parameter for cancelling, so neither of the two waits can be given one. */
    Task<> WaitForElapsedLoops(int elapsedLoops) override { return _tween.UntilLoops(elapsedLoops, Uncancellable); }
    Task<> WaitForCompletion() override { return _tween.Ended(Uncancellable); }
};
