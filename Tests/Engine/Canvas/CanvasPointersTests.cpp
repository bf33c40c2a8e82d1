/*
 * Sends presses, moves and releases to a canvas and checks which object hears of them and what it
 * does. The tests place boxes around the middle of the screen at (200, 150), step the engine so
 * that the boxes can be hit, and then mostly call Events directly; the first test also takes the
 * longer way through Hand. ScrollViewTest adds a window with taller content and a drag that is
 * spread over frames, because scrolling depends on time as well as on distance.
 */
#include "Canvas/Button.h"
#include "Canvas/CanvasGroup.h"
#include "Canvas/ScrollView.h"
#include "Canvas/Slider.h"
#include "Canvas/Toggle.h"
#include "Engine/Canvas/CanvasFixture.h"

namespace {

using CanvasPointersTest = CanvasFixture;

// What a press does, written down in the order in which it is told.
struct PressLog final : Component, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler, IPointerExitHandler {
    std::string Log;
    void OnPointerDown(const CanvasPointer&) override { Log += "down "; }
    void OnPointerUp(const CanvasPointer&) override { Log += "up "; }
    void OnPointerClick(const CanvasPointer&) override { Log += "click "; }
    void OnPointerExit(const CanvasPointer&) override { Log += "exit "; }
};

TEST_F(CanvasPointersTest, ReleaseComesBeforeTheClick) {
    SceneObject& panel = Box("Panel", {0, 0}, {100, 100});
    // The panel listens but has no graphic. The press hits the image of its child Face and has to
    // travel up to the parent.
    auto& log = panel.Add<PressLog>();
    Box("Face", {0, 0}, {50, 50}, &panel).Add<Image>();
    App.Step();

    Hand.MouseDown(MouseButton::Left, {200, 150});
    // The fixture gives Input no loop, so it is stepped by hand, and before the engine, which then
    // passes on what was gathered.
    Hand.Step();
    App.Step();
    Hand.MouseUp(MouseButton::Left, {200, 150});
    Hand.Step();
    App.Step();
    EXPECT_EQ(log.Log, "down up click ");

    log.Log.clear();
    Events.Down(0, {200, 150});
    // Face ends at x = 225, so this leaves it. The release still goes to the object that took the
    // press, but there is no click.
    Events.Move(0, {300, 150});
    Events.Up(0, {300, 150});
    EXPECT_EQ(log.Log, "down exit up ") << "let go beside it";
    EXPECT_TRUE(Events.IsOverInterface({200, 150}));
    EXPECT_FALSE(Events.IsOverInterface({300, 150}));
}

TEST_F(CanvasPointersTest, TheFrontmostLayerTakesThePress) {
    auto& other = App.Get<Scenes>().Create("Front").Add<Canvas>();
    // Lifts this canvas above Root, whose order is left as it is.
    other.SetSortingOrder(5);
    const auto addButton = [&](SceneObject& parent, int& clicks) -> SceneObject& {
        SceneObject& object = App.Get<Scenes>().Create("Button", &parent);
        object.Add<Image>();
        // The counter is captured by reference and must be alive at each tap.
        object.Add<Button>().Clicked.Subscribe(other, [&clicks] { ++clicks; });
        return object;
    };
    int back = 0, front = 0;
    addButton(Root.Object(), back);
    SceneObject& cover = addButton(other.Object(), front);
    App.Step();
    const auto tap = [&] {
        Events.Down(0, {200, 150});
        Events.Up(0, {200, 150});
    };
    tap();
    EXPECT_EQ(std::pair(back, front), std::pair(0, 1));

    cover.Find<Button>()->SetInteractable(false);
    tap();
    EXPECT_EQ(std::pair(back, front), std::pair(0, 1)) << "a disabled button swallows the press";

    // Unlike a disabled button, a group that blocks no raycasts lets the press through to the
    // button behind, so this time back counts.
    cover.Add<CanvasGroup>().SetBlocksRaycasts(false);
    tap();
    EXPECT_EQ(std::pair(back, front), std::pair(1, 1));
}

TEST_F(CanvasPointersTest, WhatWasDestroyedTakesNoPress) {
    SceneObject& object = Box("Square", {0, 0}, {100, 100});
    object.Add<Image>();
    App.Step();
    EXPECT_TRUE(Events.IsOverInterface({200, 150}));
    object.Destroy();
    // Destroy is followed by a step before the canvas is asked again.
    App.Step();
    EXPECT_FALSE(Events.IsOverInterface({200, 150}));
}

TEST_F(CanvasPointersTest, GroupsDisableWhatIsInThem) {
    SceneObject& panel = Box("Panel", {0, 0}, {100, 100});
    auto& group = panel.Add<CanvasGroup>();
    SceneObject& object = Box("Toggle", {0, 0}, {100, 100}, &panel);
    object.Add<Image>();
    auto& toggle = object.Add<Toggle>();
    App.Step();
    group.SetInteractable(false);
    // No step lies between: the toggle knows at once that its group was disabled.
    EXPECT_EQ(toggle.State(), SelectionState::Disabled);
    // Calls the handler directly, past the event system, so the toggle itself has to refuse the
    // click.
    toggle.OnPointerClick({});
    EXPECT_FALSE(toggle.IsOn());
    group.SetInteractable(true);
    toggle.OnPointerClick({});
    EXPECT_TRUE(toggle.IsOn());
}

TEST_F(CanvasPointersTest, SlidersFollowTheFinger) {
    SceneObject& object = Box("Slider", {0, 0}, {200, 20});
    object.Add<Image>();
    auto& handle = RectTransform::Of(Box("Handle", {0, 0}, {20, 20}, &object));
    auto& slider = object.Add<Slider>();
    // There is no fill here; the slider works with a handle alone.
    slider.SetParts(nullptr, &handle);
    slider.SetMaxValue(10);
    slider.SetWholeNumbers(true);
    App.Step();
    // The slider runs from x = 100 to 300, so 164 gives 64 / 200 * 10 = 3.2, which becomes 3 in
    // whole numbers.
    Events.Down(0, {164, 150});
    EXPECT_EQ(slider.Value(), 3);
    Events.Move(0, {166, 150});
    // Far beyond the right end: the value stops at its maximum, and the handle at x = 300.
    Events.Move(0, {900, 150});
    EXPECT_EQ(slider.Value(), 10);
    EXPECT_EQ(handle.GetTransform().Position().x, 300);
}

// A window of 100 x 100 with content four times as high, which leaves 300 pixels to scroll. The
// members are initialised in this order, and Content and Scroll need Window.
struct ScrollViewTest : CanvasPointersTest {
    SceneObject& Window = Box("Window", {0, 0}, {100, 100});
    RectTransform& Content = RectTransform::Of(Box("Content", {0, 0}, {100, 400}, &Window));
    ScrollView& Scroll = Window.Add<ScrollView>();
    int Clicks = 0;

