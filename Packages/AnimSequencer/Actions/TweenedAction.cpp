/*
 * Turns a step's place on the timeline into calls of Apply. Perform inserts a tween from 0 to 1
 * into the sequence, and EasedAt shapes each progress it reports before the subclass gets it.
 */
#include "AnimSequencer/Actions/TweenedAction.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include <cmath>

void TweenedAction::Perform(float time, ISequence& sequence) {
    // The callback holds a bare this, so the action must live as long as the tween can run.
    const auto tween = TweenFactoryProvider::Instance().Factory().Virtual(*Step().Sequencer, 0, 1, Step().Duration,
                                                                          [this](float progress) { Apply(EasedAt(progress)); });
    if (const auto& loops = Step().LoopSettings; loops.Repeats()) tween->SetLoops(loops.LoopCount, loops.LoopType);
    sequence.Insert(time + Step().Delay, *tween);
}

// Incremental loops count on beyond 1, and each is eased by itself.
float TweenedAction::EasedAt(float progress) const {
    // A progress of 2.25 gives 2 loops done and a part of 0.25. At exactly 1 the ceiling gives 0
    // done and a part of 1, the end of the first loop and not the start of a second; max keeps a
    // progress of 0 from counting as −1.
    const float loopsDone = std::max(std::ceil(progress) - 1, 0.0f);
    const float part = progress - loopsDone;
    return loopsDone + (Curve.Keys.empty() ? Eased(Ease, part) : Curve.At(part));
}
