/*
 * Writes a template file into a temporary folder, registers the canvas components, and loads and
 * instantiates the template below the canvas of a fixture. One step of the engine lays it out. The
 * checks then cover the whole path from JSON to pixels: stretched anchors, enum names, a slider
 * that finds its fill by name, and the colour on the screen.
 */
#include "Canvas/CanvasComponents.h"
#include "Canvas/Slider.h"
#include "Canvas/TextLabel.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"

namespace {

TEST(CanvasFileTest, CanvasesComeFromSceneFiles) {
    // The fixture needs the temporary folder as its asset folder, so the test builds it itself
    // instead of using TEST_F.
    struct Fixture : CanvasFixture {
        using CanvasFixture::CanvasFixture;
        // Pure virtual in testing::Test; without a body the fixture could not be created here.
        void TestBody() override {}
    };
    const TemporaryFolder folder;
    folder.Write("Template.json", R"({"name": "Shop", "components": [
            {"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [-40, -20]},
            {"type": "Image", "color": "#ff0000", "imageType": "sliced"}],
        "children": [
            {"name": "Title", "components": [
                {"type": "TextLabel", "text": "Tienda", "style": {"size": 24, "alignment": "centre"}, "look": {"outlineWidth": 2}}]},
            {"name": "Volume", "components": [
                {"type": "RectTransform", "sizeDelta": [100, 20]},
                {"type": "Slider", "value": 0.5, "fill": "Fill", "colors": {"pressed": "#808080"}}], "children": [
                {"name": "Fill", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "sizeDelta": [0, 0]}]}]}]})");
    Fixture canvas(folder.Path);
    AddCanvasComponents(canvas.App.Get<ComponentTypes>());
    const auto from = canvas.App.Get<Assets>().Load<Template>("Template.json");
    const SceneObject& shop = canvas.App.Get<Scenes>().Instantiate(*from, &canvas.Root.Object());
    canvas.App.Step();
    // The anchors span the 400 x 300 canvas, and sizeDelta takes 40 and 20 off.
    EXPECT_EQ(shop.Find<RectTransform>()->Size(), Vector2(360, 280));
    EXPECT_EQ(shop.FindBelow<TextLabel>()->Style().Alignment, TextAlignment::Centre);
    // Half of the slider's width of 100, since its value is 0.5.
    EXPECT_EQ(shop.Child("Volume/Fill")->Find<RectTransform>()->Size().x, 50);
    // The panel begins at x = 20, so 25 is just inside it and far from the title and the slider.
    // The mask drops the alpha.
    EXPECT_EQ(canvas.Screen.TakePicture().At(25, 150) & 0xffffff, 0xff0000U);
}

}  // namespace
