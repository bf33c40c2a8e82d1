/*
 * Bars show strength: 125 ms make five columns, two blank for the pause of 50.
 */
#include "Host/RecordingVibrator.h"

#include <gtest/gtest.h>

TEST(RecordingVibratorTests, DrawsWhatWouldBeFelt) {
    EXPECT_EQ(RecordingVibrator::Draw({50, 20, 30, 25}, {0, 255, 128, 1}), "  █▅▁ 125 ms");
}
