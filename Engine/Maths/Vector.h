// Vectors, rotations, matrices and colors. Space is left-handed: x right, y up, z forward.
#pragma once
#include "Maths/Color.h"

#include <glm/ext/quaternion_float.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;  // its constructor takes w first
using Matrix4 = glm::mat4;

struct Axis {
    static constexpr Vector3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1};
};
inline const Quaternion NoRotation{1, 0, 0, 0};

template <int N>
float Dot(const glm::vec<N, float>& a, const glm::vec<N, float>& b) {
    return glm::dot(a, b);
}
template <int N>
float Length(const glm::vec<N, float>& vector) {
    return glm::length(vector);
}
template <int N>
float Distance(const glm::vec<N, float>& a, const glm::vec<N, float>& b) {
    return glm::length(b - a);
}
template <int N>
glm::vec<N, float> Mix(const glm::vec<N, float>& from, const glm::vec<N, float>& to, float part) {
    return from + (to - from) * part;
}
inline Vector3 Cross(const Vector3& a, const Vector3& b) { return glm::cross(a, b); }

// Length 1, or zero for a vector that is too short to have a direction.
template <int N>
glm::vec<N, float> Normalized(const glm::vec<N, float>& vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : glm::vec<N, float>(0);
}

// Equal up to what positions in a scene can tell apart. Use == for exact equality.
template <int N>
bool Approximately(const glm::vec<N, float>& a, const glm::vec<N, float>& b) {
    const auto difference = a - b;
    return glm::dot(difference, difference) < 9.9999994e-11f;
}

// Turns about z, then x, then y, in degrees.
Quaternion Euler(const Vector3& degrees);
Vector3 ToEuler(const Quaternion& rotation);
Quaternion AngleAxis(float degrees, const Vector3& axis);
Quaternion LookRotation(const Vector3& forward, const Vector3& up = Axis::Up);
Quaternion Mix(const Quaternion& from, const Quaternion& to, float part);
Matrix4 Placed(const Vector3& position, const Quaternion& rotation, const Vector3& scale);

// A rectangle by its minimum corner and its size.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;
    bool operator==(const Rect&) const = default;

    static Rect Between(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
    Vector2 Min() const { return {X, Y}; }
    Vector2 Max() const { return {X + Width, Y + Height}; }
    Vector2 Size() const { return {Width, Height}; }
    Vector2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
    bool Contains(Vector2 point) const { return point.x >= X && point.x < X + Width && point.y >= Y && point.y < Y + Height; }
    bool Overlaps(const Rect& other) const {
        return other.X < X + Width && X < other.X + other.Width && other.Y < Y + Height && Y < other.Y + other.Height;
    }
};
