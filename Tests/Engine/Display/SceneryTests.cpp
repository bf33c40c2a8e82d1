/*
 * Renders a small world from above and reads one row of pixels back as letters, so that boxes,
 * shadows and lit ground can be compared as strings. Boxes under _town belong to its Scenery,
 * which draws them in common batches and keeps their shadows from frame to frame, while boxes
 * elsewhere cast no shadow in these tests. A test draws with Row or Draw and then asks Work what
 * that frame cost in batches, triangles, uploads and shadow batches. In between it disturbs a
 * piece, the camera, the graphics context or the quality level.
 */
#include "Display/Camera.h"
#include "Display/InstancedRenderer.h"
#include "Display/Light.h"
#include "Display/MeshRenderer.h"
#include "Display/Scenery/Scenery.h"
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

// The system may take its context.
struct PhoneSurface final : Surface {
    void MakeCurrent() override { Context->MakeCurrent(); }
    int ContextNumber() const override { return Number; }
    glm::ivec2 Pixels() const override { return Context->Pixels(); }
    bool IsVisible() const override { return false; }
    void Present() override {}
    // A new context has none of the old one's buffers and textures. The changed number is how the
    // display can tell, since the surface itself stays the same object.
    void LoseContext() {
        Context = std::make_unique<OffscreenSurface>(64, 64);
        ++Number;
    }
    std::unique_ptr<OffscreenSurface> Context = std::make_unique<OffscreenSurface>(64, 64);
    int Number = 1;
};

// Looks down on eight by eight metres of ground. The sun stands in the west, so a box's shadow lies a metre east of it.
class SceneryTest : public testing::Test {
protected:
    SceneryTest() {
        _display.Follow(_levels);
        // A half height of 4 on 64 pixels makes a metre 8 pixels wide, with x from -4 to 4 in
        // view.
        _camera.SetOrthographic(4);
        _camera.GetTransform().SetPosition({0, 10, 0});
        // Looking straight down, the usual up direction would be parallel to the view, so north is
        // given as the top of the picture.
        _camera.GetTransform().LookAt({0, 0, 0}, Axis::Forward);
        _scenes.Create("Sun").Add<Light>().GetTransform().LookAt({1, -1, 0});
        _town.Add<Scenery>();
        _red->SetColor("_BaseColor", {1, 0, 0, 1});
        // The ground's top is at y = 0. A box whose centre is 1 above it therefore has its shadow
        // centred at x + 1, as the sun falls at 45 degrees.
        auto& ground = AddBox({0, -0.5f, 0}, _town, std::make_shared<Mesh>(Mesh::Box({20, 1, 20})));
        ground.SetMaterial(_white);
        ground.SetCastsShadow(false);
    }

    MeshRenderer& AddBox(const Vector3& place, SceneObject& parent, std::shared_ptr<Mesh> mesh = nullptr) {
        auto& renderer = _scenes.Create("Box", &parent).Add<MeshRenderer>();
        renderer.SetMesh(mesh ? mesh : _box);
        renderer.SetMaterial(_red);
        renderer.GetTransform().SetPosition(place);
        return renderer;
    }

    // The row z = 0 from x = -3 to 3: a red Box, a Green one, Shade or lit ground.
    std::string Row() {
        const auto picture = _display.TakePicture();
        std::string row;
        for (int x = -3; x <= 3; ++x) {
            const auto pixel = picture.At(32 + 8 * x, 32), red = pixel >> 16 & 0xff, green = pixel >> 8 & 0xff;
            // The order of the questions matters: the red box is the one with little green, the
            // green box has little red, and what remains is white ground, split by brightness into
            // shade and light.
            row += green < 100 ? 'B' : red < 100 ? 'G' : red < 225 ? 's' : '.';
        }
        return row;
    }
    // Gives what was moved enough frames to come to rest and be taken back into its batch.
    void Rest() {
        for (int frame = 0; frame < 30; ++frame) _engine.Step();
    }
    // Tells of the latest frame, so it has to be read after Row or Draw and before the next one.
    const GraphicsDevice::Work& Work() const { return _display.LastFrame(); }