    void SetUp() override {
        // Pivot and anchors both sit at the top middle, so an anchored y of 0 means that the upper
        // edges meet, and a positive y has scrolled towards the lower end.
        Content.SetPivot({0.5f, 1});
        Content.SetAnchors({0.5f, 1}, {0.5f, 1});
        Content.SetAnchoredPosition({0, 0});
        Content.Object().Add<Image>();
        // The button covers the whole content, so each drag also begins as a press on it.
        Content.Object().Add<Button>().Clicked.Subscribe(Scroll, [this] { ++Clicks; });
        App.Step();
    }
    // Moves the finger in ten equal parts with a frame for each, so that the view can measure a
    // speed. The finger stays down; the caller lets go.
    void Drag(float distance) {
        Events.Down(0, {200, 150});
        App.Step();
        for (int i = 1; i <= 10; ++i) {
            Events.Move(0, {200, 150 + distance * float(i) / 10});
            App.Step();
        }
    }
};

TEST_F(ScrollViewTest, FollowsTheFingerAndSparesTheButtons) {
    Drag(100);
    EXPECT_NEAR(Content.AnchoredPosition().y, 90, 1) << "the first ten pixels still count as a press";
    Events.Up(0, {200, 250});
    // The press began on the button but turned into a drag, so no click comes of it.
    EXPECT_EQ(Clicks, 0);
    App.Step();
    EXPECT_GT(Content.AnchoredPosition().y, 91) << "it glides on";
}

TEST_F(ScrollViewTest, SpringsBackFromItsEdge) {
    Drag(-100);
    // Pulled down from the upper edge, the content follows only in part: a free drag would take it
    // to about -90.
    EXPECT_LT(Content.AnchoredPosition().y, -10);
    EXPECT_GT(Content.AnchoredPosition().y, -60) << "it resists";
    Events.Up(0, {200, 50});
    // Enough frames for the spring to come to rest.
    for (int i = 0; i < 90; ++i) App.Step();
    EXPECT_NEAR(Content.AnchoredPosition().y, 0, 0.01f);

    // Clamped movement has no give, so the same drag leaves the content at its edge.
    Scroll.SetMovement(MovementType::Clamped);
    Drag(-100);
    EXPECT_NEAR(Content.AnchoredPosition().y, 0, 0.01f);
}

TEST_F(ScrollViewTest, StaysWhereItWasWhileItsPanelIsScaledToNothing) {
    Scroll.SetMovement(MovementType::Clamped);
    // Well within the range of 0 to 300, so clamping has no reason of its own to move it.
    Content.SetAnchoredPosition({0, 120});
    // A scale of zero can't be inverted, so nothing that is measured in the window's own space has
    // a meaning during these frames.
    Window.GetTransform().SetLocalScale({0, 0, 0});
    for (int i = 0; i < 10; ++i) App.Step();
    EXPECT_EQ(Content.AnchoredPosition(), Vector2(0, 120));
}

TEST_F(ScrollViewTest, FollowsTheFingerAgainAfterAPlaceThatIsNoNumber) {
    // Comparisons with NAN are false, so a plain clamp to a range could let it through.
    Content.SetAnchoredPosition({0, NAN});
    App.Step();
    Drag(100);
    EXPECT_NEAR(Content.AnchoredPosition().y, 90, 1);
    App.Step();
    // Would also fail if the speed were still NAN.
    EXPECT_GT(Scroll.Velocity().y, 0);
}

}  // namespace
