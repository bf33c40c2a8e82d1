// Small questions that the whole world asks the same way.
#pragma once
#include "Maths/Vector.h"
#include "Narrel/NarrelText.h"
#include "Records/EnumNames.h"

#include <bit>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

inline bool IsApproximatelyEqualTo(float a, float b, float epsilon) { return std::abs(a - b) <= epsilon; }
inline bool IsLessThanOrApproximatelyEqualTo(float a, float b, float epsilon) {
    return IsApproximatelyEqualTo(a, b, epsilon) || a <= b;
}
inline bool IsGreaterThanOrApproximatelyEqualTo(float a, float b, float epsilon) {
    return IsApproximatelyEqualTo(a, b, epsilon) || a >= b;
}

// Steps one place past either end of a list to the other end. An empty list leaves the index as it is.
constexpr int Wrap(int index, int count) { return count == 0 ? index : count == -1 ? 0 : (index + count) % count; }

constexpr int CountNonzeroBits(int value) { return std::popcount(static_cast<unsigned>(value)); }
// Orders values with more set bits first, then by value.
constexpr int CompareByNonzeroBits(int a, int b) {
    const int difference = CountNonzeroBits(b) - CountNonzeroBits(a);
    return difference == 0 ? a - b : difference;
}

// Orders key-value pairs by their text keys.
template <class Pair>
int CompareByKey(const Pair& a, const Pair& b) {
    return a.first.compare(b.first);
}

// Over the ground: the height doesn't count.
inline float PlanarDistanceSquaredTo(const Vector3& position, const Vector3& other) {
    const float x = position.x - other.x, z = position.z - other.z;
    return x * x + z * z;
}

inline bool IsBlank(std::string_view text) { return Trimmed(text).empty(); }

// "true" or "false" in any letter case.
std::optional<bool> TryParseBool(std::string_view text);

// A whole number with or without a sign, and white space around it.
std::optional<int> TryParseInt(std::string_view text);
std::optional<std::int64_t> TryParseLong(std::string_view text);

// The pieces between the matches of a regular expression, trimmed, without the empty ones.
std::vector<std::string> SplitAndTrim(const std::string& text, const std::string& delimiter);

// A member's name in any letter case, or its number.
template <class E>
std::optional<E> TryParseEnum(std::string_view text) {
    const auto trimmed = Trimmed(text);
    if (const auto named = EnumFromName<E>(trimmed, true)) return named;
    const auto number = TryParseInt(trimmed);
    if (!number || EnumName(E(*number)).empty()) return {};
    return E(*number);
}
