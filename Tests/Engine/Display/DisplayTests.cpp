/*
 * Draws small scenes off screen and compares single pixels, and also counts batches, triangles,
 * uploaded bytes and drawn frames. Shown hands items to the display, TestCamera looks at those in
 * the world, and DisplayTest ties them to a screen of 64 x 32. Many expectations concern work that
 * is saved: merged neighbours, partial uploads, skipped frames and repainted areas, each of which
 * must leave the picture as a full drawing would. The last tests cover surfaces without a size,
 * broken shaders and pictures that can't be read.
 */
#include "Assets/Assets.h"
#include "Display/Astc.h"
#include "Display/Display.h"
#include "Display/Material.h"
#include "Display/SteadySurface.h"
#include "Display/SvgPicture.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>

namespace {

// Given as red, green, blue and alpha, while pictures are read as 0xAARRGGBB; opaque red is
// 0xffff0000 there.
constexpr Color32 Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, HalfBlue{0, 0, 255, 128};

// Shows whatever items a test gives it.
struct Shown : IVisible {
    // The items point to meshes, materials and clips, which the test has to keep alive while it
    // draws.
    std::vector<DrawItem> Items;
    void Show(DrawList& list, const View&) override {
        for (const auto& item : Items) list.Add(item);
    }
};

// Looks along z from a few steps back.
struct TestCamera : ICamera {
    // Without a target the camera draws to the screen.
    std::shared_ptr<Texture> Target;
    View See(Vector2 pixels) const override {
        // Sees one unit up and down from the middle, so on 32 rows a unit is 16 pixels. It stands
        // at z = -5 and looks towards greater z.
        return View::Orthographic(Placed({0, 0, -5}, NoRotation, Vector3(1)), pixels, 1, 0.1f, 100);
    }
    // White, to tell what a camera has cleared from the black where nothing was drawn.
    Color Background() const override { return {1, 1, 1, 1}; }
    const Texture* DrawsInto() const override { return Target.get(); }
};

// Corners run from the lower left over the upper left and upper right to the lower right; later
// tests rely on 2 and 3 being the right-hand side.
Mesh Rectangle(Rect area, Color32 color) {
    Mesh mesh;
    mesh.Positions = {{area.X, area.Y, 0}, {area.X, area.Max().y, 0}, {area.Max().x, area.Max().y, 0}, {area.Max().x, area.Y, 0}};
    mesh.Uvs[0] = {{0, 0, 0, 0}, {0, 1, 0, 0}, {1, 1, 0, 0}, {1, 0, 0, 0}};
    mesh.Colors.assign(4, color);
    mesh.Indices = {0, 1, 2, 2, 3, 0};
    return mesh;
}

class DisplayTest : public testing::Test {
protected:
    DisplayTest() {
        _display.AddToScreen(_screen);
        _display.AddToWorld(_world);
    }

