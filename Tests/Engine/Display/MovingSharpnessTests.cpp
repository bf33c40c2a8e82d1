/*
 * Feeds a MovingSharpness with camera views and frame times and checks the resolution it answers.
 * Slow frames during a movement bring it from 1.5 down to 1, and a camera at rest gets the full
 * 1.5. After that, quick movements raise it in steps, to 1.25 and then 1.5.
 */
#include "Display/MovingSharpness.h"

#include <gtest/gtest.h>

namespace {

struct MovingSharpnessTest : testing::Test {
    // The last resolution of so many frames.
    float Draw(int frames, bool moves, double seconds) {
        float resolution = 0;
        for (int i = 0; i < frames; ++i) {
            // The place is kept between calls, so a later movement goes on where the last one
            // ended.
            if (moves) _x += 0.1f;
            const Matrix4 camera = Placed({_x, 40, -40}, Euler({40, 0, 0}), Vector3(1));
            resolution = _sharpness.ResolutionFor(View::Perspective(camera, {540, 1080}, 26, 1, 400), Full);
            _sharpness.Measure(seconds);
        }
        return resolution;
    }

    float Full = 1.5f;

private:
    float _x = 0;
    MovingSharpness _sharpness;
};

TEST_F(MovingSharpnessTest, OnlyAMovingCameraThatWouldBeLateSeesLess) {
    constexpr double quick = 0.005, slow = 0.03;
    EXPECT_EQ(Draw(30, true, quick), 1.5f);
    EXPECT_NEAR(Draw(30, true, slow), 1, 0.01f);
    EXPECT_EQ(Draw(10, false, slow), 1.5f) << "what stands still is sharp, however long it takes";
    EXPECT_NEAR(Draw(1, true, slow), 1, 0.01f) << "it is known from the last time";

    EXPECT_NEAR(Draw(30, true, quick), 1, 0.01f) << "it doesn't waver within a movement";
    // A rest ends the movement, which lets the next one start sharper.
    Draw(10, false, quick);
    EXPECT_NEAR(Draw(30, true, quick), 1.25f, 0.01f);
    Draw(10, false, quick);
    EXPECT_EQ(Draw(30, true, quick), 1.5f);
}

TEST_F(MovingSharpnessTest, TheScreensOwnResolutionIsTheLeast) {
    Full = 1;
    EXPECT_EQ(Draw(30, true, 1), 1);
}

}  // namespace
