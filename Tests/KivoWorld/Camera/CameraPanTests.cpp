/*
 * Sends finger, pinch and pan signals to the overview camera and checks where it looks afterwards.
 * Drags move the ground with the finger and may end in a fling, pinches change the distance, and
 * both stop at limits. Glides, the level-up zoom and the session's pull-back take the view for a
 * while and must give it back without taking it from a later camera. The fixture notes drag and
 * arrival reports in Heard, and taking them empties the list for the next check.
 */
#include "Camera/CameraSignals.h"
#include "Camera/SessionCompletionCameraBehaviour.h"
#include "Camera/WorldLevelUnlockCameraBehaviour.h"
#include "KivoWorld/Support/StageFixture.h"
#include "WorldLevel/RewardPresentationDirector.h"

using testing::ElementsAre;

namespace {

struct CameraPanTests : StageFixture {
    void Configure(Scope& scope) override { scope.Register<RewardPresentationDirector>().As<IRewardPresentationDirector>(); }

    // So many pixels in each of ten frames. The finger stays down.
    void Drag(Vector2 step) {
        Publish(InputDragEvent{DragPhase::Begin});
        for (int frame = 0; frame < 10; ++frame) {
            Publish(InputDragEvent{DragPhase::Move, Middle, step});
            Run(0.01);
        }
    }
    void RestAndLift() {
        // The finger rests for 0.6 seconds before it lifts, so no speed is left for a fling and
        // only the drag itself is measured.
        for (int frame = 0; frame < 60; ++frame) {
            Publish(InputDragEvent{DragPhase::Move});
            Run(0.01);
        }
        Publish(InputDragEvent{DragPhase::End});
        Run(0.1);
    }
    // Measured against the overview's normal distance of about 42.4: negative is nearer, positive
    // farther away.
    float Zoom() const { return Distance(EyePosition(), Aim()) - std::hypot(30.0f, 30.0f); }
    VirtualCamera& CloseUp() {
        return *Make(
                    R"({"name": "Close-up", "position": [0, 5, -5], "rotation": [45, 0, 0], "components": [{"type": "VirtualCamera"}]})")
                    .Find<VirtualCamera>();
    }
};

TEST_F(CameraPanTests, TheGroundFollowsTheFinger) {
    Drag({6, 0});
    RestAndLift();
    // Ten frames of six pixels move the ground point by the same sixty pixels.
    EXPECT_NEAR(OnScreen({0, 0, 0}).x, Middle.x + 60, 0.5);
    // Ten frames of drag and sixty of rest, at 0.01 seconds each, make 700 milliseconds. Summing
    // the frames can fall just short of that, hence 699.
    EXPECT_THAT(Heard.Take(), ElementsAre(testing::AnyOf("drag Default true 700", "drag Default true 699")));
}

TEST_F(CameraPanTests, AFlingGlidesOnAndStopsAtTheBounds) {
    Drag({-1, 0});
    Publish(InputDragEvent{DragPhase::End});
    Run(3);
    // Ten pixels move the aim by 0.77, so at one pixel per frame it goes at 7.7 a second. Slowing
    // to 5 percent each second, it glides on for 7.7 / 3.0 = 2.57 and ends near 3.34.
    EXPECT_NEAR(Aim().x, 0.77 + 7.7 / -std::log(0.05), 0.1);

    Drag({-30, 0});
    Publish(InputDragEvent{DragPhase::End});
    Run(4);
    EXPECT_THAT(Aim(), IsNear(Vector3(20, 0, 0), 0.05));
}

TEST_F(CameraPanTests, AFingerStopsAFlingAndACloseUpEndsIt) {
    const auto fling = [this] {
        Drag({-3, 0});
        Publish(InputDragEvent{DragPhase::End});
        Run(0.05);
    };
    fling();
    // Touching the screen is enough to stop the fling. No drag has to begin.
    Publish(InputPressEvent{PressPhase::Down, Middle});
    Vector3 before = EyePosition();
    Run(1);
    EXPECT_THAT(EyePosition(), IsNear(before, 1e-3));

    fling();
    const ViewUse view = Controller->EnterWorldLevelUp(CloseUp());
    Run(1);
    // Read while the close-up has the view. Had the fling gone on underneath, the overview would
    // return somewhere else.
    before = Overview->GetTransform().Position();
    Controller->GiveBack(view);
    Run(2);
    EXPECT_THAT(EyePosition(), IsNear(before, 1e-3));
}

TEST_F(CameraPanTests, ACancelledDragLeavesTheViewWhereItIs) {
    Drag({10, 0});
    const Vector3 before = EyePosition();
    Publish(InputDragEvent{DragPhase::Cancel});
    Run(1);
    EXPECT_THAT(EyePosition(), IsNear(before, 1e-4));
    // A cancelled drag gives neither a fling nor a report.
    EXPECT_THAT(Heard.Take(), ElementsAre());
}

TEST_F(CameraPanTests, BeyondTheBoundsTheOnlyWayIsBack) {
    // Puts the aim at x = 30, well outside the bound at 20 where the fling above stopped.
    Controller->UpdateDefaultCameraPosition({30, 30, -30});
    Run(0.01);
    Drag({-5, 0});
    RestAndLift();
    // Pushing farther out does nothing, and the drag is reported as one that didn't move the view.
    EXPECT_NEAR(Aim().x, 30, 0.01);
    EXPECT_THAT(Heard.Take(), ElementsAre(testing::StartsWith("drag Default false")));

    Drag({5, 0});
    RestAndLift();
    const float returned = Aim().x;
    // Fifty pixels at about 0.077 each lead back by almost 4, to roughly 26. That is still
    // outside, so the next outward drag is refused as well.
    EXPECT_LT(returned, 27);
    Drag({-5, 0});
    RestAndLift();
    EXPECT_NEAR(Aim().x, returned, 0.01);
}

TEST_F(CameraPanTests, PinchesZoomWithinLimits) {
    // The pinches add up: 100 pixels bring the camera 2 nearer, 5000 more would be another 100 but
    // stop at 10, and the last one runs into the far limit of 20.
    for (const auto& [pixels, zoom] : {std::pair{100.0f, -2}, {5000.0f, -10}, {-9000.0f, 20}}) {
        Publish(InputPinchEvent{PinchPhase::Update, pixels});
        Run(1);
        EXPECT_NEAR(Zoom(), zoom, 0.02);
    }
}

TEST_F(CameraPanTests, ACloseUpIsNotDisturbed) {
    Controller->FocusOnObject(CloseUp());
    Run(1);
    Drag({10, 0});
    Publish(InputDragEvent{DragPhase::End});
    Publish(InputPinchEvent{PinchPhase::Update, 300});
    EXPECT_THAT(Heard.Take(), ElementsAre(testing::StartsWith("drag FocusedOnObject false")));
    Controller->ResetToDefault();
    Run(1);
    // The drag, its release and the pinch must not be saved up and applied once the overview is
    // back.
    EXPECT_THAT(EyePosition(), IsNear(Vector3(0, 30, -30), 0.01));
}

struct CameraGlideTests : CameraPanTests {
    SceneObject* Glide = nullptr;

