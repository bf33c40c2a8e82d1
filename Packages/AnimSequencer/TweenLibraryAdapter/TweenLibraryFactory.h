/*
 * Declares the factory that hides the engine's tweens from the sequencer, handing them out as
 * shared adapters.
 */
#pragma once
#include "AnimSequencer/Abstraction/ITweenFactory.h"

class Tweens;

// Lets the engine's tweens play for the sequencer.
class TweenLibraryFactory final : public ITweenFactory {
public:
    explicit TweenLibraryFactory(Tweens& tweens) : _tweens(tweens) {}

    std::shared_ptr<ISequence> CreateSequence(const Living& owner) override;
    std::shared_ptr<ITweener> DOFade(CanvasGroup& target, float endValue, float duration) override;
    std::shared_ptr<ITween> DelayedCall(const Living& owner, float delay, ITween::Callback callback) override;
    std::shared_ptr<ITweener> Virtual(const Living& owner, float from, float to, float duration,
                                      std::function<void(float)> onUpdate) override;

private:
    // Held by reference, so the tweens must outlive this factory, which is shared with
    // TweenFactoryProvider.
    Tweens& _tweens;
};
