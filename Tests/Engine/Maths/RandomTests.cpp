/*
 * Checks random numbers, directions and shuffles with fixed seeds, so that a run can be repeated
 * exactly.
 */
#include "Maths/IListExtensions.h"

#include <algorithm>
#include <numeric>

#include <gtest/gtest.h>

namespace {

TEST(RandomTests, StaysInRangeAndReachesBothEnds) {
    Random random(7);
    std::vector<int> hits(4);
    for (int i = 0; i < 4000; ++i) {
        // Both ends are included, so adding 1 maps -1..2 to the indices 0..3, and at() throws for
        // anything outside.
        ++hits.at(random.Between(-1, 2) + 1);
        EXPECT_LE(Length(random.InDisc()), 1.0f);
        EXPECT_NEAR(Length(random.Direction()), 1, 1e-5f);
        EXPECT_NEAR(Length(random.Rotation() * Axis::Up), 1, 1e-5f);
    }
    for (const int count : hits) EXPECT_NEAR(count, 1000, 150);
}

TEST(RandomTests, ShufflesFromTheBack) {
    std::vector<int> list(20), sorted;
    std::iota(list.begin(), list.end(), 0);
    const auto before = sorted = list;
    Random random(7), again(7);
    IListExtensions::Shuffle(list, &random);
    EXPECT_NE(list, before);
    // The second generator has the same seed and replays the draws, which pins down their number,
    // order and range: an index from 0 to last, with last going from 19 down to 1.
    for (int last = 19; last > 0; --last) IListExtensions::Swap(sorted, again.Below(last + 1), last);
    EXPECT_EQ(list, sorted);

    std::vector<int> none;
    EXPECT_EQ(IListExtensions::Random(none, &random), 0);
}

}  // namespace
