// One run of one animation. Safe to keep after the run has ended, when another one plays, and when the board has gone.
#pragma once
#include "Animation/BoardAnimationContext.h"
#include "Messaging/Subscription.h"
#include "Tasks/Task.h"

#include <functional>

class AbstractBoardAnimation;

class BoardAnimationHandle {
public:
    BoardAnimationHandle() = default;
    BoardAnimationHandle(AbstractBoardAnimation& animation, int version);

    bool IsActive() const;
    void Cancel() const;
    void Complete() const;

    // Called inside the call that ends the run; at once if it has ended. Disposing the result removes the callback.
    Subscription OnComplete(const Living& owner, std::function<void()> callback) const;

    // Waiters go on from the frame loop, never inside the call that ends the run: that may be half-way through clearing the
    // board. A run that was replaced by a newer one reads as completed.
    auto Until(const CancelToken& token) const { return Ended().Later(token); }
    auto operator co_await() const { return Until(Uncancellable); }

private:
    Task<AnimationRunResult> Ended() const;

    Ref<AbstractBoardAnimation> _animation;
    int _version = 0;
};
