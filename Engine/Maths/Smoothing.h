// Moving towards a target smoothly, at any frame rate.
#pragma once
#include "Maths/Numbers.h"
#include "Maths/Vector.h"

#include <concepts>

// The part of the way to a target to go in this frame, so that the distance shrinks at that rate a second.
inline float ApproachPart(float rate, float seconds) { return Clamp01(1 - std::exp(-rate * seconds)); }

// The next value on the way to a target that is about reached after smoothTime seconds, as by a damped spring. It never
// overshoots.
template <class T>
T SmoothDamp(T current, T target, T& velocity, float smoothTime, float seconds) {
    const float omega = 2 / (smoothTime > 1e-4f ? smoothTime : 1e-4f);
    const float x = omega * seconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const T change = current - target;
    const T push = (velocity + change * omega) * seconds;
    velocity = (velocity - push * omega) * decay;
    const T next = target + (change + push) * decay;

    float passed = 0;  // above zero beyond the target
    if constexpr (std::floating_point<T>)
        passed = (target - current) * (next - target);
    else
        passed = glm::dot(target - current, next - target);
    if (passed <= 0) return next;
    velocity = T(0);
    return target;
}
