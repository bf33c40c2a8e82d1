#pragma once
#include "AnimSequencer/Abstraction/ITweener.h"
#include "Tasks/Task.h"

// Tweens and callbacks on one timeline.
struct ISequence : virtual ITween {
    virtual ISequence& InsertCallback(float atPosition, Callback callback) = 0;
    virtual ISequence& PrependCallback(Callback callback) = 0;  // ahead of everything else at the start
    virtual ISequence& SetAutoKill(bool autoKill) = 0;          // false: it can be played again
    virtual ISequence& SetTarget(const Living& target) = 0;     // ends with it
    virtual ISequence& SetUpdate(AnimUpdateType updateType, bool isIndependentUpdate) = 0;
    virtual ISequence& OnRewind(Callback callback) = 0;
    virtual void PlayForward() = 0;
    virtual void PlayBackwards() = 0;
    virtual void Rewind(bool includeDelay) = 0;
    virtual float FullPosition() const = 0;  // over all loops
    virtual void SetFullPosition(float position) = 0;
    virtual float TimeScale() const = 0;
    virtual void SetTimeScale(float timeScale) = 0;
    virtual bool IsBackwards() const = 0;
    virtual void Restart() = 0;
    virtual int Loops() const = 0;
    virtual int CompletedLoops() const = 0;
    virtual Task<> WaitForElapsedLoops(int elapsedLoops) = 0;
    virtual Task<> WaitForCompletion() = 0;
    virtual float Length() const = 0;  // of one loop; infinite if something in it is
    virtual bool IsAlive() const = 0;  // false once it was killed, as it also is when something in it fails
    // The tween then plays as a part of this sequence only.
    virtual ISequence& Insert(float atPosition, ITweener& tweener) = 0;
};
