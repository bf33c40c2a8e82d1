/*
 * Feeds made-up touches to the swipe that opens the debug panel. The first call with four fingers
 * sets the starting point and later calls are measured against it, so each test calls at least
 * twice.
 */
#include "Application/DebugSwipe.h"

#include <gtest/gtest.h>

namespace {

// Puts the fingers on one spot, with consecutive ids from firstId on.
std::vector<Touch> Fingers(Vector2 position, int count = 4, int firstId = 0) {
    std::vector<Touch> touches;
    for (int i = 0; i < count; ++i) touches.push_back({.FingerId = firstId + i, .Position = position});
    return touches;
}

TEST(DebugSwipeTests, OnlyFourFingersThatMoveUpOpenThePanel) {
    struct Case {
        const char* What;
        int Fingers;
        Vector2 Moved;
        bool Opens;
    };
    // On a height of 1000, 110 upwards is enough and 90 is not. The sideways case also rises by
    // 110 but fails because it moves 150 across.
    for (const auto& [what, fingers, moved, opens] : {Case{"up", 4, {20, 110}, true},
                                                      {"three fingers", 3, {0, 200}, false},
                                                      {"five fingers", 5, {0, 200}, false},
                                                      {"sideways", 4, {150, 110}, false},
                                                      {"not far enough", 4, {0, 90}, false},
                                                      {"down", 4, {0, -200}, false}}) {
        DebugSwipe swipe;
        swipe.IsCompletedBy(Fingers({100, 100}, fingers), 1000);
        EXPECT_EQ(swipe.IsCompletedBy(Fingers(Vector2(100, 100) + moved, fingers), 1000), opens) << what;
    }
}

TEST(DebugSwipeTests, StartsAfreshOnlyWhenAFingerIsLifted) {
    DebugSwipe swipe;
    swipe.IsCompletedBy(Fingers({0, 0}), 1000);
    EXPECT_TRUE(swipe.IsCompletedBy(Fingers({0, 500}), 1000));
    // The swipe has fired already; going on with the same fingers must not fire it twice.
    EXPECT_FALSE(swipe.IsCompletedBy(Fingers({0, 900}), 1000));
    swipe.IsCompletedBy(Fingers({0, 900}, 3), 1000);
    swipe.IsCompletedBy(Fingers({0, 0}), 1000);
    // The ids are now 1 to 4 instead of 0 to 3, so this is a new set of fingers and its position
    // becomes a new start. The next call changes the set back and starts over once more.
    EXPECT_FALSE(swipe.IsCompletedBy(Fingers({0, 500}, 4, 1), 1000)) << "one finger has taken another's place";
    EXPECT_FALSE(swipe.IsCompletedBy(Fingers({0, 500}), 1000));
}

}  // namespace
