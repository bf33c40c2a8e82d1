/*
 * Feeds fingers, mouse, wheel and keys to the world's input and checks the tap, press, drag and
 * pinch events that come out. Each event becomes a short text in Messages, in the order it was
 * published, so a test compares whole sequences rather than single values. Hand only changes the
 * state of the devices; the events appear when Run or Frame lets a frame pass, so several changes
 * before one frame count as simultaneous.
 */
#include "Canvas/EventSystem.h"
#include "KivoWorld/Support/StageFixture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Takes the presses in the left margin of the screen.
struct SideBar final : IPointerLayer {
    int Order() const override { return 0; }
    bool Takes(Vector2 point) override { return point.x < 10; }
    void PointerDown(int, Vector2) override {}
    void PointerMoved(int, Vector2) override {}
    void PointerUp(int, Vector2) override {}
    void PointerLost(int) override {}
};

struct InputHandlerTests : StageFixture {
    SideBar Bar;
    std::vector<std::string> Messages;

    void SetUp() override {
        // The bar covers x below 10, so a press at 5 belongs to the interface and one at 50 to the
        // world.
        App.Add<EventSystem>().Add(Bar);
        StageFixture::SetUp();
        On<InputTapEvent>([this](auto tap) { Messages.push_back(fmt::format("tap {}", tap.ScreenPosition.x)); });
        On<InputPressEvent>([this](auto press) { Keep("press", press.Phase, press.ScreenPosition.x); });
        On<InputDragEvent>([this](auto drag) { Keep("drag", drag.Phase, drag.ScreenDelta.x); });
        On<InputPinchEvent>([this](auto pinch) { Keep("pinch", pinch.Phase, pinch.DistanceDelta); });
    }
    // The number is a position for a press but a change for a drag or a pinch, rounded to whole
    // pixels.
    void Keep(std::string_view kind, auto phase, float value) {
        Messages.push_back(fmt::format("{} {} {:.0f}", kind, EnumName(phase), value));
    }
    // The messages of one more frame, and of those since the last call.
    std::vector<std::string> Frame() {
        Run(0.01);
        // Hands over the collected texts and leaves the list empty for the next call.
        return std::exchange(Messages, {});
    }
    // A finger comes down at the first x and moves through the others, one in each frame.
    void Stroke(std::vector<float> xs) {
        for (std::size_t i = 0; i < xs.size(); ++i) {
            i == 0 ? Hand.FingerDown(0, {xs[i], 50}) : Hand.FingerMove(0, {xs[i], 50});
            Run(0.01);
        }
    }
};

TEST_F(InputHandlerTests, EightPixelsOfTravelAreATapAtTheStartAndMoreAreADrag) {
    Stroke({50, 54, 58});
    Hand.FingerUp(0, {58, 50});
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "tap 50", "press Up 58"));

    // Travel is summed along the path: 3 + 3 + 3 = 9 passes the limit of 8 although the finger is
    // only 3 from its start. The drag therefore begins at 53 with a delta of 3, and the step to 60
    // adds 7.
    Stroke({50, 53, 50, 53, 60});
    Hand.FingerUp(0, {60, 50});
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "press Cancel 53", "drag Begin 3", "drag Move 7", "drag End 0"));
}

TEST_F(InputHandlerTests, NeitherASwipeInOneSlowFrameNorATouchThatIsTakenAwayIsATap) {
    Stroke({50});
    // The move and the lift share one frame, so the handler first sees the finger 40 pixels away
    // when it is already up. That still counts as a drag, with its begin and end in the same
    // frame.
    Hand.FingerMove(0, {70, 50});
    Hand.FingerUp(0, {90, 50});
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "press Cancel 90", "drag Begin 40", "drag End 0"));

    Stroke({50});
    Hand.FingerCancel(0);
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "press Cancel 50"));
}

TEST_F(InputHandlerTests, AFingerThatHeldStillMayRollAsItLifts) {
    Stroke({50, 54});
    // The last 10 pixels come in the lifting frame. With the 4 before them they exceed 8, yet the
    // tap stands, at the place where the finger came down.
    Hand.FingerUp(0, {64, 50});
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "tap 50", "press Up 64"));
}