    // Level 0 has shadows, and level 1 has none and draws at an eighth of the resolution.
    QualityLevels _levels{{{.Picture = {.ShadowMapSize = 256, .Samples = 0}},
                           {.Picture = {.ShadowMapSize = 0, .Samples = 0, .Resolution = 0.125f}}}};
    Engine _engine;
    // The display owns the surface. This pointer is kept so that a test can take the context away,
    // and it must be declared before _display, which receives it.
    PhoneSurface* const _surface = new PhoneSurface;
    Display& _display = _engine.Add<Display>(std::unique_ptr<Surface>(_surface), _engine.Get<Loop>());
    Scenes& _scenes = _engine.Get<Scenes>();
    Camera& _camera = _scenes.Create("Camera").Add<Camera>();
    SceneObject& _town = _scenes.Create("Town");
    // Without texture coordinates boxes can be joined into one mesh, whereas those that keep them
    // are drawn as instances.
    std::shared_ptr<Mesh> _box = [] {
        auto box = std::make_shared<Mesh>(Mesh::Box(Vector3(0.5f)));
        box->Uvs[0].clear();
        return box;
    }();
    std::shared_ptr<Material> _white = std::make_shared<Material>(_engine.Get<Assets>().Load<Shader>("Shaders/World.glsl"));
    std::shared_ptr<Material> _red = std::make_shared<Material>(*_white);
};

TEST_F(SceneryTest, IsDrawnTogetherAndPanningSendsNothing) {
    const auto textured = std::make_shared<Mesh>(Mesh::Box(Vector3(0.5f)));  // instanced instead of joined
    for (const float x : {-3.0f, -1.0f, 40.0f}) AddBox({x, 1, 0}, _town);
    for (const float x : {1.0f, 3.0f, 7.0f}) AddBox({x, 1, 0}, _town, textured);
    EXPECT_EQ(Row(), "BsBsBsB");
    // One batch for the joined boxes, one for the instanced ones and one for the ground. The boxes
    // at 40 and 7 are out of view, which leaves four boxes and the ground, with 12 triangles each.
    EXPECT_EQ(Work().Batches, 3);
    EXPECT_EQ(Work().Triangles, 5 * 12);

    _camera.GetTransform().SetPosition({40, 10, 0});
    EXPECT_EQ(Row()[3], 'B');
    // The box at 40 was out of view until now, yet its geometry and shadow must already be in
    // place.
    EXPECT_EQ(Work().ShadowBatches + Work().UploadedBytes, 0);
}

TEST_F(SceneryTest, IsBackWithItsShadowsWhenGraphicsMemoryWasLostOrFreed) {
    const auto textured = std::make_shared<Mesh>(Mesh::Box(Vector3(0.5f)));  // instanced instead of joined
    AddBox({-3, 1, 0}, _town);
    AddBox({1, 1, 0}, _town, textured);
    // One box of each kind, joined and instanced, since both have buffers that must be restored.
    ASSERT_EQ(Row(), "Bs..Bs.");
    const auto before = _display.TakePicture().Pixels;
    _surface->LoseContext();
    EXPECT_TRUE(_display.TakePicture().Pixels == before);
    // Here the context stays and only what the display keeps in it is given up.
    _display.FreeGraphicsMemory();
    EXPECT_TRUE(_display.TakePicture().Pixels == before);
}

