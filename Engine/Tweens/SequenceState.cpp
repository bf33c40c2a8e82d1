/*
 * Shows a timeline of tweens and callbacks by sweeping a head over items sorted by time. Pose
 * splits a move into loops, Sweep picks the direction, and nested tweens are moved through their
 * own MoveTo. A callback may control the sequence meanwhile; then _changes differs and the sweep
 * returns false, so that its callers stop too.
 */
#include "Tweens/SequenceState.h"

#include <algorithm>
#include <limits>
#include <ranges>

double SequenceState::Length() const { return _isEndless ? std::numeric_limits<double>::infinity() : _length; }

void SequenceState::Add(Item item) {
    _lastStart = item.At;
    // Items at the same time run in the order they were added, as upper_bound places a new one
    // behind its equals.
    const auto place = std::ranges::upper_bound(_items, item.At, {}, &Item::At) - _items.begin();
    Add(place, std::move(item));
}

// A callback may add to its own sequence while that sweeps over it.
void SequenceState::Add(std::ptrdiff_t place, Item item) {
    // The item being swept moves up by one. If the index didn't follow, a forward sweep would
    // visit it twice.
    if (place <= _swept) ++_swept;
    _items.insert(_items.begin() + place, std::move(item));
}

void SequenceState::Insert(double at, std::shared_ptr<TweenState> tween) {
    if (!tween || !tween->IsAlive() || tween.get() == this) return;
    tween->_isNested = true;
    // Tweens::Step keeps a gliding tween listed without looking at _isNested, so this must be
    // cleared for it to leave the list.
    tween->_isGliding = false;
    const double end = tween->End();
    _isEndless |= end == std::numeric_limits<double>::infinity();
    // Inserted at 2 with a delay of 0.5 and three loops of one second, a tween ends at 5.5. An
    // endless one counts with its finite length, so that Append still has a place to go.
    _length = std::max(_length, at + tween->_delay + (_isEndless ? tween->FiniteLength() : end));
    Add({at, std::move(tween), nullptr});
}

void SequenceState::InsertCallback(double at, Callback callback) {
    _length = std::max(_length, at);
    Add({at, nullptr, std::move(callback)});
}

void SequenceState::PrependCallback(Callback callback) { Add(0, {0, nullptr, std::move(callback)}); }

void SequenceState::OnKilled() {
    for (const auto& item : _items)
        if (item.Tween) item.Tween->Kill();
}

// With a length of 2, a move from 1.5 to 4.5 finishes loops 0 and 1, then sweeps to 0.5 in loop 2.
// Yoyo loops need no winding, since each begins where the last one ended.
bool SequenceState::Pose(double from, double to, bool firesCallbacks) {
    const double length = Length();
    auto loop = PlaceOf(from).Loop;
    const auto [last, time] = PlaceOf(to);
    for (; loop < last; ++loop) {
        if (!Sweep(IsMirrored(loop) ? 0 : length, firesCallbacks)) return false;
        if (_loopKind != LoopKind::Yoyo) WindTo(BeforeStart, loop + 1);
    }
    for (; loop > last; --loop) {
        if (!Sweep(IsMirrored(loop) ? length : 0, firesCallbacks)) return false;
        if (_loopKind != LoopKind::Yoyo) WindTo(length, loop - 1);
    }
    if (!Sweep(IsMirrored(last) ? length - time : time, firesCallbacks)) return false;
    if (to <= 0 && !firesCallbacks) _head = BeforeStart;  // so that callbacks at the very start run when it plays
    return true;
}

// Shows the other end of a loop, without callbacks.
void SequenceState::WindTo(double time, long loop) {
    for (const auto& item : _items)
        if (item.Tween) item.Tween->_shift = ShiftOf(loop);
    Sweep(std::max(time, 0.0), false);
    // BeforeStart lies ahead of 0, so that callbacks at 0 run again in the next loop.
    _head = time;
}

bool SequenceState::Sweep(double to, bool firesCallbacks) {
    return to > _head || (to == _head && !_isBackwards) ? SweepForwards(to, firesCallbacks) : SweepBackwards(to, firesCallbacks);
}

bool SequenceState::SweepForwards(double to, bool firesCallbacks) {
    const double from = std::exchange(_head, to);
    const int changes = _changes;
    for (_swept = 0; _swept < std::ssize(_items) && _items[_swept].At <= to; ++_swept) {
        const double at = _items[_swept].At;
        // Copied, as a callback may add items and so move the vector's storage.
        if (const auto tween = _items[_swept].Tween) {
            const double start = at + tween->_delay;
            if (!tween->IsAlive() || to < start || (start + tween->End() <= from && tween->IsComplete())) continue;
            tween->_isBackwards = false;
            tween->MoveTo(to - start, firesCallbacks ? Fires::Everything : Fires::Nothing);
        } else if (firesCallbacks && at > from) {
            Run(_items[_swept].Callback);
        }
        if (changes != _changes) return false;
    }
    return true;
}

bool SequenceState::SweepBackwards(double to, bool firesCallbacks) {
    const double from = std::exchange(_head, to);
    const int changes = _changes;
    // Goes through the whole list: an early item may last long enough to be still in motion at
    // `to`.
    for (_swept = std::ssize(_items) - 1; _swept >= 0; --_swept) {
        const double at = _items[_swept].At;
        if (const auto tween = _items[_swept].Tween) {
            const double start = at + tween->_delay;
            if (!tween->IsAlive() || !tween->_hasBegun || start > from || start + tween->End() < to) continue;
            tween->_isBackwards = true;
            tween->MoveTo(std::max(to - start, 0.0), firesCallbacks ? Fires::Everything : Fires::Nothing);
        } else if (firesCallbacks && at >= to && at < from) {
            Run(_items[_swept].Callback);
        }
        if (changes != _changes) return false;
    }
    return true;
}
