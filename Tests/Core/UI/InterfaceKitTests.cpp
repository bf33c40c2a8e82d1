/*
 * Checks interface widgets on a canvas by what they produce: the vertex colors of a gradient, the
 * inputs of an artboard and the position of dragged content. Frames are stepped by hand, and drawn
 * colors and loaded artboards are looked at after such a step.
 */
#include "Engine/Canvas/CanvasFixture.h"
#include "Records/Record.h"
#include "UI/AbstractVectaController.h"
#include "UI/GradientImage.h"
#include "UI/LimitedElasticScrollRect.h"
#include "Widgets/VectaPlayer.h"
#include "Widgets/VectaWidget.h"

namespace {

using InterfaceKitTest = CanvasFixture;

TEST_F(InterfaceKitTest, GradientsColorTheirCorners) {
    using Type = GradientImage::GradientType;
    auto& image = Box("Gradient", {0, 0}, {100, 50}).Add<GradientImage>();
    // The ends differ in alpha alone, so a corner's alpha tells how far along the gradient it
    // lies.
    image.SetBottomColor({1, 0, 0, 0});
    image.SetTopColor({1, 0, 0, 1});
    const auto alphas = [&] {
        App.Step();
        DrawList list;
        Root.Show(list, Root.GetView());
        std::vector<int> alphas;
        for (const Color32 color : list.Items().front().Mesh->Colors) alphas.push_back(color.A);
        return alphas;
    };
    // The corners go from bottom left over top left and top right to bottom right.
    const std::vector across{0, 0, 255, 255}, up{0, 255, 255, 0};
    EXPECT_EQ(alphas(), up);
    image.SetGradientType(Type::Horizontal);
    EXPECT_EQ(alphas(), across);
    image.SetGradientType(Type::Diagonal);
    // The two corners off the diagonal lie halfway: 0.5 of 255, rounded up.
    EXPECT_EQ(alphas(), (std::vector{0, 128, 255, 128}));
    image.SetGradientType(Type::Custom);
    // The angle starts at 0, which runs from left to right; 90 runs upwards.
    EXPECT_EQ(alphas(), across);
    image.SetAngle(90);
    EXPECT_EQ(alphas(), up);
    image.SetGradientType(Type::Radial);
    EXPECT_EQ(alphas().size(), 34U);
    image.SetUseGradient(false);
    image.SetAlpha(0.5f);
    EXPECT_EQ(alphas(), (std::vector{128, 128, 128, 128}));
}

TEST_F(InterfaceKitTest, SettingOneEndKeepsTheOtherOfAnAuthoredGradient) {
    auto& image = Box("Gradient", {0, 0}, {100, 50}).Add<GradientImage>();
    // A single key at the start; setting the top color must leave that end red.
    const Json authored = Json::Parse(R"({"gradient": {"colorKeys": [{"color": [1, 0, 0], "time": 0}]}})");
    FormOf(image).Read(authored, &image, JsonPlace(Dialect::Authored));
    image.SetTopColor({0, 0, 1, 1});
    EXPECT_EQ(image.GetGradient().At(0), (Color{1, 0, 0, 1}));
}

struct SwitchArtboard final : VectaArtboard {
    VectaNumber& Level = Inputs().Add<VectaNumber>("level");
    int Pops = 0;

    SwitchArtboard() : VectaArtboard({10, 10}) {
        Inputs().Add("pop").Fired.Subscribe(*this, [this] { ++Pops; });
    }
    void Draw(VectorPainter&) override {}
};

struct SwitchController final : AbstractVectaController {
    std::shared_ptr<VectaNumber> Level;
    // Level is null until this has run, which is why SetNumber also gets the name.
    void RefreshWidgetBindings() override { Level = Widget()->StateMachine()->GetNumber("level"); }
    void SetLevel(float level) {
        SetNumber(Level, level, [] { return "level"; });
    }
    void Pop() {
        // No trigger is bound, so this one goes by name alone.
        SetTrigger(nullptr, [] { return "pop"; });
    }
    void Control(VectaWidget& widget) { SetWidget(&widget); }
};

TEST_F(InterfaceKitTest, ControllersHandOverWhatWasSetBeforeLoading) {
    App.Add<VectaPlayer>(App.Get<Loop>()).Add<SwitchArtboard>("Switch");
    auto& widget = Box("Switch", {0, 0}, {10, 10}).Add<VectaWidget>();
    auto& controller = widget.Object().Add<SwitchController>();
    controller.Control(widget);
    controller.SetLevel(3);
    // The later value wins; both it and the pop wait for an artboard.
    controller.SetLevel(5);
    controller.Pop();
    App.Step();
    // A second load ends like the first: level 5 and one pop.
    for (int load = 0; load < 2; ++load) {
        widget.Load("Switch");
        App.Step();
        const auto& artboard = static_cast<SwitchArtboard&>(*widget.Artboard());
        EXPECT_EQ(artboard.Level.Get(), 5);
        EXPECT_EQ(artboard.Pops, 1);
    }
    controller.SetLevel(7);
    // Once loaded, a value is passed on without waiting for a frame.
    EXPECT_EQ(controller.Level->Get(), 7);
}

TEST_F(InterfaceKitTest, ElasticScrollingEndsAtItsLimit) {
    SceneObject& window = Box("Window", {0, 0}, {100, 100});
    auto& content = RectTransform::Of(Box("Content", {0, -50}, {100, 200}, &window));
    window.Add<Image>();
    auto& scroll = window.Add<LimitedElasticScrollRect>();
    App.Step();
    const auto drag = [&] {
        Events.Down(0, {200, 160});
        Events.Move(0, {200, 140});
        // Much further than the content may go, so the position read next shows where the limit
        // lies.
        Events.Move(0, {200, -2000});
        return content.AnchoredPosition().y;
    };
    // The content stops 80 from its start, at -130, wherever the pointer is.
    EXPECT_NEAR(drag(), -50 - 80, 0.01f);
    content.SetSizeDelta({100, 50});  // shorter than the window: no limit of this kind
    content.SetAnchoredPosition({0, 25});
    // More than 80 from its start, which the limit would have prevented.
    EXPECT_LT(drag(), 25 - 81);
    scroll.SetMovement(MovementType::Unrestricted);
    EXPECT_LT(drag(), -1000);
}

}  // namespace
