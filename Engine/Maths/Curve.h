// A value that changes over time, through keys with tangents.
#pragma once
#include <optional>
#include <vector>

struct CurveKey {
    float Time = 0, Value = 0;
    float InTangent = 0, OutTangent = 0;  // an infinite one holds the earlier key's value up to the later key
    // How far a tangent reaches towards the next key, as a part of the way there.
    std::optional<float> InWeight{}, OutWeight{};
    bool operator==(const CurveKey&) const = default;
};

struct Curve {
    std::vector<CurveKey> Keys;  // by time
    bool operator==(const Curve&) const = default;

    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // Before the first key and after the last one their values hold.
    float At(float time) const;
    float Duration() const { return Keys.empty() ? 0 : Keys.back().Time; }
};
