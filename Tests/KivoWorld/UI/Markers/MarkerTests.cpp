/*
 * Checks what floats over the world: names of zones, markers on things, prop labels and the
 * pointer that guides to them. Each is tied to a point in space, so tests project that point with
 * OnScreen and compare it with the element's bounds, or move the camera and see what remains.
 * Screen heights count from the bottom and element bounds from the top. Hiding, close-ups,
 * conversations and scene changes must each take away just what they should.
 */
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueSignals.h"
#include "Display/Camera.h"
#include "Elements/Panel.h"
#include "Interaction/InteractionSignals.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Props/IPropLabelManager.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Guidance/VisualElementPointerAnchor.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/PoiSignals.h"
#include "UI/Markers/ZonePoiMarker.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct MarkerTest : WorldFixture {
    MarkerTest() { Launch(); }

    // The zone has its marker component from the start, but no name floats over it until
    // EnablePoiMarker is called. The door is the part that can be interacted with.
    ZonePoiMarker& SpawnCafe() {
        auto& zone = Spawn(
            R"({"name": "Cafe", "position": [2, 0, 1], "children": [{"name": "Door", "components": [{"type": "InteractableObject"}]}],
            "components": [{"type": "ZonePoiMarker", "poiMarkerId": "cafe", "poiNameLineId": "npc_name_bramwell"}]})");
        Step();
        return *zone.Find<ZonePoiMarker>();
    }
    // Half a second lets the label finish appearing before a test measures or dismisses it.
    void ShowPropLabel(Vector3 place = {0, 1, 0}) {
        Get<IPropLabelManager>().Show("prop_name_bench", *FindObject("Yard"), place);
        Run(0.5);
    }
    bool IsPropLabelShown() { return FindElement("prop-label")->HasClass("prop-label--shown"); }
};

TEST_F(MarkerTest, AZonesNameFloatsOverItAndLeadsIn) {
    const auto& requests = Collect<ExternalInteractionRequestedSignal>();
    auto& cafe = SpawnCafe();
    // Before the marker is enabled, a tap signal with its id leads nowhere.
    Publish(PoiTappedSignal{"cafe"});
    EXPECT_THAT(requests, IsEmpty());

    cafe.EnablePoiMarker();
    // Enabling twice must not listen twice, or the tap and the signal below would make four
    // requests.
    cafe.EnablePoiMarker();
    Step();
    const Rect card = FindElement("poi-pointing-card")->WorldBounds();
    const Vector2 point = OnScreen({2, 0, 1});
    EXPECT_NEAR(card.Centre().x, point.x, 1);
    EXPECT_NEAR(card.Max().y, ScreenSize.y - point.y, 15);
    Tap(*FindElement("poi-pointing-card"));
    Publish(PoiTappedSignal{"cafe"});
    // Another zone's id is ignored, which leaves two requests: one from the card and one from the
    // signal.
    Publish(PoiTappedSignal{"park"});
    EXPECT_EQ(requests.size(), 2u);

    cafe.DisablePoiMarker();  // the same pooled marker comes again, without its earlier listener
    cafe.EnablePoiMarker();
    Step();
    Tap(*FindElement("poi-pointing-card"));
    // One more than before. A listener left from the first use would have made it four.
    EXPECT_EQ(requests.size(), 3u);
}

// The camera slides from 15 units left to 15 right in steps of 0.25. At every stop the card is
// either entirely inside the screen or entirely outside, never cut by the edge. With its point at
// least 60 units from both sides it has to be inside, and at the two ends it has to be gone.
TEST_F(MarkerTest, AZonesNameMakesWayForTheScreensEdgeAndMovesWithoutLayout) {
    SpawnCafe().EnablePoiMarker();
    Run(0.5);
    const auto card = FindElement("poi-pointing-card");
    const long layoutPasses = card->GetPanel()->LayoutPasses();
    Transform& camera = FindObject("DefaultCamera")->GetTransform();
    const Vector3 start = camera.Position();
    for (int step = -60; step <= 60; ++step) {
        camera.SetPosition(start + Vector3(0.25f * float(step), 0, 0));
        Run(0.2);
        const float x = OnScreen({2, 0, 1}).x;
        const Rect bounds = card->WorldBounds();
        const bool isWhole = bounds.X >= 0 && bounds.Max().x <= ScreenSize.x;
        const bool isGone = bounds.Max().x <= 0 || bounds.X >= ScreenSize.x;
        EXPECT_TRUE(isWhole || isGone) << x;
        if (x >= 60 && x <= ScreenSize.x - 60) EXPECT_TRUE(isWhole) << x;
        if (std::abs(step) == 60) EXPECT_TRUE(isGone) << x;
    }
    // The card is moved without laying out its panel again, which would cost time on each frame of
    // a camera move.
    EXPECT_EQ(card->GetPanel()->LayoutPasses(), layoutPasses);
}

