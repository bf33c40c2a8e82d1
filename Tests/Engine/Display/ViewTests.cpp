/*
 * Checks the mathematics of a View without drawing: points go to the screen and back, rays start
 * from pixels, and bounds are tested against the picture. The screen's z is the distance in front
 * of the camera.
 */
#include "Display/View.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(const Vector3& a, const Vector3& b) { EXPECT_LT(Distance(a, b), 1e-3f) << a.x << " " << a.y << " " << a.z; }

TEST(ViewTest, PointsGoToTheScreenAndBack) {
    const auto camera = Placed({1, 2, -10}, Euler({10, 30, 0}), Vector3(3));
    for (const auto& view :
         {View::Perspective(camera, {400, 800}, 60, 0.3f, 1000), View::Orthographic(camera, {400, 800}, 5, 0.3f, 1000)}) {
        for (const auto& point : {Vector3(0, 0, 0), Vector3(3, 5, 20), Vector3(1, 2, -30)}) {
            const auto screen = view.WorldToScreen(point);
            ExpectNear(view.ScreenToWorld(screen), point);
            EXPECT_EQ(screen.z < 0, point.z < -20) << "behind the camera the distance is negative";
        }
        const auto ray = view.ScreenToRay({10, 20});
        // Wherever it is taken along the ray, a point must fall on the same pixel, so the depth is
        // multiplied away.
        ExpectNear(view.WorldToScreen(ray.At(7)) * Vector3(1, 1, 0), {10, 20, 0});
    }
}

TEST(ViewTest, RightIsRightAndUpIsUp) {
    const auto view = View::Perspective(Placed({0, 0, -10}, NoRotation, Vector3(1)), {400, 800}, 90, 0.3f, 1000);
    // At 90 degrees and a distance of 10 the picture is 20 units high, so a unit is 40 pixels and
    // (5, 10) lands at (200 + 200, 400 + 400).
    ExpectNear(view.WorldToScreen({0, 0, 0}), {200, 400, 10});
    ExpectNear(view.WorldToScreen({5, 10, 0}), {400, 800, 10});
}

TEST(ViewTest, ShowsWhatTouchesThePicture) {
    const auto view = View::Perspective(Matrix4(1), {100, 100}, 90, 0.3f, 100);
    const auto shows = [&](Vector3 place, float size) { return view.Shows(Bounds::Around(place, Vector3(size))); };
    EXPECT_TRUE(shows({0, 0, 10}, 1));
    // At z = 10 the picture ends at x = 10, which this box just touches. The next one starts at
    // 13.5.
    EXPECT_TRUE(shows({11, 0, 10}, 2));
    EXPECT_FALSE(shows({14, 0, 10}, 1));
    EXPECT_FALSE(shows({0, 0, -5}, 1));
    EXPECT_TRUE(shows({0, 0, 0}, 50)) << "all around the camera";
}

}  // namespace
