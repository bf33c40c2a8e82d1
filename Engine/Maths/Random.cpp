/*
 * Shapes draws from Fraction, at least 0 and below 1, into ranges, points and rotations.
 */
#include "Maths/Random.h"

#include <cmath>
#include <numbers>

Random& Random::Shared() {
    static Random shared(std::random_device{}());
    return shared;
}

int Random::Below(int count) { return int(Fraction() * count); }

// Doubles and 64 bits keep the span from overflowing, even from the lowest int to the highest.
int Random::Between(int least, int most) { return int(least + std::int64_t(Fraction() * (double(most) - least + 1))); }

float Random::Between(float least, float most) { return float(least + Fraction() * (double(most) - least)); }

Vector2 Random::InDisc() {
    // Without the square root, points would crowd around the centre.
    const double angle = Fraction() * 2 * std::numbers::pi, radius = std::sqrt(Fraction());
    return {std::cos(angle) * radius, std::sin(angle) * radius};
}

Vector3 Random::Direction() {
    // Slices of a sphere of equal height have equal area, so an even z spreads directions evenly.
    const double angle = Fraction() * 2 * std::numbers::pi, z = Fraction() * 2 - 1, radius = std::sqrt(1 - z * z);
    return {std::cos(angle) * radius, std::sin(angle) * radius, z};
}

Quaternion Random::Rotation() {
    // Declarators run in order, which fixes which draw goes where.
    const double share = Fraction(), first = Fraction() * 2 * std::numbers::pi, second = Fraction() * 2 * std::numbers::pi;
    const double a = std::sqrt(1 - share), b = std::sqrt(share);
    return {float(b * std::cos(second)), float(a * std::sin(first)), float(a * std::cos(first)), float(b * std::sin(second))};
}