TEST_F(MarkerTest, AZonesNameLeavesForACloseUpUnlessItAppearsDuringIt) {
    auto& cameras = Get<ICameraController>();
    auto& closeUp = *Spawn(R"({"position": [2, 2, -7], "components": [{"type": "VirtualCamera"}]})").Find<VirtualCamera>();
    auto& cafe = SpawnCafe();
    // The collector is set up once, when the lambda is made, and emptied on each call so only this
    // tap counts. The 1.5 seconds let camera and card settle, and the tap lands 28 units above the
    // zone's point, where the card floats.
    const auto leadsIn = [&, &requests = Collect<ExternalInteractionRequestedSignal>()] {
        Run(1.5);
        requests.clear();
        Tap(OnScreen({2, 0, 1}) + Vector2(0, 28));
        return !requests.empty();
    };
    cafe.EnablePoiMarker();
    EXPECT_TRUE(leadsIn());
    cameras.FocusOnObject(closeUp);
    EXPECT_FALSE(leadsIn());
    cameras.ResetToDefault();
    EXPECT_TRUE(leadsIn());

    cameras.FocusOnObject(closeUp);
    Run(1);
    // Enabled again during the close-up, the name belongs to it and stays usable.
    cafe.DisablePoiMarker();
    cafe.EnablePoiMarker();
    EXPECT_TRUE(leadsIn());
}

TEST_F(MarkerTest, ThePointerFindsTheCafeWhileItsMarkerCanBeSeen) {
    auto& pointer = Get<IUiPointer>();
    auto& cafe = SpawnCafe();
    // The target may be named before its marker exists. The pointer has no rectangle until then
    // and finds it without being told again.
    Publish(PointAtDialogueSignal{"cafe"});
    EXPECT_FALSE(pointer.TryGetTargetScreenRect());
    cafe.EnablePoiMarker();
    Step();
    ASSERT_TRUE(pointer.TryGetTargetScreenRect());
    EXPECT_NEAR(pointer.TryGetTargetScreenRect()->X, OnScreen({2, 0, 1}).x, 0.01);

    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::PoiMarkers, false);
    EXPECT_FALSE(pointer.TryGetTargetScreenRect());
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::PoiMarkers, true);
    // Far off to the side the marker still exists but can't be seen, and that counts as no target.
    FindObject("ZoneMarker")->GetTransform().SetPosition({90, 0, 0});
    EXPECT_FALSE(pointer.TryGetTargetScreenRect());

    Get<IPoiManager>().TrySpawnInteractablePoiMarker("tv", {0, 0, 0});
    Step();
    // A newer anchor takes over the cafe's place. When the old marker goes, it may withdraw only
    // its own anchor, so the pointer must now stand at the tv's card.
    const auto newer = MakeShared<VisualElementPointerAnchor>(World(), FindElement("pointing-card"));
    pointer.SetAnchor(UiElement::Cafe, Ref(*newer));
    cafe.DisablePoiMarker();
    ASSERT_TRUE(pointer.TryGetTargetScreenRect());
    EXPECT_NEAR(pointer.TryGetTargetScreenRect()->Y, OnScreen({0, 0, 0}).y + 11, 1);
}

// Being hidden doesn't free an id: the second spawn is refused and the first position stays. A
// hidden marker takes no taps but works once shown. Leaving the scene removes it, and the id can
// be used again.
TEST_F(MarkerTest, AnIdHasOneMarkerWhichIsHiddenWithAllOthersAndGoesWithItsScene) {
    const auto& taps = Collect<PoiTappedSignal>();
    auto& markers = Get<IPoiManager>();
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::PoiMarkers, false);
    EXPECT_TRUE(markers.TrySpawnInteractablePoiMarker("tv", {1, 0, 0}));
    EXPECT_FALSE(markers.TrySpawnInteractablePoiMarker("tv", {2, 0, 0}));
    EXPECT_EQ(markers.TryGetPoiMarkerPosition("tv"), Vector3(1, 0, 0));
    Step();
    Tap(*FindElement("pointing-card"));
    EXPECT_THAT(taps, IsEmpty());

    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::PoiMarkers, true);
    Step();
    Tap(*FindElement("pointing-card"));
    EXPECT_THAT(taps, ElementsAre(testing::Field(&PoiTappedSignal::Id, "tv")));

    GoTo(SceneId::Cafe);
    EXPECT_FALSE(markers.TryGetPoiMarkerPosition("tv"));
    EXPECT_TRUE(markers.TrySpawnInteractablePoiMarker("tv", {1, 0, 0}));
}

