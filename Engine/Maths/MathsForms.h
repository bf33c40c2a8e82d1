// How vectors, colors and curves stand in files: [1, 0.5, 0], "#ff8800", a list of keys [time, value, in, out].
#pragma once
#include "Maths/Curve.h"
#include "Maths/Vector.h"
#include "Records/JsonForm.h"

void ReadNumbers(const Json& json, float* numbers, std::size_t count, const JsonPlace& place);
Json WriteNumbers(const float* numbers, std::size_t count);

template <int N>
struct JsonForm<glm::vec<N, float>> {
    static void Read(const Json& json, glm::vec<N, float>& value, const JsonPlace& place) {
        ReadNumbers(json, &value.x, N, place);
    }
    static Json Write(const glm::vec<N, float>& value, Dialect) { return WriteNumbers(&value.x, N); }
};

// Degrees about x, y and z.
template <>
struct JsonForm<Quaternion> {
    static void Read(const Json& json, Quaternion& value, const JsonPlace& place);
    static Json Write(const Quaternion& value, Dialect);
};

// "#rrggbb" or "#rrggbbaa", or three or four numbers from 0 to 1.
template <>
struct JsonForm<Color> {
    static void Read(const Json& json, Color& value, const JsonPlace& place);
    static Json Write(const Color& value, Dialect);
};

// [time, value, in tangent, out tangent]; a tangent "step" is infinite. Weights may follow.
template <>
struct JsonForm<CurveKey> {
    static void Read(const Json& json, CurveKey& value, const JsonPlace& place);
    static Json Write(const CurveKey& value, Dialect);
};
template <>
struct JsonForm<Curve> {
    static void Read(const Json& json, Curve& value, const JsonPlace& place);
    static Json Write(const Curve& value, Dialect);
};
