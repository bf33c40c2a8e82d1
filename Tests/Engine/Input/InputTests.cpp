/*
 * Feeds finger, key and mouse events to Input and checks what each Step shows of them. Events wait
 * until a step, and a press and release that arrive together are spread over successive steps, so
 * a short tap or click isn't lost.
 */
#include "Input/Input.h"

#include <gtest/gtest.h>

namespace {

TEST(InputTest, AQuickTapIsSeenBeginningAndEnding) {
    Input input;
    input.FingerDown(3, {10, 20});
    input.FingerMove(3, {14, 20});
    input.FingerUp(3, {15, 25});
    input.FingerDown(3, {1, 1});
    input.FingerUp(3, {1, 1});

    input.Step();
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].Phase, TouchPhase::Began);
    EXPECT_EQ(input.Touches()[0].Position, Vector2(10, 20));
    input.Step();
    EXPECT_EQ(input.Touches()[0].Phase, TouchPhase::Ended);
    // The move is folded into the release: (15, 25) - (10, 20) gives (5, 5), measured from the
    // position last shown.
    EXPECT_EQ(input.Touches()[0].Delta, Vector2(5, 5));
    input.Step();
    ASSERT_EQ(input.Touches().size(), 1u) << "the second tap with the same finger";
    EXPECT_EQ(input.Touches()[0].Phase, TouchPhase::Began);
    input.Step();
    input.Step();
    EXPECT_TRUE(input.Touches().empty());
    EXPECT_FALSE(input.WentDown()) << "fingers aren't a mouse";
}

TEST(InputTest, ARestingFingerStaysAndAStrayEventBlocksNothing) {
    Input input;
    input.FingerDown(1, {5, 5});
    // Finger 1 is already down, so this is dropped and its position stays (5, 5). Finger 2 was
    // never down, so its release is dropped too.
    input.FingerDown(1, {6, 6});
    input.FingerUp(2, {0, 0});
    input.KeyDown("escape");
    input.KeyUp("escape");
    input.Step();
    input.Step();
    ASSERT_TRUE(input.FindTouch(1));
    EXPECT_EQ(input.FindTouch(1)->Phase, TouchPhase::Stationary);
    input.FingerCancel(1);
    input.Step();
    EXPECT_EQ(input.FindTouch(1)->Phase, TouchPhase::Canceled);
    EXPECT_EQ(input.FindTouch(1)->Position, Vector2(5, 5));
}

TEST(InputTest, AClickWithinOneFrameIsPressedThenReleased) {
    Input input;
    input.MouseDown(MouseButton::Left, {1, 2});
    input.MouseMove({8, 8});
    input.MouseUp(MouseButton::Left, {3, 4});
    input.Step();
    EXPECT_TRUE(input.WentDown() && input.IsHeld() && !input.WentUp());
    // The move and release came after the press, so the first step still shows where the button
    // went down.
    EXPECT_EQ(input.MousePosition(), Vector2(1, 2));
    input.Step();
    EXPECT_TRUE(!input.WentDown() && !input.IsHeld() && input.WentUp());
}

}  // namespace
