/*
 * Evaluates curves at, between and beyond their keys, and checks how tangents and their weights
 * shape the part between two keys.
 */
#include "Maths/Curve.h"

#include <cmath>

#include <gtest/gtest.h>

namespace {

TEST(CurveTests, GoesThroughItsKeysAndHoldsTheEnds) {
    const Curve curve = Curve::EaseInOut(1, 10, 3, 20);
    // At 1.5 a quarter of the way is done: 3 * 0.0625 - 2 * 0.015625 = 0.15625, and 10 + 10 *
    // 0.15625 = 11.5625.
    for (const auto& [time, value] : {std::pair(0.0f, 10.0f), {1, 10}, {1.5f, 11.5625f}, {2, 15}, {3, 20}, {9, 20}})
        EXPECT_FLOAT_EQ(curve.At(time), value) << time;
    EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 4, 2).At(1), 0.5f);
    EXPECT_EQ(Curve().At(1), 0);
}

TEST(CurveTests, WeightsOfAThirdChangeNothing) {
    Curve plain{{{0, 0, 0, 2, {}, {}}, {2, 1, -1, 0, {}, {}}}}, weighted = plain;
    weighted.Keys[0].OutWeight = 1.0f / 3;
    for (float time = 0; time < 2; time += 0.125f) EXPECT_NEAR(plain.At(time), weighted.At(time), 1e-5f) << time;
    weighted.Keys[0].OutWeight = 0.9f;  // holds on to the first tangent for longer
    EXPECT_GT(weighted.At(0.5f), plain.At(0.5f) + 0.05f);
}

TEST(CurveTests, InfiniteTangentsAreSteps) {
    // An infinite tangent on either side of a segment is enough. The earlier key's value then
    // holds until the exact time of the next key.
    const Curve curve{{{0, 1, 0, INFINITY, {}, {}}, {1, 5, 0, 0, {}, {}}, {2, 7, INFINITY, 0, {}, {}}}};
    EXPECT_EQ(curve.At(0.999f), 1);
    EXPECT_EQ(curve.At(1), 5);
    EXPECT_EQ(curve.At(1.999f), 5);
}

}  // namespace
