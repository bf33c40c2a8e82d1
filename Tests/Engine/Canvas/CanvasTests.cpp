/*
 * Checks how a canvas places, builds and draws its objects on a screen of 400 x 300 pixels.
 * Rectangles answer at once when they are asked, while meshes, automatic layouts and what is on
 * the screen follow with App.Step, so most tests change something, step, and then read pixels,
 * sizes or counters. Several tests guard what could go unnoticed: values that are no numbers,
 * graphics that throw, and work that is repeated without need.
 */
#include "Canvas/CanvasComponents.h"
#include "Canvas/CanvasGroup.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/RectMask.h"
#include "Canvas/TextLabel.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Scene/ComponentTypes.h"
#include "Support/ExpectedFailures.h"

#include <gmock/gmock.h>

namespace {

using CanvasTest = CanvasFixture;

TEST_F(CanvasTest, RectanglesFollowTheirAnchors) {
    auto& panel = RectTransform::Of(Box("Panel", {0, 0}, {200, 100}));
    auto& child = RectTransform::Of(Box("Child", {0, 0}, {50, 20}, &panel.Object()));
    child.SetAnchors({0, 0}, {1, 0});  // as wide as the panel, at its bottom
    child.SetSizeDelta({-20, 30});
    child.SetPivot({0.5f, 0});
    // The panel's width of 200 less 20 gives 180. The rectangle counts from the pivot at the
    // middle of its lower edge, hence x = -90 and y = 0.
    EXPECT_EQ(child.GetRect(), (Rect{-90, 0, 180, 30}));
    // The first corner is the lower left one: the child is centred at x = 200 and stands on the
    // panel's lower edge at y = 100.
    EXPECT_EQ(child.WorldCorners()[0], Vector3(110, 100, 0));

    panel.SetSizeDelta({300, 100});
    EXPECT_EQ(child.Size(), Vector2(280, 30));

    child.GetTransform().SetLocalPosition({10, -45, 0});  // somebody moves the object itself
    // The anchors lie at the panel's lower edge, 50 below its middle, so a local y of -45 is 5
    // above them.
    EXPECT_EQ(child.AnchoredPosition(), Vector2(10, 5));
    panel.SetSizeDelta({300, 200});
    // The local position has to change with the panel's height; the distance from the anchors is
    // what stays.
    EXPECT_EQ(child.AnchoredPosition(), Vector2(10, 5));
}

TEST_F(CanvasTest, ABadValueDoesNoLastingHarm) {
    auto& panel = RectTransform::Of(Box("Panel", {30, 20}, {200, 100}));
    auto& child = RectTransform::Of(Box("Child", {10, 5}, {-20, 30}, &panel.Object()));
    child.SetAnchors({0, 0}, {1, 0});
    // Taken before the first mistake, as the measure for each repair.
    const auto corners = child.WorldCorners();
    // Each entry spoils one property, of the panel or of its child, through the setter that a
    // caller would use.
    const std::pair<const char*, std::function<void(Vector2 bad)>> mistakes[]{
        {"size", [&](Vector2 bad) { panel.SetSize(bad); }},
        {"anchors", [&](Vector2 bad) { panel.SetAnchors(bad, bad); }},
        {"anchored position", [&](Vector2 bad) { panel.SetAnchoredPosition(bad); }},
        {"place", [&](Vector2 bad) { panel.GetTransform().SetLocalPosition({bad, 0}); }},
        {"child's place", [&](Vector2 bad) { child.GetTransform().SetLocalPosition({bad, 0}); }},
    };
    // The two go wrong differently: NAN fails each comparison, while infinity passes some and
    // becomes NAN once it is subtracted from itself.
    for (const float bad : {NAN, INFINITY})
        for (const auto& [name, make] : mistakes) {
            SCOPED_TRACE(name);
            make(Vector2(bad));
            // Lets the bad value pass through a whole frame before it is put right.
            App.Step();
            // With both anchors in one point, the panel's size no longer depends on that of the
            // canvas.
            panel.SetAnchors(Vector2(0.5f), Vector2(0.5f));
            panel.SetSize({200, 100});
            panel.SetAnchoredPosition({30, 20});
            // Sets the pivot that the child already has. Its anchors, size and place aren't given
            // again, so they must have outlived the mistake.
            child.SetPivot(child.Pivot());
            EXPECT_EQ(child.WorldCorners(), corners);
        }
}

TEST_F(CanvasTest, ALayoutForgetsABadValue) {
    auto& bubble = Box("Bubble", {0, 0}, {10, 10});
    Box("Line", {0, 0}, {50, 20}, &bubble);
    auto& stack = bubble.Add<StackLayout>();
    stack.SetFitsContent(true);
    for (const float bad : {NAN, INFINITY}) {
        // The bubble fits its content, so bad padding goes straight into its size during the next
        // step.
        stack.SetPadding({bad, bad, bad, bad});
        App.Step();
        stack.SetPadding({});
        App.Step();
        // Without padding the bubble is exactly as large as its only line.
        EXPECT_EQ(RectTransform::Of(bubble).Size(), Vector2(50, 20));
    }
}

TEST_F(CanvasTest, AnInactiveObjectIsInPlaceAlready) {
    SceneObject& panel = Box("Panel", {0, 0}, {200, 100});
    // Switched off before the child exists, and there is no step in this test: the rectangle has
    // to be worked out when it is asked for.
    panel.SetActive(false);
    auto& child = RectTransform::Of(App.Get<Scenes>().Create("Child", &panel));
    child.Stretch(10);
    // Stretch leaves 10 on each side: 200 - 20 by 100 - 20, with the lower left corner 10 inside
    // that of the panel at (100, 100).
    EXPECT_EQ(child.Size(), Vector2(180, 80));
    EXPECT_EQ(child.WorldCorners()[0], Vector3(110, 110, 0));
}

TEST_F(CanvasTest, AGraphicThatCannotBeBuiltHoldsNobodyUp) {
    // An image that throws while its mesh is built, but only as long as it is red.
    struct Fussy final : Image {
        void OnPopulateMesh(MeshBuilder& builder) override {
            if (GetColor() == Color{1, 0, 0, 1}) throw std::runtime_error("no red");
            Image::OnPopulateMesh(builder);
        }
    };
    // Has to exist before the first step, so that the failure is collected here.
    ExpectedFailures failures;
    auto& fussy = Box("Fussy", {-100, 0}, {100, 100}).Add<Fussy>();
    auto& other = Box("Other", {100, 0}, {100, 100}).Add<Image>();
    const auto pixels = [&] {
        const Picture picture = Screen.TakePicture();
        // One point in the middle of each box, without the alpha.
        return std::pair(picture.At(100, 150) & 0xffffff, picture.At(300, 150) & 0xffffff);
    };
    fussy.SetColor({1, 0, 0, 1});
    other.SetColor({0, 1, 0, 1});
    // The neighbour must appear although Fussy throws, and three frames must give a single report.
    for (int i = 0; i < 3; ++i) App.Step();
    EXPECT_EQ(pixels(), std::pair(0x000000U, 0x00ff00U));
    EXPECT_THAT(failures.Take(), testing::ElementsAre(testing::EndsWith("no red"))) << "and not again in each frame";

    // A new colour calls for another build, which now succeeds: a failure doesn't shut the graphic
    // out for good.
    fussy.SetColor({0, 0, 1, 1});
    other.SetColor({1, 0, 0, 1});
    App.Step();
    EXPECT_EQ(pixels(), std::pair(0x0000ffU, 0xff0000U));
}

TEST_F(CanvasTest, PointsOfTheScreenFallOnTurnedObjects) {
    auto& rect = RectTransform::Of(Box("Card", {0, 0}, {100, 50}));
    rect.GetTransform().SetLocalRotation(AngleAxis(90, Axis::Forward));
    const View view = Root.GetView();
    // After a quarter turn the card's own x axis points up the screen, so 40 pixels above its
    // middle is (40, 0) to the card.
    const auto point = rect.PointFromScreen({200, 190}, view);
    ASSERT_TRUE(point);
    EXPECT_NEAR(point->x, 40, 0.01f);
    EXPECT_NEAR(point->y, 0, 0.01f);
    // The turned card covers 175 to 225 by 100 to 200. Unturned it would cover 150 to 250 by 125
    // to 175, and both answers would be the other way round.
    EXPECT_TRUE(rect.ContainsScreenPoint({210, 190}, view));
    EXPECT_FALSE(rect.ContainsScreenPoint({230, 150}, view));
}

TEST_F(CanvasTest, ScalesToItsReferenceSize) {
    Root.SetReferenceSize({200, 100});
    App.Step();
    // The width would allow 400 / 200 = 2 and the height 300 / 100 = 3; the smaller one counts,
    // which leaves 200 x 150 units.
    EXPECT_FLOAT_EQ(Root.ScaleFactor(), 2);
    EXPECT_EQ(Root.Size(), Vector2(200, 150));
    auto& rect = RectTransform::Of(Box("Dot", {100, 75}, {10, 10}));
    // 100 and 75 units from the middle, doubled, reach the upper right corner of the screen.
    EXPECT_EQ(rect.GetTransform().Position(), Vector3(400, 300, 0));
}

TEST_F(CanvasTest, AStillCanvasBuildsNothing) {
    auto& image = Box("Image", {0, 0}, {100, 100}).Add<Image>();
    auto& label = Box("Label", {0, 0}, {100, 100}).Add<TextLabel>();
    label.SetText("Hola");
    // Gives everything time to settle before the count is taken.
    for (int i = 0; i < 3; ++i) App.Step();
    const int built = All.BuiltGraphics();
    for (int i = 0; i < 3; ++i) App.Step();
    EXPECT_EQ(All.BuiltGraphics(), built);
    image.SetColor({1, 0, 0, 1});
    image.SetAlpha(0.5f);
    App.Step();
    // Two changes to one image within a frame cost one build, and the label isn't built again.
    EXPECT_EQ(All.BuiltGraphics(), built + 1);
}

TEST_F(CanvasTest, APixelPerfectCanvasKeepsWhatMovesOnWholePixels) {
    Template file;
    // The setting comes from a template, which makes a canvas of its own beside Root.
    file.Content = Json::Parse(R"({"components": [{"type": "Canvas", "pixelPerfect": true}]})");
    AddCanvasComponents(App.Get<ComponentTypes>());
    SceneObject& box = Box("Box", {0, 0}, {20, 20}, &App.Get<Scenes>().Instantiate(file, nullptr));
    box.Add<Image>();
    // The same box is moved each time, so snapping has to work for movement too and not just for
    // the first build. The offsets round to 0, 1 and 1.
    for (const float x : {0.3f, 0.8f, 1.4f}) {
        RectTransform::Of(box).SetAnchoredPosition({x, 0});
        App.Step();
        const Picture picture = Screen.TakePicture();
        const int left = 190 + int(std::round(x));
        // Black right beside white: an edge between pixels would give a grey column here.
        EXPECT_EQ(picture.At(left - 1, 150), 0xff000000U) << x;
        EXPECT_EQ(picture.At(left, 150), 0xffffffffU) << x;
    }
}

TEST_F(CanvasTest, APictureMayBeTakenBeforeAChangeIsBuilt) {
    auto& image = Box("Image", {0, 0}, {100, 100}).Add<Image>();
    // The test keeps no pointer to this material, so taking it from the image may free it.
    image.SetMaterial(std::make_shared<Material>(Screen.FlatMaterial()));
    App.Step();
    image.SetMaterial(nullptr);
    // There is no step since the change, so what is drawn was built with the old material, which
    // must still be usable.
    EXPECT_EQ(Screen.TakePicture().At(200, 150), 0xffffffffU);
}

TEST_F(CanvasTest, DrawsInHierarchyOrderWithGroupsAndMasks) {
    const auto pixel = [&](int x, int y) { return Screen.TakePicture().At(x, y) & 0xffffff; };
    SceneObject& red = Box("Red", {0, 0}, {100, 100});
    red.Add<Image>().SetColor({1, 0, 0, 1});
    SceneObject& blue = Box("Blue", {0, 0}, {100, 100});
    blue.Add<Image>().SetColor({0, 0, 1, 1});
    App.Step();
    // Blue comes later among its siblings and covers red.
    EXPECT_EQ(pixel(200, 150), 0x0000ffU);

    red.SetSiblingIndex(1);
    App.Step();
    EXPECT_EQ(pixel(200, 150), 0xff0000U);

    // An alpha of 0 on the group hides red, though its image stays opaque.
    red.Add<CanvasGroup>().SetAlpha(0);
    App.Step();
    EXPECT_EQ(pixel(200, 150), 0x0000ffU);

    SceneObject& wide = Box("Wide", {0, 0}, {300, 20}, &blue);
    wide.Add<Image>().SetColor({0, 1, 0, 1});
    blue.Add<RectMask>();
    App.Step();
    EXPECT_EQ(pixel(200, 150), 0x00ff00U);
    // Wide reaches from x = 50 to 350, but the mask cuts it at blue's right edge, x = 250.
    EXPECT_EQ(pixel(260, 150), 0x000000U);
}

TEST_F(CanvasTest, OnlyObjectsOfItsOwnCanvasMakeALayoutRunAgain) {
    struct CountedLayout final : LayoutGroup {
        // Places nothing and only counts how often the canvas asks for a layout.
        void LayOut() override { ++Runs; }
        int Runs = 0;
    };
    auto& layout = Box("List", {0, 0}, {100, 100}).Add<CountedLayout>();
    App.Step();
    const int runs = layout.Runs;
    // A new canvas changes the hierarchy, but not below the canvas that holds the list.
    App.Get<Scenes>().Create("Marker").Add<Canvas>();
    App.Step();
    EXPECT_EQ(layout.Runs, runs);
    Box("Row", {0, 0}, {10, 10}, &layout.Object());
    App.Step();
    // A new child of the layout is reason enough for one more run, and for no more than one.
    EXPECT_EQ(layout.Runs, runs + 1);
}

TEST_F(CanvasTest, LayoutsPlaceShownChildrenAndFitThem) {
    SceneObject& bubble = Box("Bubble", {0, 0}, {10, 10});
    auto& stack = bubble.Add<StackLayout>();
    stack.SetPadding({10, 10, 10, 10});
    stack.SetSpacing(5);
    stack.SetFitsContent(true);
    Box("Title", {0, 0}, {60, 20}, &bubble);
    SceneObject& options = Box("Options", {0, 0}, {1, 1}, &bubble);
    auto& grid = options.Add<GridLayout>();
    grid.SetCellSize({30, 40});
    grid.SetColumns(2);
    grid.SetFitsContent(true);
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(&Box("Cell", {0, 0}, {1, 1}, &options));
    // Lays out at once, without a step, and has to settle the inner grid before the bubble can fit
    // it.
    LayoutGroup::Rebuild(bubble);
    // Two rows of two cells make the grid 60 x 80. Width: 10 + 60 + 10. Height: 10 + 20 + 5 + 80 +
    // 10.
    EXPECT_EQ(RectTransform::Of(bubble).Size(), Vector2(80, 125));
    EXPECT_EQ(RectTransform::Of(*cells[3]).Size(), Vector2(30, 40));
    // The last cell is at the lower right, so its middle is half a cell from the grid's middle.
    EXPECT_EQ(cells[3]->GetTransform().LocalPosition(), Vector3(15, -20, 0));

    cells[0]->SetActive(false);
    cells[1]->SetActive(false);
    App.Step();
    // Two hidden cells leave a single row, which takes 40 off the height.
    EXPECT_EQ(RectTransform::Of(bubble).Size(), Vector2(80, 85));
}

}  // namespace
