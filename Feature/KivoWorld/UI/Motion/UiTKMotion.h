/*
 * Holds the duration, delay and easing of a movement and makes a tween from them on request. The
 * easing is a curve or a named ease: _useCurve picks one, and the other is ignored.
 */
#pragma once
#include "Records/Members.h"
#include "Tweens/Tweens.h"

// The timing of one scripted movement, authored on the components that run it.
class UiTKMotion {
public:
    UiTKMotion() = default;
    explicit UiTKMotion(float duration, float delay = 0) : _duration(duration), _delay(delay) {}
    UiTKMotion(float duration, float delay, Curve curve) : _curve(std::move(curve)), _duration(duration), _delay(delay) {}
    UiTKMotion(float duration, float delay, Ease ease) : _useCurve(false), _ease(ease), _duration(duration), _delay(delay) {}

    // Leaves out the extra delay given to Create. A delay of 0.1 and a duration of 0.25 end at
    // 0.35 here, but with an extra delay of 0.2 the tween ends at 0.55.
    float EndSeconds() const { return _delay + _duration; }
    Easing ConfiguredEase() const { return _useCurve ? Easing(_curve) : Easing(_ease); }

    // Writes nothing while the delay lasts.
    template <class T>
    Tween Create(Tweens& tweens, const Living& owner, T from, T to, float extraDelay, std::function<void(const T&)> write) const {
        return tweens.Play<T>(owner, from, to, _duration, std::move(write), ConfiguredEase()).SetDelay(_delay + extraDelay);
    }

private:
    bool _useCurve = true;
    Curve _curve = Curve::EaseInOut(0, 0, 1, 1);
    Ease _ease = Ease::OutQuad;
    float _duration = 0.25f, _delay = 0;

public:
    using Serialised = Members<UiTKMotion, &UiTKMotion::_useCurve, &UiTKMotion::_curve, &UiTKMotion::_ease,
                               &UiTKMotion::_duration, &UiTKMotion::_delay>;
};
