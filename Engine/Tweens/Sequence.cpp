/*
 * Forwards each call to the shared SequenceState, and does nothing if the handle is empty or the
 * sequence has been killed. The same handle is returned, so that calls can be chained.
 */
#include "Tweens/Sequence.h"

const Sequence& Sequence::Append(const Tween& tween) const {
    if (auto* state = State()) state->Insert(state->FiniteLength(), tween._state);
    return *this;
}

// After tweens of one and two seconds were appended, this one starts at 1, like the second. After
// AppendPause it starts where the pause ends.
const Sequence& Sequence::Join(const Tween& tween) const {
    if (auto* state = State()) state->Insert(state->LastStart(), tween._state);
    return *this;
}

const Sequence& Sequence::Insert(double at, const Tween& tween) const {
    if (auto* state = State()) state->Insert(at, tween._state);
    return *this;
}

const Sequence& Sequence::AppendPause(double seconds) const {
    if (auto* state = State()) state->AppendPause(seconds);
    return *this;
}

const Sequence& Sequence::AppendCallback(Callback callback) const {
    if (auto* state = State()) state->InsertCallback(state->FiniteLength(), std::move(callback));
    return *this;
}

const Sequence& Sequence::InsertCallback(double at, Callback callback) const {
    if (auto* state = State()) state->InsertCallback(at, std::move(callback));
    return *this;
}

const Sequence& Sequence::PrependCallback(Callback callback) const {
    if (auto* state = State()) state->PrependCallback(std::move(callback));
    return *this;
}
