/*
 * Shows a small test artboard in widgets on a panel, steps the app and checks pixels, events and
 * the number of widgets drawn again. That count is how the tests tell a real drawing from a reuse
 * of the last one. Loading takes effect in the next frame, so tests step once before they ask a
 * widget for its inputs.
 */
#include "Engine/Canvas/CanvasFixture.h"
#include "Widgets/VectaPanel.h"
#include "Widgets/VectaPlayer.h"
#include "Widgets/VectaWidget.h"

namespace {

// A dot that grows when it is told to, reports when it is grown, and can be tapped.
struct DotArtboard final : VectaArtboard {
    VectaNumber& Radius = Inputs().Add<VectaNumber>("radius_num", 20.0f);
    VectaTrigger& Tapped = AddViewModel().Add("tapped_trig");
    Moment Grown = Never;

    DotArtboard() : VectaArtboard({100, 100}) {
        // Firing the trigger starts the growth and a timer of the same length, so the report comes
        // as the growth ends.
        Inputs().Add("grow_trig").Fired.Subscribe(*this, [this] {
            Start(Grown, 0.1f);
            After(0.1f, [this] { Report("grown"); });
        });
    }
    void Draw(VectorPainter& painter) override {
        // The part grown goes from 0 to 1, so a radius of 20 ends up as 40.
        painter.Circle({50, 50}, Radius.Get() * (1 + Part(Grown, 0.1f))).Fill(Color{1, 0, 0, 1});
    }
    void OnPointerDown(Vector2) override { Tapped.Fire(); }
};

struct VectaWidgetTest : CanvasFixture {
    VectaPlayer& Player = App.Add<VectaPlayer>(App.Get<Loop>());
    VectaPanel& Panel = Box("Panel", {0, 0}, {400, 300}).Add<VectaPanel>();

    void SetUp() override { Player.Add<DotArtboard>("Dot"); }
    // The panel's middle is pixel (200, 150), so a dot placed at x = -100 has its centre at pixel
    // 100.
    VectaWidget& AddDot(Vector2 centre) {
        auto& widget = Box("Dot", centre, {100, 100}, &Panel.Object()).Add<VectaWidget>();
        widget.Load("Dot");
        return widget;
    }
    // The mask drops the topmost byte and leaves the colour alone: 0xff0000 is the dot's red, and
    // 0 means that nothing is drawn there.
    std::uint32_t Pixel(int x, int y) { return Screen.TakePicture().At(x, y) & 0xffffff; }
    void Steps(int count) {
        for (int i = 0; i < count; ++i) App.Step();
    }
};

TEST_F(VectaWidgetTest, LoadsInTheNextFrameAndKnowsItsProperties) {
    VectaWidget& dot = AddDot({0, 0});
    std::vector<VectaStatus> seen;
    // Subscribing after Load is early enough, since the status changes only in the next frame.
    dot.StatusChanged.Subscribe(Panel, [&] { seen.push_back(dot.Status()); });
    EXPECT_EQ(dot.StateMachine(), nullptr);
    App.Step();
    EXPECT_EQ(seen, std::vector{VectaStatus::Loaded});
    EXPECT_TRUE(dot.StateMachine()->GetNumber("radius_num"));
    EXPECT_FALSE(dot.StateMachine()->GetNumber("grow_trig")) << "another kind reads as absent";
    EXPECT_FALSE(dot.ViewModelInstance()->GetTrigger("no/such/path"));

    dot.Load("Nothing");
    App.Step();
    EXPECT_EQ(dot.Status(), VectaStatus::Error);
}

TEST_F(VectaWidgetTest, IsDrawnOnlyWhenSomethingChanged) {
    VectaWidget& dot = AddDot({0, 0});
    AddDot({120, 0});
    Steps(3);
    EXPECT_EQ(Pixel(200, 150), 0xff0000U);
    EXPECT_EQ(Pixel(230, 150), 0x000000U);
    const long drawn = Panel.ChangedWidgets();
    RectTransform::Of(dot.Object()).SetAnchoredPosition({-100, 0});  // moving needs no drawing
    Steps(3);
    EXPECT_EQ(Panel.ChangedWidgets(), drawn);
    EXPECT_EQ(Pixel(100, 150), 0xff0000U);

    dot.StateMachine()->GetNumber("radius_num")->Set(45);
    Steps(3);
    EXPECT_EQ(Panel.ChangedWidgets(), drawn + 1);
    // This pixel is 30 from the dot's new centre at 100: outside the old radius of 20 but inside
    // the new one of 45. The count rises by one, so the other dot was not drawn again.
    EXPECT_EQ(Pixel(130, 150), 0xff0000U);
}

TEST_F(VectaWidgetTest, NeighboursThatComeGoAndChangePlacesCostNoDrawing) {
    std::vector<VectaWidget*> dots;
    for (const float x : {-120.0f, -60.0f, 0.0f, 60.0f}) dots.push_back(&AddDot({x, 0}));
    Steps(3);
    const long drawn = Panel.ChangedWidgets();
    // The dots are centred on pixels 80, 140, 200 and 260. Changing their order and hiding one
    // must leave the count alone, and only the one that comes back is drawn anew.
    dots[0]->Object().SetSiblingIndex(3);
    dots[1]->Object().SetActive(false);
    Steps(3);
    EXPECT_EQ(Panel.ChangedWidgets(), drawn);
    EXPECT_EQ(Pixel(80, 150), 0xff0000U);
    EXPECT_EQ(Pixel(140, 150), 0x000000U);
    dots[1]->Object().SetActive(true);
    Steps(3);
    EXPECT_EQ(Panel.ChangedWidgets(), drawn + 1);
    EXPECT_EQ(Pixel(140, 150), 0xff0000U);
}

TEST_F(VectaWidgetTest, MovesAndReportsEvents) {
    VectaWidget& dot = AddDot({0, 0});
    App.Step();
    std::string reported;
    dot.EventReported.Subscribe(Panel, [&](const std::string& event) { reported += event; });
    dot.StateMachine()->GetTrigger("grow_trig")->Fire();
    Steps(3);
    EXPECT_EQ(reported, "");
    Steps(5);
    EXPECT_EQ(reported, "grown");
    // 35 from the centre is red only once the radius has grown beyond its first 20.
    EXPECT_EQ(Pixel(235, 150), 0xff0000U);
    const long drawn = Panel.ChangedWidgets();
    Steps(3);
    EXPECT_EQ(Panel.ChangedWidgets(), drawn) << "it has come to rest";
}

TEST_F(VectaWidgetTest, PressesReachWhatIsDrawnAndPassTheRest) {
    VectaWidget& dot = AddDot({0, 0});
    App.Step();
    int taps = 0;
    dot.ViewModelInstance()->GetTrigger("tapped_trig")->Fired.Subscribe(Panel, [&] { ++taps; });
    Events.Down(0, {200, 150});
    Events.Up(0, {200, 150});
    EXPECT_EQ(taps, 1);
    // This point is 40 from the centre both ways, about 57 in all: outside the circle but within
    // the box of 100 by 100. With Opaque the whole box counts.
    EXPECT_FALSE(Events.IsOverInterface({240, 190}));
    dot.SetHitTestBehaviour(VectaHitTest::Opaque);
    EXPECT_TRUE(Events.IsOverInterface({240, 190}));
    dot.SetEnabled(false);
    EXPECT_FALSE(Events.IsOverInterface({200, 150}));
}

}  // namespace
