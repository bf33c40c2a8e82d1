/*
 * Starts tweens of the engine and returns them behind the sequencer's interfaces. Single tweens
 * come back as TweenLibraryTweener, the one kind that TweenLibrarySequence::Insert accepts.
 */
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryFactory.h"

#include "AnimSequencer/TweenLibraryAdapter/TweenLibrarySequence.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryTweener.h"
#include "Canvas/CanvasGroup.h"
#include "Tweens/Tweens.h"

std::shared_ptr<ISequence> TweenLibraryFactory::CreateSequence(const Living& owner) {
    return std::make_shared<TweenLibrarySequence>(_tweens.NewSequence(owner));
}

// Both lambdas hold the target by reference, so neither may run once it is destroyed. The target
// is also handed to PlayFrom itself.
std::shared_ptr<ITweener> TweenLibraryFactory::DOFade(CanvasGroup& target, float endValue, float duration) {
    return std::make_shared<TweenLibraryTweener>(_tweens.PlayFrom(
        target, [&target] { return target.Alpha(); }, endValue, duration, [&target](float alpha) { target.SetAlpha(alpha); }));
}

std::shared_ptr<ITween> TweenLibraryFactory::DelayedCall(const Living& owner, float delay, ITween::Callback callback) {
    const auto sequence = _tweens.NewSequence(owner);
    // The pause puts the callback at the end of the delay, and the caller gets a sequence it can
    // pause or kill like another.
    sequence.AppendPause(delay).AppendCallback(std::move(callback));
    return std::make_shared<TweenLibrarySequence>(sequence);
}

std::shared_ptr<ITweener> TweenLibraryFactory::Virtual(const Living& owner, float from, float to, float duration,
                                                       std::function<void(float)> onUpdate) {
    return std::make_shared<TweenLibraryTweener>(_tweens.Play(owner, from, to, duration, std::move(onUpdate)));
}
