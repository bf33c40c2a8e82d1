/*
 * Builds rotations and matrices from angles and directions, and takes angles back out. Euler and
 * ToEuler are a pair: a new order of turns in one needs the same in the other.
 */
#include "Maths/Vector.h"

#include "Maths/Numbers.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

Quaternion AngleAxis(float degrees, const Vector3& axis) { return glm::angleAxis(glm::radians(degrees), Normalized(axis)); }

Quaternion Euler(const Vector3& degrees) {
    // The rightmost factor turns first.
    return AngleAxis(degrees.y, Axis::Up) * AngleAxis(degrees.x, Axis::Right) * AngleAxis(degrees.z, Axis::Forward);
}

Vector3 ToEuler(const Quaternion& rotation) {
    const auto turned = glm::mat3_cast(rotation);  // columns are where right, up and forward point
    // With this order of turns, z and y leave the height of forward alone, so it gives x by
    // itself.
    const float sinX = -turned[2].y;
    if (std::abs(sinX) > 0.99999f)  // looking straight up or down: y and z turn about one axis, so all goes to y
        return glm::degrees(Vector3(std::copysign(glm::half_pi<float>(), sinX), std::atan2(-turned[0].z, turned[0].x), 0));
    return glm::degrees(Vector3(std::asin(sinX), std::atan2(turned[2].x, turned[2].z), std::atan2(turned[0].y, turned[1].y)));
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 z = Normalized(forward);
    if (z == Vector3(0)) return NoRotation;
    Vector3 x = Normalized(Cross(up, z));
    // Here up is zero or runs along forward, so another is chosen. Straight up and straight down
    // both keep x at (1, 0, 0).
    if (x == Vector3(0)) x = Normalized(Cross(std::abs(z.y) > 0.9f ? -Axis::Forward * z.y : Axis::Up, z));
    return glm::normalize(glm::quat_cast(glm::mat3(x, Cross(z, x), z)));
}

// Clamped, unlike the Mix for vectors and colors.
Quaternion Mix(const Quaternion& from, const Quaternion& to, float part) { return glm::slerp(from, to, Clamp01(part)); }

Matrix4 Placed(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    Matrix4 matrix = glm::mat4_cast(rotation);
    // Scaling the columns stretches along the object's own axes, before the turn.
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= scale[axis];
    matrix[3] = Vector4(position, 1);
    return matrix;
}
