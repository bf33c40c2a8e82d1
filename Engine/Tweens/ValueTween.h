/*
 * Turns a position into an eased part and writes the value mixed from it. Pose handles loops,
 * mirroring and both ends, while Glide is the short way for steps in the middle of a single
 * forward loop.
 */
#pragma once
#include "Maths/Numbers.h"
#include "Maths/Vector.h"
#include "Tweens/Ease.h"
#include "Tweens/TweenState.h"

// Interpolates between two values, and writes the result in each step.
template <class T>
class ValueTween final : public TweenState {
public:
    using Write = std::function<void(const T&)>;
    using Read = std::function<T()>;

    // With `read` it starts from the value read when it begins.
    ValueTween(Tweens& tweens, T from, T to, double seconds, Write write, Easing easing, Read read = {})
        : TweenState(tweens),
          _seconds(seconds),
          _perSecond(1 / seconds),
          _from(std::move(from)),
          _to(std::move(to)),
          _easing(std::move(easing)),
          _write(std::move(write)),
          _read(std::move(read)) {}

    double Length() const override { return _seconds; }
    void SetFrom(T from) {
        _from = std::move(from);
        // Otherwise Begin would replace this start with the value read.
        _read = {};
    }

private:
    void Begin() override {
        if (_read) _from = _read();
    }

    bool Pose(double, double to, bool) override {
        const auto [loop, time] = PlaceOf(to);
        // Zero length has nothing in between: forwards it shows the end, backwards the start.
        const float part = _seconds > 0 ? static_cast<float>(time / _seconds) : !_isBackwards;
        const float eased = _easing.At(IsMirrored(loop) ? 1 - part : part) + static_cast<float>(ShiftOf(loop));
        // 0 and 1 bypass Mix, so that rounding can't miss either end.
        _write(eased == 0 ? _from : eased == 1 ? _to : Mix(_from, _to, eased));
        return true;
    }

    bool Glide(double seconds) override {
        const double to = _position + seconds * _speed;
        // Leaves the last step to Advance, which shows the exact end and runs the callbacks.
        if (to >= _seconds - Rounding) return false;
        _position = to;
        _write(Mix(_from, _to, _easing.At(static_cast<float>(to * _perSecond))));
        return true;
    }

    double _seconds, _perSecond;
    T _from, _to;
    Easing _easing;
    Write _write;
    Read _read;
};
