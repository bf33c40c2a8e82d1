// The small sums of paths and trackers.
#pragma once
#include "Maths/Numbers.h"
#include "Maths/Vector.h"

#include <span>

struct FlowCurveMaths {
    // The uniform spline from `start` to `end`. It goes on outside 0 to 1.
    static Vector3 CatmullRom(const Vector3& prev, const Vector3& start, const Vector3& end, const Vector3& next, float t);
    // Throws std::invalid_argument without points, or for a t outside 0 to 1.
    static Vector3 Bezier(std::span<const Vector3> controlPoints, float t);
};

struct FlowFloatRange {
    float Min = 0, Max = 0;

    float GetRatioUnclamped(float value) const { return (value - Min) / (Max - Min); }
};

struct FlowVectorExtensions {
    static Vector3 WithZ(const Vector3& vector, float z) { return {vector.x, vector.y, z}; }
    // Halves go to the even neighbour.
    static Vector3 Round(const Vector3& vector) {
        return {RoundHalfToEven(vector.x), RoundHalfToEven(vector.y), RoundHalfToEven(vector.z)};
    }
};

// Both give null where there is no element.
struct FlowListExtensions {
    static auto* GetSafe(auto& list, int index) { return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr; }
    static auto* GetSafeClamped(auto& list, int index) {
        return GetSafe(list, std::min(std::max(index, 0), int(list.size()) - 1));
    }
};
