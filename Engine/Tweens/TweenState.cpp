/*
 * Keeps a tween's position over all its loops and decides what each move shows and tells. Frame
 * steps come in through Advance, control from outside through the public methods, and both move it
 * with MoveTo, which calls Begin once, then Pose, then the callbacks. Since callbacks may control
 * the same tween, each outside change that could disturb a move raises _changes, and a move that
 * finds a new count gives up.
 */
#include "Tweens/TweenState.h"

#include "Tasks/Finally.h"
#include "Tasks/Guarded.h"
#include "Tweens/Tweens.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr double Endless = std::numeric_limits<double>::infinity();

}  // namespace

// Three loops of 2 seconds end at 6, but zero length ends at 0 even with endless loops.
double TweenState::End() const {
    const double length = Length();
    return length <= 0 ? 0 : _loops < 0 ? Endless : length * _loops;
}

int TweenState::CompletedLoops() const {
    if (_position <= 0 && !IsComplete()) return 0;
    const auto place = PlaceOf(_position);
    return static_cast<int>(place.Loop) + IsComplete();
}

// With three loops of length 2, position 4 is time 0 of loop 2. The end at 6 is time 2 of that
// same loop, not the start of a fourth, which is why CompletedLoops adds one when complete.
TweenState::Place TweenState::PlaceOf(double position) const {
    const double length = Length();
    if (length <= 0) return {std::max(_loops - 1, 0), 0};
    if (length == Endless || (_loops == 1 && position <= length)) return {0, position};
    const auto loop = static_cast<long>(position / length);
    if (_loops > 0 && loop >= _loops) return {_loops - 1, length};
    return {loop, position - static_cast<double>(loop) * length};
}

bool TweenState::Run(const Callback& callback) {
    if (!callback) return true;
    const int changes = _changes;
    // The copy also keeps the callback alive if it kills its own tween, which drops the stored
    // ones.
    const Callback running = callback;  // it may be replaced meanwhile
    Guarded(running, "A tween's callback");
    return changes == _changes;
}

void TweenState::MoveTo(double position, Fires fires) {
    if (position < 0) {
        _position = position;
        return;
    }
    const int changes = _changes;
    if (!std::exchange(_hasBegun, true)) Begin();
    if (fires != Fires::Nothing && !std::exchange(_isUnderWay, true) && !Tell(&Callbacks::OnStart)) return;
    const double end = End();
    const double from = std::clamp(_position, 0.0, end);
    const bool hadMoved = HasMoved();
    _isAtStart = _isBackwards && position <= 0;
    // A position past the end, or within a millionth of it, becomes the end itself, so that Pose
    // shows exactly that.
    _position = position > end - Rounding ? end : position;
    if (!Pose(from, _position, fires == Fires::Everything) || changes != _changes) return;

    const bool isAtEnd = !_isBackwards && _position >= end, isBack = _isBackwards && _position <= 0;
    // Cleared before the callbacks, as they may start the tween again.
    if (isAtEnd || isBack) _isPlaying = _isUnderWay = false;
    if (fires == Fires::Nothing) return;
    if (isBack && hadMoved) Tell(&Callbacks::OnRewind);
    // If OnComplete restarts the tween, Tell returns false and the tween stays alive.
    if (isAtEnd && Tell(&Callbacks::OnComplete) && !_isKept && !_isNested) Kill();
}

void TweenState::Advance(double seconds) {
    const double step = seconds * _speed;
    MoveTo(_isBackwards ? std::max(_position - step, 0.0) : _position + step, Fires::Everything);
    // Set only after a full step, when the delay is over and Begin has run, because Glide checks
    // neither.
    _isGliding = WantsSteps() && _loops == 1 && _position >= 0 && !_isBackwards;
}

void TweenState::Wake() {
    if (WantsSteps() && !std::exchange(_isListed, true)) _tweens.Add(shared_from_this());
}

void TweenState::SetPosition(double position) {
    if (!_isAlive) return;
    Change();
    MoveTo(position, Fires::Nothing);
    if (_position <= 0 || _position >= End()) _isUnderWay = false;
}

void TweenState::SetSpeed(double speed) {
    _speed = std::max(speed, 0.0);
    // A gliding tween stays listed whatever its speed, so speed 0 couldn't take it off the list
    // without this.
    _isGliding = false;
    Wake();
}

void TweenState::Play(bool backwards) {
    if (!_isAlive) return;
    Change();
    _isBackwards = backwards;
    _isPlaying = backwards ? HasMoved() : !IsComplete();
    Wake();
}

void TweenState::Rewind(bool includeDelay, bool tells) {
    if (!_isAlive) return;
    const bool hasMoved = HasMoved();
    const int changes = Change();
    _isPlaying = _isUnderWay = false;
    // MoveTo must see a backward move, or a tween of zero length would count as complete instead
    // of being at its start.
    _isBackwards = true;
    if (_hasBegun) MoveTo(0, Fires::Nothing);
    if (changes != _changes) return;
    _isBackwards = false;
    _position = includeDelay ? -_delay : 0;
    if (hasMoved && tells) Tell(&Callbacks::OnRewind);
}

void TweenState::Restart() {
    if (!_isAlive) return;
    Rewind(true, false);
    Play(false);
}

void TweenState::Complete(bool withCallbacks) {
    if (!_isAlive || (IsComplete() && !(_isPlaying && _isBackwards))) return;
    const int changes = Change();
    _isBackwards = false;
    const auto fires = withCallbacks ? Fires::Everything : Fires::OwnEnd;
    if (End() < Endless) return MoveTo(End(), fires);

    // An endless one ends with the loop that it is in.
    {
        // At position 5 with loops of 2 seconds, the count is 3 for the moment, so the end is 6.
        // The old count comes back even if the move throws.
        const Finally endless(
            [this, loops = std::exchange(_loops, int(PlaceOf(std::max(_position, 0.0)).Loop) + 1)] { _loops = loops; });
        // If the content itself is endless, the end stays infinite and MoveTo can't see it as
        // reached, so the lines after this block stop the tween.
        MoveTo(End() < Endless ? End() : std::max(_position, FiniteLength()), fires);
    }
    if (changes != _changes || !_isAlive || !_isPlaying) return;
    _isPlaying = _isUnderWay = false;
    if (Tell(&Callbacks::OnComplete) && !_isKept) Kill();
}

void TweenState::Kill() {
    if (!std::exchange(_isAlive, false)) return;
    // Makes a MoveTo or sweep of this tween that is still running give up.
    Change();
    _isPlaying = false;
    Leave();
    _callbacks.reset();  // they may hold on to this tween
    OnKilled();
}

TweenState::Callbacks& TweenState::Tells() {
    if (!_callbacks) _callbacks = std::make_unique<Callbacks>();
    return *_callbacks;
}

void TweenState::SetOwner(const Living& owner) {
    const auto life = owner.GetLife();
    if (!life->IsAlive()) Kill();
    if (_isAlive) life->Add(*this);
}

void TweenState::SetLoops(int loops, LoopKind kind) {
    _isGliding = false;
    _loops = loops < 0 ? -1 : std::max(loops, 1);
    _loopKind = kind;
}

void TweenState::SetDelay(double delay) {
    _delay = std::max(delay, 0.0);
    // Once the tween has begun, a new delay counts only from the next rewind that includes it.
    if (!_hasBegun) _position = -_delay;
}

void TweenState::SetPass(TweenPass pass, bool ignoresTimeScale) {
    // Lets Step drop the tween from its old list, after which Wake adds it to that of the new
    // pass.
    _isGliding = false;
    _pass = pass;
    _ignoresTimeScale = ignoresTimeScale;
}
