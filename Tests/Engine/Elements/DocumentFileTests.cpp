/*
 * Runs whole engines with offscreen surfaces to check how documents are loaded, scaled and kept
 * clear of covered parts of the screen. Scene, document and sheet come from files in the first
 * test, while the others use the real assets and read the shared screen from Documents. Sizes are
 * expected in layout units, which the screen derives from the surface's pixels when the engine
 * steps.
 */
#include "Canvas/Canvas.h"
#include "Canvas/SafeAreaFit.h"
#include "Elements/Documents.h"
#include "Elements/LabelElement.h"
#include "Elements/ScreenDocument.h"
#include "Facilities/Facilities.h"
#include "Runtime/Engine.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(DocumentFileTest, ASceneShowsADocumentWithItsSheet) {
    TemporaryFolder files;
    files.Write("Scenes/Bakery.json", R"({"objects": [{"name": "Bakery", "components": [{"type": "ScreenDocument",
        "template": "Documents/Bakery.xml", "sheets": ["Styles/Bakery.css"], "sortingOrder": 3}]}]})");
    files.Write("Documents/Bakery.xml", "<Element><Label name='title' text='Pan'/></Element>");
    files.Write("Styles/Bakery.css", "#title { font-size: 40px; }");
    // The temporary folder is the engine's whole asset folder here, so the shader for elements has
    // to be copied into it.
    files.Copy("Assets/Shaders/Elements.glsl", "Shaders/Elements.glsl");
    Engine engine(files.Path);
    AddFacilities(engine, std::make_unique<OffscreenSurface>(40, 80),
                  {.UserFolders = {files.Path, files.Path}, .IsSilent = true});
    const auto loading = engine.Get<Scenes>().Load("Bakery");
    for (int i = 0; i < 3; ++i) engine.Step();
    auto* document = engine.Get<Scenes>().Active().Roots().front()->Find<Document>();
    ASSERT_TRUE(document);
    EXPECT_EQ(document->SortingOrder(), 3);
    EXPECT_EQ(document->Root().Find<LabelElement>("title")->Resolved().FontSize, 40);
    EXPECT_EQ(document->Root().Name(), "Bakery");
}

TEST(DocumentFileTest, EveryScreenHasRoomForThePhonesLayout) {
    // The three cases fit one rule: a pixel is worth the larger of 400 / width and 700 / height.
    // For 40 by 80 that is the width's 10 against 8.75, and for 60 by 70 the height's 10 against
    // 6.67. The layout thus has at least 400 by 700 units.
    const std::pair<glm::ivec2, Vector2> cases[] = {{{40, 80}, {400, 800}}, {{60, 70}, {600, 700}}, {{100, 70}, {1000, 700}}};
    for (const auto& [pixels, units] : cases) {
        TemporaryFolder files;
        Engine engine("Assets");
        AddFacilities(engine, std::make_unique<OffscreenSurface>(pixels.x, pixels.y),
                      {.UserFolders = {files.Path, files.Path}, .IsSilent = true});
        engine.Step();
        const Vector2 size = engine.Get<Documents>().Screen().Size();
        EXPECT_NEAR(size.x, units.x, 0.01f);
        EXPECT_NEAR(size.y, units.y, 0.01f);
    }
}

TEST(DocumentFileTest, SheetsAndCanvasesKeepClearOfWhatTheDeviceCovers) {
    struct Phone final : OffscreenSurface {
        explicit Phone(const Rect& safe) : OffscreenSurface(80, 160), Safe(safe) {}
        Rect SafeArea() const override { return Safe; }
        // A reference, so that the test can change the area while the engine owns the surface.
        const Rect& Safe;
    };
    Rect safe(2, 8, 74, 140);  // the camera covers 12 pixels, the bar for gestures 8, and round corners 2 and 4
    TemporaryFolder files;
    Engine engine("Assets");
    AddFacilities(engine, std::make_unique<Phone>(safe), {.UserFolders = {files.Path, files.Path}, .IsSilent = true});
    auto& documents = engine.Get<Documents>();
    documents.AddSheet(StyleSheet::Parse(
        ".bar { padding: var(--safe-top) var(--safe-right) calc(1px + var(--safe-bottom)) var(--safe-left); }", "Test.css"));
    const auto bar = documents.Screen().Top().AddNew();
    bar->AddClass("bar");
    auto& canvas = engine.Get<Scenes>().Create("Canvas");
    canvas.Add<Canvas>();
    auto& widgets = engine.Get<Scenes>().Create("Widgets", &canvas);
    widgets.Add<SafeAreaFit>();

    engine.Step();
    // A pixel is 400 / 80 = 5 units, so the edges are 12 · 5 = 60, 4 · 5 = 20, 1 + 8 · 5 = 41 and
    // 2 · 5 = 10.
    EXPECT_EQ(bar->Resolved().PaddingTop, 60);
    EXPECT_EQ(bar->Resolved().PaddingRight, 20);
    EXPECT_EQ(bar->Resolved().PaddingBottom, 41);
    EXPECT_EQ(bar->Resolved().PaddingLeft, 10);
    // The device measures from the bottom and the document from the top, so y is the 60 covered
    // above, not the 40 below.
    EXPECT_EQ(documents.Screen().SafeArea(), Rect(10, 60, 370, 700));
    // The bar takes 8 of 160 pixels, which is 0.05. The 2 pixels on the left are not kept clear by
    // the canvas.
    EXPECT_EQ(RectTransform::Of(widgets).AnchorMin(), Vector2(0, 0.05f));

    safe = {0, 0, 80, 160};  // the device was turned
    // Nothing announces the change, so the step itself has to notice the new area and update both
    // sheets and canvases.
    engine.Step();
    EXPECT_EQ(bar->Resolved().PaddingTop, 0);
    EXPECT_EQ(RectTransform::Of(widgets).AnchorMin(), Vector2(0));
}