TEST_F(SceneryTest, APieceThatIsDisturbedLeavesItsBatchAndComesBack) {
    AddBox({-3, 1, 0}, _town);
    auto& holder = _scenes.Create("Holder", &_town);
    auto& box = AddBox({-1, 1, 0}, holder);
    AddBox({2, 1, 0}, _town);
    const auto green = std::make_shared<Material>(*_white);
    green->SetColor("_BaseColor", {0, 1, 0, 1});
    // Set(true) disturbs the middle box and Set(false) undoes it. Row is what is seen in between.
    struct Case {
        const char* Name;
        std::function<void(bool)> Set;
        const char* Row;
    };
    // The boxes stand at -3, -1 and 2. Moved by 2, the middle one comes to 1 and its shadow falls
    // on 2, where the third box hides it: "Bs..BBs". A mirrored box looks the same because it is
    // symmetrical, but its winding is reversed, so it would show its inside if drawn like the
    // others.
    const Case cases[] = {
        {"hidden", [&](bool on) { holder.SetActive(!on); }, "Bs...Bs"},
        {"moved with its parent", [&](bool on) { holder.GetTransform().SetPosition({on ? 2 : 0, 0, 0}); }, "Bs..BBs"},
        {"overridden", [&](bool on) { box.SetBlock(0, on ? PropertyBlock(*green) : PropertyBlock()); }, "BsGs.Bs"},
        {"in another material", [&](bool on) { box.SetMaterial(on ? green : _red); }, "BsGs.Bs"},
        {"mirrored", [&](bool on) { box.GetTransform().SetLocalScale({1, on ? -1 : 1, 1}); }, "BsBs.Bs"},
        {"without a shadow", [&](bool on) { box.SetCastsShadow(!on); }, "BsB..Bs"},
        {"taken out of the scenery", [&](bool on) { holder.SetParent(on ? nullptr : &_town); }, "BsB..Bs"},
    };
    ASSERT_EQ(Row(), "BsBs.Bs");
    for (const auto& [name, set, row] : cases) {
        SCOPED_TRACE(name);
        set(true);
        EXPECT_EQ(Row(), row);
        set(false);
        EXPECT_EQ(Row(), "BsBs.Bs");
        // The joined boxes and the ground: the piece has returned to its batch and no longer needs
        // a draw of its own.
        EXPECT_EQ(Work().Batches, 2);
    }
}

TEST_F(SceneryTest, AWobbleKeepsItsShadowAndAMoveGetsANewOne) {
    // These stand at x = -9 and 9, out of view, and spread the shadow casters out so that the
    // box's move concerns just a part of the region they cover.
    for (const float z : {-3.0f, 3.0f}) AddBox({3 * z, 1, z}, _town);
    auto& box = AddBox({-1, 1, 0}, _town);
    _display.Draw();
    box.GetTransform().SetLocalScale({1.2f, 0.8f, 1.2f});
    EXPECT_EQ(Row(), "..Bs...");
    // A change of scale on the spot draws the box differently but leaves the stored shadow alone.
    EXPECT_EQ(Work().ShadowBatches + Work().UploadedBytes, 0);

    box.GetTransform().SetPosition({1, 1, 0});
    Rest();
    EXPECT_EQ(Row(), "....Bs.");
    EXPECT_EQ(Work().ShadowBatches, 1) << "only the region that changed is drawn again";
    EXPECT_EQ(Work().Batches, 2);
}

TEST_F(SceneryTest, WhatHasLandedGetsItsShadowWhileItsLookStillChanges) {
    auto& box = AddBox({-1, 1, 0}, _town);
    _display.Draw();
    box.GetTransform().SetPosition({1, 1, 0});
    PropertyBlock block;
    for (int frame = 0; frame < 25; ++frame) {
        // A new value in every frame keeps the look from settling. The box's place is settled
        // after the first frame, and that has to be enough for the shadow.
        block.SetFloat("_Unused", float(frame));
        box.SetBlock(block);
        _display.Draw();
    }
    EXPECT_EQ(Row(), "....Bs.");
}

TEST_F(SceneryTest, TheLastCasterTakesItsShadowWithIt) {
    auto& box = AddBox({0, 1, 0}, _town);
    EXPECT_EQ(Row(), "...Bs..");
    box.Object().Destroy();
    _engine.Step();
    // The ground casts nothing, so no caster is left to draw, and the old shadow has to be wiped
    // nevertheless.
    EXPECT_EQ(Row(), ".......");
}

TEST_F(SceneryTest, TheQualityLevelChangesThePicture) {
    // The box reaches from x = -3 to -1. Its upper edge at 1.25 throws the shadow as far as 0.25,
    // so x = 0, the fourth letter, lies in the shade.
    AddBox({-2, 1, 0}, _town, std::make_shared<Mesh>(Mesh::Box({2, 0.5f, 2})));
    const auto sharp = _display.TakePicture();
    EXPECT_EQ(Row()[3], 's');
    _levels.Set(1);
    EXPECT_EQ(Row()[3], '.');
    // The box ends at column 24, two pixels from the one compared. Level 1 draws 64 pixels as 8,
    // so the edge spreads over this column.
    EXPECT_NE(_display.TakePicture().At(22, 32), sharp.At(22, 32)) << "the box's edge is blurred";
}

