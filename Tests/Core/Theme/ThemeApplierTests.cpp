/*
 * Puts theme appliers on canvas objects and checks what they write to the image or label beside
 * them. An applier writes when its color or style is set and when the theme changes, and the one
 * for labels also follows the label's own size and text. The theme is global, so the fixture
 * resets it before and after each test.
 */
#include "Canvas/CanvasComponents.h"
#include "Canvas/TextLabel.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"
#include "Theme/KivoColorGlyphane.h"
#include "Theme/KivoColorGraphic.h"
#include "Theme/KivoTheme.h"
#include "UI/InterfaceKitComponents.h"

namespace {

constexpr Color Red{1, 0, 0, 1}, Blue{0, 0, 1, 1}, Green{0, 1, 0, 1};

struct ThemeApplierTest : CanvasFixture {
    void SetUp() override { KivoTheme::Reset(); }
    void TearDown() override { KivoTheme::Reset(); }
    static std::shared_ptr<KivoColor> Make(Color light, Color dark) {
        return std::make_shared<KivoColor>(KivoColor{light, dark});
    }
};

TEST_F(ThemeApplierTest, GraphicsFollowTheThemeWhileEnabled) {
    SceneObject& object = Box("Square", {0, 0}, {10, 10});
    auto& image = object.Add<Image>();
    auto& applier = object.Add<KivoColorGraphic>();
    applier.SetColor(Make(Red, Blue));
    EXPECT_EQ(image.GetColor(), Red);
    KivoTheme::SetMode(KivoThemeMode::Dark);
    EXPECT_EQ(image.GetColor(), Blue);
    // While disabled it misses the change to light; enabling it again makes it catch up.
    applier.SetEnabled(false);
    KivoTheme::SetMode(KivoThemeMode::Light);
    EXPECT_EQ(image.GetColor(), Blue);
    applier.SetEnabled(true);
    EXPECT_EQ(image.GetColor(), Red);
}

TEST_F(ThemeApplierTest, TextsTakeFaceOutlineAndUnderlay) {
    SceneObject& object = Box("Title", {0, 0}, {100, 30});
    auto& text = object.Add<TextLabel>();
    auto& applier = object.Add<KivoColorGlyphane>();
    KivoFontStyle style;
    style.FaceColor = Make(Red, Blue);
    style.OutlineWidth = 0.125f;
    // The underlay takes the outline's color instead of the blue set below, and stays clear as
    // long as there is none.
    style.UnderlayUsesOverlayColor = true;
    style.UnderlayColor = Make(Blue, Blue);
    applier.SetStyle(std::make_shared<KivoFontStyle>(style));
    EXPECT_EQ(text.GetColor(), Red);
    EXPECT_EQ(text.Look().OutlineWidth, 0) << "no outline without a color";
    EXPECT_EQ(text.Look().Underlay, Color::Clear) << "which the underlay would take";

    applier.SetOutlineColor(Make(Green, Green));
    // The width is a share of the font's size: 0.125 of 32 gives the 4 further down, and the 2
    // here fits a size of 16.
    EXPECT_EQ(text.Look().OutlineWidth, 2);
    EXPECT_EQ(text.Look().Underlay, Green);
    KivoTheme::SetMode(KivoThemeMode::Dark);
    EXPECT_EQ(text.GetColor(), Blue);

    text.SetStyle({.Size = 32});
    EXPECT_EQ(text.Look().OutlineWidth, 4) << "the outline follows the font's size";
    text.SetText("Too long for its box");
    text.SetStyle({.AutoSize = {{8, 64}}});
    // The long text fits its box only at a smaller size than the first one, so the outline comes
    // out thinner.
    EXPECT_LT(text.Look().OutlineWidth, 2) << "also the one that is chosen to fit";
}

TEST_F(ThemeApplierTest, TheFaceMayLieOnTopOfTheOutlinedText) {
    // The template names its components by type, so the types must be known before it is
    // instantiated.
    AddCanvasComponents(App.Get<ComponentTypes>());
    AddInterfaceKitComponents(App.Get<ComponentTypes>());
    const TemporaryFolder folder;
    folder.Write("Title.json", R"({"name": "Title", "components": [{"type": "TextLabel", "text": "Hola"},
        {"type": "KivoColorGlyphane", "faceOverlay": "Face"}], "children": [{"name": "Face", "components": [{"type": "TextLabel"}]}]})");
    Assets files(folder.Path);
    const SceneObject& object = App.Get<Scenes>().Instantiate(*files.Load<Template>("Title.json"), &Root.Object());
    auto& overlay = *object.Child("Face")->Find<TextLabel>();
    auto& text = *object.Find<TextLabel>();

    KivoFontStyle style;
    style.FaceColor = Make(Red, Red);
    style.OutlineColor = Make(Green, Green);
    object.Find<KivoColorGlyphane>()->SetStyle(std::make_shared<KivoFontStyle>(style));
    EXPECT_FALSE(overlay.Object().IsActive());
    // The earlier SetStyle got a copy of the style, so this change has no effect until the style
    // is set again.
    style.FaceOnTop = true;
    object.Find<KivoColorGlyphane>()->SetStyle(std::make_shared<KivoFontStyle>(style));
    EXPECT_TRUE(overlay.Object().IsActive());
    // With the face on top, the label below shows the outline's color and the overlay the face's.
    EXPECT_EQ(text.GetColor(), Green);
    EXPECT_EQ(overlay.GetColor(), Red);
    text.SetText("Adiós");
    EXPECT_EQ(overlay.Text(), "Adiós");
}

}  // namespace
