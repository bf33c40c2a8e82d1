/*
 * Checks the conventions of vectors, rotations and number conversions that other code can come to
 * rely on: which way a turn goes, how close counts as equal, and what rounding does with halves,
 * huge values and NaN.
 */
#include "Maths/Numbers.h"
#include "Maths/Vector.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(const Vector3& a, const Vector3& b) { EXPECT_LT(Distance(a, b), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z; }

TEST(VectorTests, StartsAtZeroAndUnturned) {
    EXPECT_EQ(Vector3(), Vector3(0, 0, 0));
    EXPECT_EQ(Quaternion(), NoRotation);
}

TEST(VectorTests, TurnsLeftHanded) {
    ExpectNear(Euler({0, 90, 0}) * Axis::Forward, Axis::Right);
    ExpectNear(Euler({90, 0, 0}) * Axis::Forward, -Axis::Up);
    ExpectNear(Euler({0, 0, 90}) * Axis::Right, Axis::Up);
    // At a pitch of 90 or -90 degrees yaw and roll turn about the same axis, so many pairs give
    // the same rotation. These cases have no roll, and the way back must return exactly that
    // choice.
    for (const Vector3& angles : {Vector3(20, 30, 40), {-80, 170, -10}, {90, 25, 0}, {-90, 25, 0}}) {
        ExpectNear(ToEuler(Euler(angles)), angles);
        const Quaternion turn = Euler(angles);
        const Quaternion again = LookRotation(turn * Axis::Forward, turn * Axis::Up);
        ExpectNear(again * Axis::Right, turn * Axis::Right);
    }
    ExpectNear(LookRotation(Axis::Up) * Axis::Forward, Axis::Up);
}

TEST(VectorTests, ComparesAsPositionsDo) {
    EXPECT_TRUE(Approximately(Vector3(1, 1, 1), Vector3(1, 1, 1.000009f)));
    EXPECT_FALSE(Approximately(Vector3(1, 1, 1), Vector3(1, 1, 1.00002f)));
    // A length of 1e-5 is still taken for zero, while twice that is scaled up to 1.
    EXPECT_EQ(Normalized(Vector2(0, 1e-5f)), Vector2(0, 0));
    EXPECT_EQ(Normalized(Vector2(0, 2e-5f)), Vector2(0, 1));
}

TEST(NumbersTests, RoundsAndConverts) {
    // Halves go to the even neighbor, so 0.5 gives 0 while 1.5 and 2.5 both give 2. Values beyond
    // the range of int stop at its limits.
    for (const auto& [value, rounded] : {std::pair(0.5, 0),
                                         {1.5, 2},
                                         {2.5, 2},
                                         {-0.5, 0},
                                         {-1.5, -2},
                                         {2.4999, 2},
                                         {1e20, 2147483647},
                                         {-1e20, -2147483647 - 1}})
        EXPECT_EQ(RoundToInt(value), rounded) << value;
    EXPECT_EQ(ToWhole(std::nan("")), 0);
    EXPECT_EQ(ToWhole<long>(1e30), std::numeric_limits<long>::max());
    // 0.5 * 255 = 127.5 becomes 128. The others are held within 0..255, and NaN becomes 0.
    EXPECT_EQ(ToColor32({0.5f, 2, -1, std::nanf("")}), (Color32{128, 255, 0, 0}));
    // The tolerance grows with the values: half a unit is nothing at a million, yet a millionth
    // matters next to zero.
    EXPECT_TRUE(Approximately(1000000, 1000000.5f));
    EXPECT_FALSE(Approximately(0, 1e-6f));
}

}  // namespace