    void SetUp() override {
        StageFixture::SetUp();
        Glide = &Make(R"({"name": "Glide", "rotation": [45, 0, 0],
            "components": [{"type": "VirtualCamera"}, {"type": "CameraGlideBehaviour", "camera": "."}]})");
        On<CameraPanEndedSignal>([this](auto end) { Heard.Say("arrived {}", end.Arrived); });
        // One frame lets the new behaviour start before a test sends it a request.
        Run(0.01);
    }
};

TEST_F(CameraGlideTests, BringsThePointToTheMiddleAndHandsBackToTheOverview) {
    for (const float arrivalDistance : {0.5f, 0.0f}) {
        // The targets are at x = 35 and x = 60, beyond the bound for fingers, which doesn't hold
        // for a glide. The second starts where the first ended.
        const Vector3 target(60 - 50 * arrivalDistance, 0, -8);
        Publish(PanToPositionSignal{target, arrivalDistance});
        Run(9);
        EXPECT_THAT(Heard.Take(), ElementsAre("arrived true"));
        EXPECT_THAT(Aim(), IsNear(target, 0.05));
        EXPECT_TRUE(Overview->Find<VirtualCamera>()->IsLive());
    }
}

TEST_F(CameraGlideTests, WaitsForTheWayBackFromACloseUp) {
    const ViewUse view = Controller->FocusOnObject(CloseUp());
    Run(1);
    Controller->GiveBack(view);
    // Sent while the camera is still blending back. The glide must wait for that instead of
    // reporting that it was refused.
    Publish(PanToPositionSignal{{3, 0, 3}, 0.01f});
    Run(9);
    EXPECT_THAT(Heard.Take(), ElementsAre("arrived true"));
    EXPECT_THAT(EyePosition(), IsNear(Vector3(3, 30, -27), 0.1));
}

TEST_F(CameraGlideTests, EndsUnarrivedWhenInterruptedRefusedOrDestroyed) {
    const PanToPositionSignal request{{15, 0, 0}, 0.5f};
    Publish(request);
    Run(0.2);
    Controller->FocusOnObject(CloseUp());
    Run(0.01);
    // Each request ends in its own way: the first is interrupted by the close-up, this one is
    // refused because the close-up has the view, and the last loses its glide object.
    Publish(request);
    Controller->ResetToDefault();
    Publish(request);
    Glide->Destroy();
    Run(0.1);
    EXPECT_THAT(Heard.Take(), ElementsAre("arrived false", "arrived false", "arrived false"));
}

TEST_F(CameraPanTests, TheLevelUpLeansInAfterAPauseAndStaysUntilReleased) {
    auto& zoom = *Make(R"({"name": "Level-up", "components": [{"type": "VirtualCamera"},
        {"type": "WorldLevelUnlockCameraBehaviour", "worldLevelUnlockCamera": "."}]})")
                      .Find<WorldLevelUnlockCameraBehaviour>();
    const auto stage = zoom.BeginAnticipationZoomAsync({}, zoom.Ended());
    Run(0.45);
    // The view is still the overview's at 0.45 seconds, and the stage is done by 0.55, before the
    // zoom itself has finished.
    EXPECT_EQ(Controller->CurrentState(), CameraState::Default);
    Run(0.1);
    EXPECT_TRUE(stage.IsDone());
    Run(2);
    EXPECT_NEAR(Zoom(), -10, 0.02);
    zoom.Release();
    Run(1);
    EXPECT_NEAR(Zoom(), 0, 0.02);
}

TEST_F(CameraPanTests, TheSessionsEndPullsBackAndLeavesALaterCameraAlone) {
    auto& pullback = *Make(R"({"name": "Completion", "components": [{"type": "VirtualCamera"},
        {"type": "SessionCompletionCameraBehaviour", "camera": "."}]})")
                          .Find<SessionCompletionCameraBehaviour>();
    pullback.Play();
    Run(2.5);
    EXPECT_NEAR(Zoom(), 3, 0.05);
    Controller->FocusOnObject(CloseUp());
    // The close-up has taken over, so resetting the pull-back must not send the view home.
    pullback.ResetCamera();
    EXPECT_EQ(Controller->CurrentState(), CameraState::FocusedOnObject);
}

}  // namespace
