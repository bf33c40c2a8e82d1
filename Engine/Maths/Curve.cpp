/*
 * Evaluates keyed curves. At finds the two keys around a time and turns the time into a part of
 * the way between them. Without weights a cubic Hermite gives the value directly; with one,
 * Weighted first solves for the Bezier parameter that belongs to that part. The search is binary,
 * so keys must be in order.
 */
#include "Maths/Curve.h"

#include <algorithm>
#include <cmath>

namespace {

// With a third on both sides time runs evenly with u, so Weighted gives the same shape as Hermite.
constexpr float UsualWeight = 1.0f / 3;

double Hermite(const CurveKey& from, const CurveKey& to, double part) {
    const double length = to.Time - from.Time, part2 = part * part, part3 = part2 * part;
    // Tangents are slopes per unit of time, so they are multiplied by the length to fit a part
    // from 0 to 1.
    return (2 * part3 - 3 * part2 + 1) * from.Value + (part3 - 2 * part2 + part) * length * from.OutTangent +
           (3 * part2 - 2 * part3) * to.Value + (part3 - part2) * length * to.InTangent;
}

double Bezier(double a, double b, double c, double d, double u) {
    const double v = 1 - u;
    return v * v * v * a + 3 * v * v * u * b + 3 * v * u * u * c + u * u * u * d;
}

double Weighted(const CurveKey& from, const CurveKey& to, double part) {
    const double length = to.Time - from.Time;
    const double out = from.OutWeight.value_or(UsualWeight), in = to.InWeight.value_or(UsualWeight);
    // Time never runs backwards along the curve, so halving finds the place.
    double low = 0, high = 1;
    // Forty halvings narrow the parameter to about 1e-12.
    for (int step = 0; step < 40; ++step) {
        const double middle = (low + high) / 2;
        (Bezier(0, out, 1 - in, 1, middle) < part ? low : high) = middle;
    }
    return Bezier(from.Value, from.Value + out * length * from.OutTangent, to.Value - in * length * to.InTangent, to.Value, low);
}

}  // namespace

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    // Equal or reversed times give slope 0 instead of a division by zero.
    const float slope = endTime > startTime ? (endValue - startValue) / (endTime - startTime) : 0;
    return {{{startTime, startValue, slope, slope, {}, {}}, {endTime, endValue, slope, slope, {}, {}}}};
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return {{{startTime, startValue, 0, 0, {}, {}}, {endTime, endValue, 0, 0, {}, {}}}};
}

float Curve::At(float time) const {
    if (Keys.empty()) return 0;
    // The first key later than time: exactly at a key, that key is the earlier of the pair, so a
    // step takes its new value there.
    const auto next = std::ranges::upper_bound(Keys, time, {}, &CurveKey::Time);
    if (next == Keys.begin()) return Keys.front().Value;
    if (next == Keys.end()) return Keys.back().Value;

    const CurveKey &from = *(next - 1), &to = *next;
    // Must come before the formulas, where an infinite slope times 0 would give not a number.
    if (std::isinf(from.OutTangent) || std::isinf(to.InTangent)) return from.Value;
    // from.Time is at most time and to.Time is above it, so the divisor is above 0.
    const double part = (double(time) - from.Time) / (double(to.Time) - from.Time);
    return float(from.OutWeight || to.InWeight ? Weighted(from, to, part) : Hermite(from, to, part));
}
