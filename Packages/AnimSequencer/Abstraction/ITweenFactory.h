#pragma once
#include "AnimSequencer/Abstraction/ISequence.h"

#include <memory>

class CanvasGroup;

// Makes tweens. What they call belongs to an owner, and they end with it.
struct ITweenFactory {
    virtual ~ITweenFactory() = default;
    virtual std::shared_ptr<ISequence> CreateSequence(const Living& owner) = 0;
    virtual std::shared_ptr<ITweener> DOFade(CanvasGroup& target, float endValue, float duration) = 0;
    virtual std::shared_ptr<ITween> DelayedCall(const Living& owner, float delay, ITween::Callback callback) = 0;
    virtual std::shared_ptr<ITweener> Virtual(const Living& owner, float from, float to, float duration,
                                              std::function<void(float)> onUpdate) = 0;
};
