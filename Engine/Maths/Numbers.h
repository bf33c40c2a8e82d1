// Comparing, clamping and rounding numbers, the same way everywhere.
#pragma once
#include <algorithm>
#include <cmath>
#include <limits>

// Equal up to what single precision can tell apart.
inline bool Approximately(float a, float b) {
    const float scale = std::max(std::abs(a), std::abs(b));
    return std::abs(b - a) < std::max(1e-6f * scale, 8 * std::numeric_limits<float>::denorm_min());
}

constexpr float Clamp01(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }  // not a number gives 0
constexpr float Mix(float from, float to, float part) { return from + (to - from) * part; }

// Drops the fraction. What no int can hold becomes the nearest that it can, and not a number becomes 0.
template <class Whole = int>
constexpr Whole ToWhole(double value) {
    using Limits = std::numeric_limits<Whole>;
    if (value != value) return 0;
    if (value <= double(Limits::min())) return Limits::min();
    if (value >= double(Limits::max())) return Limits::max();
    return Whole(value);
}

// Halves go to the even neighbour.
inline double RoundHalfToEven(double value) {
    const double below = std::floor(value);
    const double part = value - below;
    if (part != 0.5) return part < 0.5 ? below : below + 1;
    return std::fmod(below, 2) == 0 ? below : below + 1;
}
inline int RoundToInt(double value) { return ToWhole(RoundHalfToEven(value)); }
