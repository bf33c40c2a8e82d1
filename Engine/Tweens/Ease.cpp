/*
 * Maps a linear part between 0 and 1 to an eased one. Except for bounce, each curved family starts
 * from its accelerating form, and templates mirror or join that into the others. Eased settles the
 * ends itself and finds the curve for everything between in a table.
 */
#include "Tweens/Ease.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float Overshoot = 1.70158f;

using Function = float (*)(float);

template <int Power>
float In(float t) {
    float value = t;
    for (int i = 1; i < Power; ++i) value *= t;
    return value;
}
float InSine(float t) { return 1 - std::cos(t * Pi / 2); }
float InExpo(float t) { return std::exp2(10 * t - 10); }
float InCirc(float t) { return 1 - std::sqrt(1 - t * t); }
float InElastic(float t) { return -std::exp2(10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * Pi / 3); }
float InBack(float t) { return (Overshoot + 1) * t * t * t - Overshoot * t * t; }
// Four parabolas that meet at 1, where it bounces. At 1 / Width the first gives 7.5625 / 2.75² =
// 1, and the second 0.25 + 0.75 = 1.
float OutBounce(float t) {
    constexpr float Strength = 7.5625f, Width = 2.75f;
    if (t < 1 / Width) return Strength * t * t;
    if (t < 2 / Width) return Strength * (t - 1.5f / Width) * (t - 1.5f / Width) + 0.75f;
    if (t < 2.5f / Width) return Strength * (t - 2.25f / Width) * (t - 2.25f / Width) + 0.9375f;
    return Strength * (t - 2.625f / Width) * (t - 2.625f / Width) + 0.984375f;
}
float InBounce(float t) { return 1 - OutBounce(1 - t); }

// The curve turned by half a circle: with In<2>, 0.25 gives 1 - 0.75² = 0.4375.
template <Function In>
float Out(float t) {
    return 1 - In(1 - t);
}
// Both halves reach 0.5 in the middle. With In<2>, 0.25 gives 0.125 and 0.75 gives 0.875.
template <Function In>
float InOut(float t) {
    return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}
// These two swing a little wider or slower when they do both halves.
float InOutElastic(float t) {
    const float swing = std::sin((20 * t - 11.125f) * 2 * Pi / 4.5f) / 2;
    return t < 0.5f ? -std::exp2(20 * t - 10) * swing : std::exp2(10 - 20 * t) * swing + 1;
}
float InOutBack(float t) {
    constexpr float Wider = Overshoot * 1.525f;
    const auto half = [](float x) { return x * x * ((Wider + 1) * x - Wider) / 2; };
    return t < 0.5f ? half(2 * t) : 1 - half(2 - 2 * t);
}

// Indexed by the value of Ease, so the order here must follow the enumerators.
constexpr Function Functions[] = {
    [](float t) { return t; },
    InSine,
    Out<InSine>,
    InOut<InSine>,
    In<2>,
    Out<In<2>>,
    InOut<In<2>>,
    In<3>,
    Out<In<3>>,
    InOut<In<3>>,
    In<4>,
    Out<In<4>>,
    InOut<In<4>>,
    In<5>,
    Out<In<5>>,
    InOut<In<5>>,
    InExpo,
    Out<InExpo>,
    InOut<InExpo>,
    InCirc,
    Out<InCirc>,
    InOut<InCirc>,
    InElastic,
    Out<InElastic>,
    InOutElastic,
    InBack,
    Out<InBack>,
    InOutBack,
    InBounce,
    OutBounce,
    InOut<InBounce>,
};

}  // namespace

float Eased(Ease ease, float part) {
    // Written as a negation so that NaN gives 0 too. The ends need to be exact, and InExpo alone
    // would give 2^-10 at 0.
    if (!(part > 0)) return 0;
    if (part >= 1) return 1;
    const auto index = static_cast<std::size_t>(ease);
    // A value beyond the table falls back to linear.
    return index < std::size(Functions) ? Functions[index](part) : part;
}