TEST_F(SceneryTest, FramesAreDrawnOnlyWhileSomethingAnimatedIsInView) {
    AddBox({0, 1, 0}, _town).SetMaterial(_engine.Get<Assets>().Load<Material>("World/Materials/Water.json"));
    // The first step is left out of the count, because it may draw a change made just before, such
    // as the camera's move.
    const auto drawnFrames = [&] {
        _engine.Step();
        const int before = _display.DrawnFrames();
        Rest();
        return _display.DrawnFrames() - before;
    };
    EXPECT_EQ(drawnFrames(), 30);
    // From here x from 2 to 10 is in view, and the water around x = 0 is not.
    _camera.GetTransform().SetPosition({6, 10, 0});
    EXPECT_EQ(drawnFrames(), 0);
}

TEST_F(SceneryTest, FromTheSouthTheSidesThatFaceAwayAreLeftOut) {
    AddBox({0, 1, 0}, _town);
    // From the south two of the box's six faces are left out, which leaves 8 triangles. From the
    // north all 12 are drawn.
    for (const auto& [z, triangles] : {std::pair(-10, 8), std::pair(10, 12)}) {
        _camera.GetTransform().SetPosition({0, 7.5f, z});
        _camera.GetTransform().LookAt({0, 1, 0});
        EXPECT_LT(_display.TakePicture().At(32, 32) >> 8 & 0xff, 100U) << "the box is red";
        EXPECT_EQ(Work().Triangles, 12 + triangles) << "with the ground";
    }
}

TEST_F(SceneryTest, OfALongPieceOnlyWhatIsInViewIsDrawn) {
    // One mesh of 101 boxes, a metre apart, with 1212 triangles. About nine boxes fit into the
    // view, so the limit of 300 leaves room for cutting the mesh coarsely.
    const auto fence = std::make_shared<Mesh>();
    for (int i = -50; i <= 50; ++i) {
        const auto first = std::uint32_t(fence->Positions.size());
        for (const auto& corner : _box->Positions) fence->Positions.push_back(corner + Vector3(i, 0, 0));
        for (const auto index : _box->Indices) fence->Indices.push_back(first + index);
    }
    AddBox({0, 1, 0}, _town, fence);
    for (const float x : {0.0f, 40.0f}) {
        _camera.GetTransform().SetPosition({x, 10, 0});
        EXPECT_EQ(Row(), "BBBBBBB") << x;
        EXPECT_LT(Work().Triangles, 300) << x;
    }
}

TEST_F(SceneryTest, AListOfPlacesIsOneDraw) {
    auto& tiles = _scenes.Create("Tiles").Add<InstancedRenderer>();
    tiles.SetMesh(_box);
    tiles.SetMaterial(_red);
    for (const float x : {-2.0f, 2.0f}) tiles.Instances.push_back(Placed({x, 1, 0}, NoRotation, Vector3(1)));
    EXPECT_EQ(Row(), ".B...B.");
    // The two tiles together and the ground. They are not under _town, so the row shows no shadow.
    EXPECT_EQ(Work().Batches, 2);
}

TEST_F(SceneryTest, EveryMaterialOfTheWorldCompilesAndTheSolidOnesDissolve) {
    auto& box = AddBox({0, 0.3f, 0}, _scenes.Create("Loose"));
    // Reads the folder itself, so a material that is added later is tested too.
    for (const auto& file : std::filesystem::directory_iterator("Assets/World/Materials")) {
        const auto material = _engine.Get<Assets>().Load<Material>("World/Materials/" + file.path().filename().string());
        box.SetMaterial(material);
        box.Object().SetActive(false);
        box.Object().SetActive(true);
        _camera.GetTransform().SetPosition({100, 10, 0});  // compiled, though out of view
        EXPECT_NO_THROW(_display.Draw()) << file;
    }
    _camera.GetTransform().SetPosition({0, 10, 0});
    _red->Enable("_OCCLUSION_FADE_ON");
    box.SetMaterial(_red);
    EXPECT_EQ(Row(), "...B...");
    // The box shares this material, so the new value reaches it without being set again. At 0 the
    // box is whole, and at 1 nothing of it is left.
    _red->SetFloat("_OcclusionFade", 1);
    EXPECT_EQ(Row(), ".......");
}

}  // namespace
