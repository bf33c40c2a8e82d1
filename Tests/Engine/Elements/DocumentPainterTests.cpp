/*
 * Checks what a painter puts on the screen, by single pixels, whole pictures and the number of
 * bytes uploaded. The fixture adds itself to an offscreen display, whose draws call back into
 * Show, where the tree is painted and then handed to the draw list. Tests change styles, let Step
 * resolve them and lay them out, and then take a picture.
 */
#include "Assets/Assets.h"
#include "Display/Display.h"
#include "Display/Material.h"
#include "Elements/DocumentPainter.h"
#include "Elements/ElementImages.h"
#include "Engine/Elements/PanelFixture.h"

namespace {

// Draws one document and nothing else.
class DocumentPainterTest : public PanelTest, public IVisible {
protected:
    // Panel and surface are both 100 by 60, so panel units are pixels. The three boxes stand at x
    // 0, 30 and 60.
    DocumentPainterTest() {
        _panel.SetSize({100, 60}, 1);
        _screen.AddToScreen(*this);
        Sheet(R"(
            .row { flex-direction: row; }
            .box { width: 30px; height: 20px; background-color: #ff0000; }
            .green { background-color: #00ff00; border-radius: 6px; }
            .clip { overflow: hidden; width: 20px; }
        )");
        _root = Add("row");
        for (int i = 0; i < 3; ++i) {
            const auto box = Add("box", _root.get());
            box->AddNew<LabelElement>("ab");
        }
        Step();
    }
    void Show(DrawList& list, const View& view) override {
        _painter->Paint(*_root, _images);
        Matrix4 place(1);
        // Turns y over: the panel's y 0 lands at the height of the view and its lower edge at 0.
        place[1][1] = -1;
        place[3][1] = view.Pixels().y;
        _painter->Show(list, _look, place, 0);
    }
    std::uint32_t At(int x, int y) { return _screen.TakePicture().At(x, y); }

    Assets _assets;
    ElementImages _images{_assets};
    Material _look{Shader::FromFile("Assets/Shaders/Elements.glsl")};
    std::unique_ptr<DocumentPainter> _painter = std::make_unique<DocumentPainter>();
    std::shared_ptr<Element> _root;
    Display _screen{std::make_unique<OffscreenSurface>(100, 60)};
};

TEST_F(DocumentPainterTest, OnlyChangedQuadsAreSentAndNoneWhenTheRootMoves) {
    _root->ChildAt(2)->AddClass("clip");
    Step();
    // Gets the first upload of everything out of the way, so that the next count holds just the
    // change.
    _screen.Draw();
    _root->ChildAt(1)->Set<&Style::Background>(Color::White);
    Step();
    EXPECT_EQ(At(58, 18), 0xffffffff);
    // One quad is four vertices of 80 bytes, 320 in all. The label in the same box must not be
    // sent again.
    constexpr int quadBytes = 4 * (12 + 4 + 4 * 16);
    EXPECT_EQ(_screen.LastFrame().UploadedBytes, quadBytes);

    _root->Set<&Style::Translate>(Vector2(10, 30));
    Step();
    EXPECT_EQ(At(88, 48), 0xffff0000);
    EXPECT_EQ(_screen.LastFrame().UploadedBytes, 0);
    EXPECT_EQ(At(92, 48), 0xff000000) << "the clip has moved along";
}

TEST_F(DocumentPainterTest, WhatChangedIsDrawnAsIfAllWereNew) {
    // Looks up at the time of the call: after box 1 is removed, index 1 means the former third
    // box.
    const auto box = [&](std::size_t index) { return _root->ChildAt(index); };
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"class", [&] { box(1)->AddClass("green"); }},
        {"moved", [&] { box(0)->Set<&Style::Translate>(Vector2(5, 30)); }},
        {"faded", [&] { box(0)->Set<&Style::Opacity>(0.5f); }},
        {"wider, so that the next one moves", [&] { box(1)->Set<&Style::Width>(35); }},
        {"clipped", [&] { box(2)->AddClass("clip"); }},
        {"another clip", [&] { box(2)->Set<&Style::Width>(10); }},
        {"the root moved, with its clip", [&] { _root->Set<&Style::Translate>(Vector2(-7, 4.5f)); }},
        {"longer text", [&] { box(1)->Find<LabelElement>()->SetText("abc"); }},
        {"hidden", [&] { box(0)->SetDisplayed(false); }},
        {"shown", [&] { box(0)->SetDisplayed(true); }},
        {"removed", [&] { box(1)->RemoveFromParent(); }},
        {"gone to nothing", [&] { box(1)->Set<&Style::Scale>(Vector2(0)); }},
    };
    for (const auto& [name, change] : changes) {
        const auto before = _screen.TakePicture().Pixels;
        change();
        Step();
        const auto after = _screen.TakePicture().Pixels;
        // A change that nobody can see would make the comparison with a new painter worthless.
        EXPECT_NE(before, after) << name;
        // Another painter knows nothing of what was there.
        _painter = std::make_unique<DocumentPainter>();
        _root->AddNew()->RemoveFromParent();
        EXPECT_EQ(_screen.TakePicture().Pixels, after) << name;
    }
}

TEST_F(DocumentPainterTest, AClipTurnsWithItsElement) {
    const auto window = _root->ChildAt(2);  // 20 by 20 around (70, 10)
    window->AddClass("clip");
    window->Clear();
    window->Set<&Style::Rotate>(45);
    window->Set<&Style::Translate>(Vector2(0, 20));
    const auto filling = Add("box", window.get());
    filling->AddClass("green");
    filling->Set<&Style::Scale>(Vector2(9));
    // The clip is now a diamond around (70, 30) whose corners are 14.1 away. (70, 18) lies 12
    // above the centre, inside; (62, 22) is 8 + 8 = 16 off, outside, though an unturned clip would
    // hold it.
    Step();
    EXPECT_EQ(At(70, 18), 0xff00ff00) << "its upper corner";
    EXPECT_EQ(At(62, 22), 0xff000000) << "beside that";
}

TEST_F(DocumentPainterTest, BoxesHaveSharpEdgesAndRoundCorners) {
    _root->ChildAt(1)->AddClass("green");
    Step();
    // Column 29 is the last of the red box. Column 30 belongs to the green one, but its 6px radius
    // cuts the corner off.
    EXPECT_EQ(At(29, 0), 0xffff0000);
    EXPECT_EQ(At(30, 0), 0xff000000);
    EXPECT_EQ(At(45, 19), 0xff00ff00);
    EXPECT_EQ(At(45, 20), 0xff000000);
}

}  // namespace
