/*
 * Waiting and tweening for reveal coroutines, both under the caller's token.
 */
#include "Unlocks/Buildings/RevealSteps.h"

#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

Task<> PauseAsync(float seconds, CancelToken token) {
    if (seconds > 0) co_await Delay(seconds, token);
}

Task<> AnimateAsync(const Component& owner, float seconds, Ease ease, std::function<void(float)> write, CancelToken token) {
    const auto writeUnlessCancelled = [write, token](float value) {
        if (!token.IsCancelled()) write(value);
    };
    co_await owner.GetEngine().Get<Tweens>().Play(owner, 0.0f, 1.0f, seconds, writeUnlessCancelled, ease).Ended(token);
    // Throws even if the wait for the tween returned normally, so the caller's next step doesn't
    // start.
    token.ThrowIfCancelled();
}