TEST_F(InputHandlerTests, QuickThumbsBothTap) {
    Hand.FingerDown(0, {50, 50});
    Run(0.01);
    // One finger lifts in the very frame in which the other lands, which must give two separate
    // taps and no pinch.
    Hand.FingerUp(0, {50, 50});
    Hand.FingerDown(1, {80, 50});
    Run(0.01);
    Hand.FingerUp(1, {80, 50});
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "tap 50", "press Up 50", "press Down 80", "tap 80", "press Up 80"));
}

TEST_F(InputHandlerTests, TwoFingersOnTheInterfaceDoNotZoom) {
    Hand.FingerDown(0, {5, 50});
    Hand.FingerDown(1, {50, 50});
    Run(0.02);
    // The first finger leaves the bar and the second was never on it, but one finger that began on
    // the interface silences both.
    Hand.FingerMove(0, {20, 50});
    Hand.FingerMove(1, {90, 50});
    EXPECT_THAT(Frame(), IsEmpty());
}

TEST_F(InputHandlerTests, TheMouseTapsLikeAFinger) {
    Hand.MouseDown(MouseButton::Left, {50, 50});
    Hand.MouseUp(MouseButton::Left, {50, 50});
    Run(0.01);
    EXPECT_THAT(Frame(), ElementsAre("press Down 50", "tap 50", "press Up 50"));
}

TEST_F(InputHandlerTests, APressThatBeginsOnTheInterfaceNeverReachesTheWorld) {
    Stroke({5, 40, 80});
    Hand.FingerUp(0, {80, 50});
    EXPECT_THAT(Frame(), IsEmpty());
}

TEST_F(InputHandlerTests, ASecondFingerTurnsADragIntoAPinchAndTheLastOneLeftDoesNothing) {
    Stroke({50, 70});
    Messages.clear();
    Hand.FingerDown(1, {100, 50});
    // The running drag is closed before the pinch begins, so listeners never have both open. The
    // fingers are 30 apart here; moving one to 112 makes it 42, hence the update of 12.
    EXPECT_THAT(Frame(), ElementsAre("drag End 0", "press Cancel 70", "pinch Begin 0"));
    Hand.FingerMove(1, {112, 50});
    EXPECT_THAT(Frame(), ElementsAre("pinch Update 12"));
    Hand.FingerUp(1, {112, 50});
    Run(0.02);
    // The finger left over travels 80 pixels and lifts without starting a drag or giving a tap.
    Hand.FingerMove(0, {150, 50});
    Hand.FingerUp(0, {150, 50});
    Run(0.02);
    EXPECT_THAT(Frame(), ElementsAre("pinch Update 0", "pinch End 0"));
}

TEST_F(InputHandlerTests, HidingTheWorldCancelsADrag) {
    Stroke({50, 70});
    Messages.clear();
    Heard.IsWorldShown = false;
    EXPECT_THAT(Frame(), ElementsAre("drag Cancel 0", "press Cancel 70"));
    // The finger is still down when the world returns, but its old gesture doesn't resume and its
    // lift is ignored.
    Heard.IsWorldShown = true;
    Hand.FingerUp(0, {70, 50});
    EXPECT_THAT(Frame(), IsEmpty());
}

TEST_F(InputHandlerTests, WheelAndKeysZoomButNotDuringADragOrOverTheInterface) {
    Hand.MouseMove({5, 50});
    Hand.TurnWheel(-1);
    EXPECT_THAT(Frame(), IsEmpty());
    Hand.MouseMove({50, 50});
    Hand.TurnWheel(-1);
    EXPECT_THAT(Frame(), ElementsAre("pinch Begin 0", "pinch Update -500", "pinch End 0"));
    Hand.KeyDown("-");
    Hand.KeyDown("=");
    // With the keys held, the update is 20 and shows no trace of a wheel step of 500. No end
    // follows in this frame.
    Hand.TurnWheel(1);
    EXPECT_THAT(Frame(), ElementsAre("pinch Begin 0", "pinch Update 20"));

    Stroke({50, 70});
    Messages.clear();
    // The wheel turns during a drag: the earlier zoom is closed, and no new pinch update appears
    // beside the drag.
    Hand.TurnWheel(1);
    EXPECT_THAT(Frame(), ElementsAre("pinch End 0", "drag Move 0"));
}

}  // namespace
