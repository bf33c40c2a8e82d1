#pragma once
#include "Tweens/SequenceState.h"
#include "Tweens/Tween.h"

// Several motions on one timeline, steered as one. What is put in here no longer plays by itself.
class Sequence : public Tween {
public:
    Sequence() = default;
    explicit Sequence(std::shared_ptr<SequenceState> state) : Tween(std::move(state)) {}

    const Sequence& Append(const Tween& tween) const;
    const Sequence& Join(const Tween& tween) const;  // together with the last one
    const Sequence& Insert(double at, const Tween& tween) const;
    const Sequence& AppendPause(double seconds) const;
    const Sequence& AppendCallback(Callback callback) const;
    const Sequence& InsertCallback(double at, Callback callback) const;
    const Sequence& PrependCallback(Callback callback) const;  // ahead of everything else at the start

private:
    SequenceState* State() const { return IsAlive() ? static_cast<SequenceState*>(_state.get()) : nullptr; }
};