    // Declared before the display, which refers to them and is therefore destroyed first.
    Shown _screen, _world;
    TestCamera _camera;
    Display _display{std::make_unique<OffscreenSurface>(64, 32)};
    // Has to follow the display that it comes from.
    Material _flat = _display.FlatMaterial();
};

TEST_F(DisplayTest, DrawsInOrderAndBlends) {
    const auto low = Rectangle({0, 0, 32, 16}, Red), high = Rectangle({0, 0, 16, 32}, HalfBlue);
    // Listed in the wrong order on purpose: Order decides, not the place in the list.
    _screen.Items = {{.Mesh = &high, .Material = &_flat, .Order = 2}, {.Mesh = &low, .Material = &_flat, .Order = 1}};
    const auto picture = _display.TakePicture();
    EXPECT_EQ(picture.At(40, 5), 0xff000000) << "black where nothing is";
    EXPECT_EQ(picture.At(24, 24), 0xffff0000) << "y grows upwards on the screen, downwards in the picture";
    // Blue with an alpha of 128 over red leaves 127 of the red, 0x7f, and adds 128 of blue, 0x80.
    EXPECT_EQ(picture.At(8, 24), 0xff7f0080);
}

TEST_F(DisplayTest, NeighboursThatLookAlikeAreDrawnAtOnce) {
    const auto mesh = Rectangle({0, 0, 2, 2}, Red);
    auto plain = mesh;
    plain.Colors.clear();
    const Texture green{Picture(1, 1, 0xff00ff00)};
    for (int i = 0; i < 10; ++i) {
        DrawItem item{.Mesh = i == 1 ? &plain : &mesh, .Material = &_flat, .Merges = true};
        item.Place = Placed({4 * i, 0, 0}, NoRotation, Vector3(1));
        // Another texture ends the run, so the batches are squares 0 to 4, square 5 alone, and 6
        // to 9. The mesh without colours in second place doesn't break its run.
        if (i == 5) item.Texture = &green;
        _screen.Items.push_back(item);
    }
    const auto picture = _display.TakePicture();
    EXPECT_EQ(_display.LastFrame().Batches, 3);
    // Merging must lose nothing: ten squares of two triangles each.
    EXPECT_EQ(_display.LastFrame().Triangles, 20);
    EXPECT_EQ(picture.At(0, 31), 0xffff0000);
    // The gap between two squares stays empty, so each kept its own place in the merged mesh.
    EXPECT_EQ(picture.At(2, 31), 0xff000000);
    EXPECT_EQ(picture.At(4, 31), 0xffffffff) << "a mesh without colors is white, also among others";
    EXPECT_EQ(picture.At(20, 31), 0xff000000) << "red seen through green";
    EXPECT_EQ(picture.At(36, 31), 0xffff0000);
}

TEST_F(DisplayTest, ClipsToARoundedRectangle) {
    const auto mesh = Rectangle({0, 0, 64, 32}, Red);
    const Clip clip{.Area = {10, 10, 20, 20}, .Radius = 5};
    _screen.Items = {{.Mesh = &mesh, .Material = &_flat, .Clip = &clip}};
    const auto picture = _display.TakePicture();
    // Row 12 of the picture is y = 19 on the screen, at half the height of the clip, where the
    // rounding plays no part.
    EXPECT_EQ(picture.At(20, 12), 0xffff0000);
    EXPECT_EQ(picture.At(10, 12), 0xffff0000) << "the first column inside";
    EXPECT_EQ(picture.At(9, 12), 0xff000000);
    // Row 2 is y = 29, the topmost row of the clip, where a radius of 5 has cut off the first
    // column.
    EXPECT_EQ(picture.At(10, 2), 0xff000000) << "a corner";
}

TEST_F(DisplayTest, CamerasSeeTheWorldUnderTheScreen) {
    const auto near = Rectangle({-0.5f, -0.5f, 1, 1}, Red), far = Rectangle({-1, -1, 2, 2}, Green);
    // The nearer one is listed first, so drawing simply in this order would let the farther one
    // cover it.
    _world.Items = {{.Mesh = &near, .Material = &_flat}, {.Mesh = &far, .Material = &_flat}};
    _world.Items[0].Place = Placed({0, 0, 1}, NoRotation, Vector3(1));
    _world.Items[1].Place = Placed({0, 0, 2}, NoRotation, Vector3(1));
    EXPECT_EQ(_display.TakePicture().At(32, 16), 0xff000000) << "nobody looks";

    _display.Add(_camera);
    const auto picture = _display.TakePicture();
    // At 16 pixels a unit, the near square covers the columns 24 to 39 and the far one 16 to 47;
    // outside both, the camera's background shows.
    EXPECT_EQ(picture.At(32, 16), 0xffff0000);
    EXPECT_EQ(picture.At(17, 1), 0xff00ff00);
    EXPECT_EQ(picture.At(1, 1), 0xffffffff);
}

TEST_F(DisplayTest, ACameraDrawsIntoATextureThatOthersShow) {
    const auto mesh = Rectangle({-1, 0, 2, 1}, Red), frame = Rectangle({0, 0, 16, 16}, {255, 255, 255, 255});
    _world.Items = {{.Mesh = &mesh, .Material = &_flat}};
    _camera.Target = Texture::ToDrawInto(16, 16);
    // The screen shows the texture that the camera fills in the same frame, so the camera has to
    // be drawn first.
    _screen.Items = {{.Mesh = &frame, .Material = &_flat, .Texture = _camera.Target.get()}};
    _display.Add(_camera);
    const auto picture = _display.TakePicture();
    // The mesh covers only y from 0 to 1, the upper half of what the camera sees. A texture turned
    // over on the way would swap this check and the next.
    EXPECT_EQ(picture.At(8, 31 - 12), 0xffff0000) << "its upper half stays up";
    EXPECT_EQ(picture.At(8, 31 - 4), 0xffffffff);
    // Still black: a camera with a target doesn't clear the screen with its own background.
    EXPECT_EQ(picture.At(40, 10), 0xff000000);
}

TEST_F(DisplayTest, InstancesShareOneDraw) {
    const auto mesh = Rectangle({0, 0, 4, 4}, Red);
    const std::vector places = {Placed({0, 0, 0}, NoRotation, Vector3(1)), Placed({50, 20, 0}, NoRotation, Vector3(1))};
    _screen.Items = {{.Mesh = &mesh, .Material = &_flat, .Instances = places}};
    const auto picture = _display.TakePicture();
    // Two places, yet one draw; each copy is then looked for near its own corner.
    EXPECT_EQ(_display.LastFrame().Batches, 1);
    EXPECT_EQ(picture.At(2, 29), 0xffff0000);
    EXPECT_EQ(picture.At(52, 9), 0xffff0000);
}

TEST_F(DisplayTest, TheNearestValueWins) {
    // Returns _Tint alone, or with SUM the total of a material value, a global one and a list
    // entry, so the colour shows where each value came from.
    const auto shader = std::make_shared<Shader>("Values", R"(
        #pragma default _Tint 0 1 0 1
        uniform vec4 _Tint, _Common;
        uniform vec4 _List[2];
        #ifdef VERTEX
        vec4 Vertex() { return WorldToClip * ToWorld * vec4(Position, 1); }
        #else
        vec4 Fragment() {
            #ifdef SUM
            return _Tint + _Common + _List[1];
            #endif
            return _Tint;
        }
        #endif)");
    // The copy is made first, so enabling SUM and setting values on it leaves the original without
    // any.
    Material material(shader), summed = material;
    summed.Enable("SUM");
    summed.SetVectors("_List", {Vector4(1), Vector4(0, 0, 1, 0)});
    summed.SetColor("_Tint", {0, 0, 0, 1});
    _display.Globals().SetVector("_Common", {1, 0, 0, 0});
    PropertySet renderer, slot;
    renderer.SetColor("_Tint", {1, 0, 0, 1});
    slot.SetColor("_Tint", {0, 0, 1, 1});

    std::vector<Mesh> columns;
    // The vector is filled before addresses are taken below, since growing it would move the
    // meshes.
    for (int x = 0; x < 4; ++x) columns.push_back(Rectangle({x * 16.0f, 0, 16, 32}, Red));
    _screen.Items = {{.Mesh = &columns[0], .Material = &material},
                     {.Mesh = &columns[1], .Material = &material, .Overrides = &renderer},
                     {.Mesh = &columns[2], .Material = &material, .Overrides = &renderer, .SlotOverrides = &slot},
                     {.Mesh = &columns[3], .Material = &summed}};
    const auto picture = _display.TakePicture();
    // Nobody sets a tint for the first column, so the shader's own default counts. The next two
    // show overrides beating it, and slot overrides beating those.
    EXPECT_EQ(picture.At(8, 8), 0xff00ff00);
    EXPECT_EQ(picture.At(24, 8), 0xffff0000);
    EXPECT_EQ(picture.At(40, 8), 0xff0000ff);
    // Black tint (0, 0, 0, 1) plus the global (1, 0, 0, 0) plus the second list entry (0, 0, 1, 0)
    // is opaque magenta.
    EXPECT_EQ(picture.At(56, 8), 0xffff00ff);
}

TEST_F(DisplayTest, OnlyWhatChangedOfATextureOrAMeshIsTakenOver) {
    Texture texture{Picture(2, 4, 0xffff0000)};
    // Keeps the texels apart; each covers 32 x 8 pixels on the screen.
    texture.Filter = TextureFilter::Point;
    auto mesh = Rectangle({0, 0, 64, 32}, {255, 255, 255, 255});
    _screen.Items = {{.Mesh = &mesh, .Material = &_flat, .Texture = &texture}};
    _display.Draw();
    // All texels turn green in memory, but only two are announced below. Those left unannounced
    // must still show red, which proves that just the two were taken over.
    for (auto& pixel : texture.GetPicture().Pixels) pixel = 0xff00ff00;
    texture.AreaChanged({0, 1, 1, 1});
    texture.AreaChanged({1, 3, 1, 1});
    const auto picture = _display.TakePicture();
    EXPECT_EQ(picture.At(5, 4), 0xffff0000);
    EXPECT_EQ(picture.At(5, 12), 0xff00ff00);
    EXPECT_EQ(picture.At(5, 20), 0xffff0000);
    EXPECT_EQ(picture.At(60, 28), 0xff00ff00);
    // Two texels of four bytes each.
    EXPECT_EQ(_display.LastFrame().UploadedBytes, 8);

    // Pulls the right-hand corners to the middle, so the right half of the screen becomes empty.
    mesh.Positions[2].x = mesh.Positions[3].x = 32;
    mesh.VerticesChanged({2, 2});
    EXPECT_EQ(_display.TakePicture().At(60, 28), 0xff000000);
    // Two vertices, each with 12 bytes of position, 4 of colour and 16 of texture coordinates.
    EXPECT_EQ(_display.LastFrame().UploadedBytes, 2 * (12 + 4 + 16));

    texture.Changed();
    texture.AreaChanged({0, 0, 1, 1});
    EXPECT_EQ(_display.TakePicture().At(5, 20), 0xff00ff00) << "a change of everything isn't lost among those of parts";
}

TEST_F(DisplayTest, DrawsWhatChangedInOneFrameOfSeveral) {
    auto mesh = Rectangle({0, 0, 16, 16}, Red);
    const auto texture = std::make_shared<Texture>(Picture(1, 1, 0xff00ff00));
    PropertySet overrides;
    const Material other(std::make_shared<Shader>("Other", "vec4 Vertex() { return vec4(0); }"));
    _screen.Items = {{.Mesh = &mesh, .Material = &_flat, .Overrides = &overrides}};
    // Each of these must be noticed without any call to the display. The order matters: the fourth
    // changes the texture that the third has put into the overrides.
    const std::function<void()> changes[] = {
        [&] { _screen.Items[0].Place[3].x = 1; },
        [&] { mesh.Changed(); },
        [&] { overrides.SetTexture("_Other", texture); },
        [&] { texture->AreaChanged({0, 0, 1, 1}); },
        [&] { _flat.SetFloat("_Value", 1); },
        [&] { _flat.State.Culling = Cull::Front; },
        [&] { _display.Globals().SetFloat("_Value", 1); },
        [&] { _screen.Items[0].Material = &other; },
        [&] { _display.Add(_camera); },
    };
    // From here on a drawing is possible only at each third step.
    _display.RenderInterval = 3;
    for (int drawn = 0; const auto& change : changes) {
        // A multiple of the interval, so each change comes right after a possible drawing and has
        // to wait the full three steps.
        for (int frame = 0; frame < 9; ++frame) _display.Step();
        EXPECT_EQ(_display.DrawnFrames(), ++drawn) << "still things aren't drawn again";
        change();
        _display.Step();
        _display.Step();
        EXPECT_EQ(_display.DrawnFrames(), drawn);
        _display.Step();
        EXPECT_EQ(_display.DrawnFrames(), drawn + 1);
    }
}

TEST_F(DisplayTest, PaintsOnlyWhereTheScreenHasChanged) {
    // The square lies under a half transparent veil, so a repainted area must be cleared and
    // blended from the bottom up, or the veil would be applied twice.
    auto veil = Rectangle({0, 0, 64, 32}, HalfBlue), square = Rectangle({10, 10, 4, 4}, Red);
    const auto corner = Rectangle({60, 0, 8, 4}, Green);
    auto& items = _screen.Items = {{.Mesh = &square, .Material = &_flat}, {.Mesh = &veil, .Material = &_flat}};
    // Each change with the area it should repaint, or none if the whole screen is due. The first
    // moves the square from 10–14 to 20.5–24.5: both places together, rounded out and widened by a
    // pixel, reach from 9 to 26, a width of 17. The second is cut off at the screen's edges. A new
    // camera or a global value can affect everything.
    const std::pair<std::function<void()>, std::optional<Rect>> changes[] = {
        {[&] { items[0].Place[3].x = 10.5f; }, Rect{9, 9, 17, 6}},
        {[&] { items.insert(items.begin(), {.Mesh = &corner, .Material = &_flat}); }, Rect{59, 0, 5, 5}},
        {[&] { square = Rectangle({10, 10, 2, 2}, Green), _display.Add(_camera); }, std::nullopt},
        {[&] { items.erase(items.begin() + 1); }, Rect{19, 9, 5, 4}},
        {[&] { items[0].Order = 1, _display.Globals().SetFloat("_Value", 1); }, std::nullopt},
    };
    const QualityLevels singleSampled({{.Picture = {.Samples = 0}}});
    _display.Follow(singleSampled);
    // Makes a complete picture first, on which the changes can be patched.
    _display.Draw();
    for (const auto& [change, damage] : changes) {
        change();
        const auto patched = _display.TakePicture();
        EXPECT_EQ(_display.LastFrame().Damage, damage);
        // The second picture is painted whole, and the patched one has to equal it in each pixel.
        EXPECT_TRUE(patched.Pixels == _display.TakePicture().Pixels);
        EXPECT_FALSE(_display.LastFrame().Damage) << "a frame that is asked for without a change is painted whole";
    }
}

TEST_F(DisplayTest, AChangeLeavesNoSeamInAMultisampledPicture) {
    const auto veil = Rectangle({0, 0, 64, 32}, HalfBlue), square = Rectangle({10, 10, 4, 4}, Red);
    _screen.Items = {{.Mesh = &square, .Material = &_flat}, {.Mesh = &veil, .Material = &_flat}};
    _display.Draw();
    // Half a pixel puts the square's sides in the middle of a pixel, where only some of the
    // samples are covered and a seam would show.
    _screen.Items[0].Place[3].x = 10.5f;
    const auto patched = _display.TakePicture();
    EXPECT_TRUE(patched.Pixels == _display.TakePicture().Pixels);
}

TEST(SteadySurfaceTest, IsHiddenWhileItHasNoSizeAndKeepsItsLastOne) {
    // Says that it is visible whatever its size, so hiding has to come from SteadySurface.
    struct View final : Surface {
        void MakeCurrent() override {}
        void Present() override {}
        glm::ivec2 Pixels() const override { return Size; }
        bool IsVisible() const override { return true; }
        glm::ivec2 Size{0, 0};
    };
    auto made = std::make_unique<View>();
    // Stays valid after the move, which hands over the pointer and not the object.
    View& view = *made;
    SteadySurface steady(std::move(made));
    EXPECT_GT(steady.Pixels().x * steady.Pixels().y, 0) << "before the first layout too";
    // A single side of zero is as good as no size.
    for (const glm::ivec2& none : {glm::ivec2(0, 0), {270, 0}, {0, 480}}) {
        view.Size = none;
        EXPECT_FALSE(steady.IsVisible() || steady.HasLostPicture());
        view.Size = {100, 200};
        EXPECT_TRUE(steady.IsVisible() && steady.HasLostPicture()) << "what comes back is empty";
        // Asking clears the answer, so a lost picture is reported once.
        EXPECT_FALSE(steady.HasLostPicture());
        view.Size = none;
        // Whoever asks while the size is gone gets the last real one.
        EXPECT_EQ(steady.Pixels(), glm::ivec2(100, 200));
        EXPECT_EQ(steady.SafeArea(), Rect(0, 0, 100, 200));
    }
}

TEST(ShaderTest, AMistakeNamesTheShader) {
    EXPECT_THROW(Shader("Wrong", "#pragma blend glass"), std::runtime_error);
    Display display(std::make_unique<OffscreenSurface>(8, 8));
    const Material material(std::make_shared<Shader>("Broken", "vec4 Vertex() {"));
    const auto mesh = Mesh::Quad();
    Shown shown;
    shown.Items = {{.Mesh = &mesh, .Material = &material}};
    display.AddToScreen(shown);
    try {
        display.Draw();
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with("Shader Broken: ")) << error.what();
    }
}

TEST(PictureTest, IsMadeFromPngBytesUnlessTheyAreBroken) {
    const TemporaryFolder folder;
    Picture(3, 2, 0xff102030).Save(folder.Path + "/picture.png");
    const auto bytes = Assets(folder.Path).ReadBytes("picture.png");
    EXPECT_EQ(Texture::FromPng(bytes, "whole")->GetPicture().At(2, 1), 0xff102030);
    // A PNG's signature and header take 33 bytes, so here the size can still be read while the
    // pixels are cut off.
    EXPECT_THROW(Texture::FromPng(bytes.substr(0, 50), "cut off"), std::runtime_error);
    EXPECT_THROW(Texture::FromPng("<html>", "no picture"), std::runtime_error);
}

TEST(PictureTest, IsRefusedBeforeItFillsTheMemory) {
    const TemporaryFolder folder;
    Picture(3, 2).Save(folder.Path + "/picture.png");
    auto png = Assets(folder.Path).ReadBytes("picture.png");
    // PNG keeps the width in bytes 16 to 19 and the height in 20 to 23, highest byte first. 0x40
    // in the third byte of each adds 64 * 256 = 16384, which gives 16387 x 16386, while the pixel
    // data remain those of 3 x 2.
    png[18] = png[22] = 0x40;  // 16384 more of each
    folder.Write("huge.png", png);
    folder.Write("huge.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="3000000000" height="2"/>)");
    // Each way to load a picture must refuse by the stated size, and name the source where it has
    // one. The SVG's width times its scale of 4 is beyond 32 bits and must still be told
    // correctly.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { Picture::FromPng(png, "downloaded"); }, "downloaded: 16387 x 16386 pixels are too many"},
        {[&] { Picture::Load(folder.Path + "/huge.png"); }, "huge.png: 16387 x 16386 pixels"},
        {[&] { LoadSvg(folder.Path + "/huge.svg", 4); }, "huge.svg: 12000000000 x 8 pixels"},
        {[] { AstcImage{16384, 16384, 12, {}}.Unpack(); }, "16384 x 16384 pixels"},
    };
    for (const auto& [load, problem] : cases)
        EXPECT_THAT(load, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(problem)));
}

TEST(PictureTest, SurvivesAFile) {
    Picture picture(3, 2, 0xff102030);
    // A half transparent pixel, whose colour must come back unchanged from the file.
    picture.At(1, 0) = 0x80800000;
    const TemporaryFolder folder;
    const std::string file = folder.Path + "/picture.png";
    picture.Save(file);
    EXPECT_EQ(Picture::Load(file).Pixels, picture.Pixels);
    std::filesystem::remove(file);
    EXPECT_THROW(Picture::Load(file), std::runtime_error);
}

}  // namespace