TEST_F(MarkerTest, WhatLiesBehindTheCameraIsNotMirroredIntoThePicture) {
    const Transform& camera = FindObject("DefaultCamera")->GetTransform();
    // Eight units straight behind the camera. Projected without regard to the sign of its depth,
    // this point would land in the middle of the picture.
    Get<IPoiManager>().TrySpawnInteractablePoiMarker("tv", camera.Position() - 8.0f * camera.Forward());
    Step();
    EXPECT_FALSE(FindElement("pointing-card")->WorldBounds().Overlaps({0, 0, ScreenSize.x, ScreenSize.y}));
}

// Names must match exactly, capitals included, and the HUD as a whole is closed to scripts. Hiding
// the quest button a second time changes nothing, so there is one signal. A refused pointer target
// leaves the earlier one in place.
TEST_F(MarkerTest, ScriptsReachOnlySomeElements) {
    const auto& changes = Collect<UiVisibilityChangedSignal>();
    for (const auto* name : {"quest_button", "quest_button", "hud", "Quest_Button"})
        Publish(UiVisibilityDialogueSignal{name, false});
    Publish(PointAtDialogueSignal{"back_button"});
    Publish(PointAtDialogueSignal{"hud"});
    EXPECT_EQ(changes.size(), 1u);
    EXPECT_EQ(Get<IUiPointer>().Target(), UiElement::BackButton);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("<<hide_ui hud>> names no UI element that can be shown or hidden",
                                              "<<hide_ui Quest_Button>> names no UI element that can be shown or hidden",
                                              "<<point_at hud>> names no UI element that can be pointed at"));
}

// Time, a tap, a drag, a conversation and losing sight of the prop each dismiss the label. The
// camera move comes last because nothing puts the camera back.
TEST_F(MarkerTest, APropsNameGoesWhenTheLearnerMovesOn) {
    const std::function<void()> dismissals[] = {
        [this] { Run(3); },
        [this] { Tap({20, 20}); },
        [this] { Drag({20, 20}, {80, 20}); },
        [this] { Publish(DialogueStartedSignal{}); },
        [this] { FindObject("DefaultCamera")->GetTransform().SetPosition({0, -20, 20}); },
    };
    for (const auto& dismiss : dismissals) {
        ShowPropLabel();
        EXPECT_TRUE(IsPropLabelShown());
        dismiss();
        Step();
        EXPECT_FALSE(IsPropLabelShown()) << &dismiss - dismissals;
    }
}

// The tops lie far to the left, far to the right and above the view. The card is held inside those
// edges instead of following its point out.
TEST_F(MarkerTest, APropsNameIsWholeEvenIfThePropsTopIsOffScreen) {
    for (const Vector3& top : {Vector3(-30, 1, 0), Vector3(30, 1, 0), Vector3(0, 25, 10)}) {
        ShowPropLabel(top);
        const Rect card = FindElement("prop-label-card")->WorldBounds();
        EXPECT_TRUE(IsPropLabelShown());
        EXPECT_TRUE(card.X >= 0 && card.Max().x <= ScreenSize.x && card.Y >= 0) << card.X << ", " << card.Y;
    }
}

TEST_F(MarkerTest, APropsNameStaysWhileItsHintIsOpen) {
    ShowPropLabel();
    // The last part of the label's text is the one that opens the hint.
    Tap(*FindElement("prop-label-text")->InnerChildren().back());
    // Longer than the 3 seconds after which a label without a hint goes away.
    Run(5);
    EXPECT_TRUE(IsPropLabelShown());
    EXPECT_FALSE(FindElement("hint-popup")->HasClass("hint-popup--hidden"));

    FindObject("DefaultCamera")->GetTransform().SetPosition({1, 20, -20});
    Step(2);
    EXPECT_TRUE(FindElement("hint-popup")->HasClass("hint-popup--hidden"));
    // With the hint closed by the camera move, the label's time runs again and it leaves as usual.
    Run(3);
    EXPECT_FALSE(IsPropLabelShown());
}

}  // namespace
