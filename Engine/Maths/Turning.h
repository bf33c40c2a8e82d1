// Headings on the ground.
#pragma once
#include "Maths/Vector.h"

#include <algorithm>
#include <cmath>
#include <numbers>

inline Vector3 Flattened(const Vector3& vector) { return {vector.x, 0, vector.z}; }
inline float HorizontalDistance(const Vector3& a, const Vector3& b) { return Length(Flattened(b - a)); }

// Turns the short way, by that much at most.
inline Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
    const float alike = std::abs(from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w);
    const float degrees = std::acos(std::min(alike, 1.0f)) * 360 / std::numbers::pi_v<float>;
    return degrees <= maxDegrees ? to : Mix(from, to, maxDegrees / degrees);
}
