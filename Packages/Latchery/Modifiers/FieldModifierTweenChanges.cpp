/*
 * Animates a number by what Modify returns while a tween runs. A new value makes the number on
 * show the start and sets the progress back to 0. Each step of the tween then stores its progress
 * and raises OnDirty, since the same value now comes out further along, until at 1 it comes out
 * unchanged.
 */
#include "Latchery/Modifiers/FieldModifierTweenChanges.h"

#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

#include <cmath>
#include <utility>

namespace {

template <class Whole>
Whole WholeBetween(const Whole* from, Whole to, float progress) {
    if (progress == 1) return to;  // a float can't hold every whole number
    const double start = from ? double(*from) : 0;
    // From 10 to 20 at 0.25 the step is 2.5, which rounds to the even 2 and gives 12. Without a
    // start of the same type it counts from 0.
    return ToWhole<Whole>(start + RoundHalfToEven(float(double(to) - start) * progress));
}

}  // namespace

// The viewer may have been enabled first, and have shown a value already.
void FieldModifierTweenChanges::OnEnabled() {
    StopTween();
    _targetValue = _displayValue = _previousValue = {};
    _progress = 1;
    SetDirty();
}

void FieldModifierTweenChanges::Pause(bool paused) {
    _paused = paused;
    paused ? _tween.Pause() : _tween.PlayForward();
    // Comes after _paused is cleared, so that Modify can take up a value that arrived during the
    // pause.
    if (!paused) SetDirty();
}

void FieldModifierTweenChanges::SetProgress(float progress) {
    if (std::exchange(_progress, progress) != progress) SetDirty();
}

void FieldModifierTweenChanges::StartTween() {
    StopTween();
    _progress = 0;
    _tween =
        GetEngine().Get<Tweens>().Play(*this, 0.0f, 1.0f, _duration, [this](float progress) { SetProgress(progress); }, _ease);
}

FieldValue FieldModifierTweenChanges::Modify(FieldValue value) {
    if (!_paused && value != _targetValue) {
        // Taken before the display value is overwritten below, so a change in mid-run goes on from
        // the number on show and not from the old target.
        _previousValue = _displayValue;
        _targetValue = value;
        // With nothing shown yet and _playOnShow off, the progress stays at the 1 set by OnEnabled
        // and the value appears at once.
        if (!_displayValue.IsNull() || _playOnShow) StartTween();
    }
    return _displayValue = OnTheWayTo(value);
}

FieldValue FieldModifierTweenChanges::OnTheWayTo(const FieldValue& value) const {
    if (const auto* to = value.As<std::int32_t>()) return WholeBetween(_previousValue.As<std::int32_t>(), *to, _progress);
    if (const auto* to = value.As<std::int64_t>()) return WholeBetween(_previousValue.As<std::int64_t>(), *to, _progress);
    if (const auto* to = value.As<float>()) {
        const auto* from = _previousValue.As<float>();
        // Infinity and NaN can't be approached in steps, so they are shown directly.
        const bool isOnTheWay = _progress < 1 && std::isfinite(*to);
        return isOnTheWay ? Mix(from && std::isfinite(*from) ? *from : 0, *to, _progress) : *to;
    }
    return value;
}
