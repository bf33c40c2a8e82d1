/*
 * Draws small scenes into an offscreen surface of 64 by 64 pixels and compares single pixels and
 * triangle counts with values worked out by hand. Most tests share a fixture with an engine, a
 * display and an orthographic camera, and add their own objects to the active scene. TakePicture
 * and Draw render directly, so these tests need no step of the engine, whereas the authored scene
 * is loaded from files and has to be stepped first.
 */
#include "Display/Camera.h"
#include "Display/DisplayComponents.h"
#include "Display/MeshRenderer.h"
#include "Display/MeshSimplifier.h"
#include "Display/SpriteRenderer.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

class RendererTest : public testing::Test {
protected:
    RendererTest() {
        auto& object = _scenes.Create("Camera");
        object.GetTransform().SetPosition({0, 0, -10});
        _camera = &object.Add<Camera>();
        // A half height of 2 shows 4 units on 64 pixels, so a unit is 16 pixels and the origin
        // lies at pixel (32, 32). Rows count downwards from the top.
        _camera->SetOrthographic(2);
    }

    Engine _engine;
    // Members are initialized in the order of their declaration, so _engine has to stay above the
    // members that are taken from it.
    Display& _display = _engine.Add<Display>(std::make_unique<OffscreenSurface>(64, 64), _engine.Get<Loop>());
    Scenes& _scenes = _engine.Get<Scenes>();
    Camera* _camera;
};

TEST_F(RendererTest, SpritesAreShownAroundTheirPivotByTheirOrder) {
    Sprite::Settings settings;
    // With the pivot in its lower left corner, the 1 unit wide sprite covers columns 32 to 47 and
    // rows 16 to 31. The front one is half a unit further right, so the two overlap from column 40
    // to 47.
    settings.Pivot = {0, 0};
    settings.PixelsPerUnit = 10;
    const auto red = std::make_shared<Sprite>(std::make_shared<Texture>(Picture(10, 10, 0xffff0000)), settings);
    auto& back = _scenes.Create("Back");
    auto& renderer = back.Add<SpriteRenderer>();
    renderer.SetSprite(red);
    auto& front = _scenes.Create("Front").Add<SpriteRenderer>();
    front.SetSprite(red);
    front.SetColor({0, 0, 0, 0.5f});
    // The front sprite is nearer to the camera, yet the lower order puts it behind the red one.
    front.SetSortingOrder(-1);
    front.GetTransform().SetPosition({0.5f, 0, -1});

    auto picture = _display.TakePicture();
    EXPECT_EQ(picture.At(33, 31), 0xffff0000);
    EXPECT_EQ(picture.At(33, 33), 0xff000000);
    EXPECT_EQ(picture.At(44, 28), 0xffff0000) << "the order counts before the distance";
    front.SetSortingOrder(1);
    // Black at half opacity leaves half of the red: 255 · 0.5 is 127, or 0x7f.
    EXPECT_EQ(_display.TakePicture().At(44, 28), 0xff7f0000);
    back.SetActive(false);
    EXPECT_EQ(_display.TakePicture().At(33, 31), 0xff000000);
}

TEST_F(RendererTest, ASimplerFormIsDrawnWhereNobodySeesTheDifference) {
    auto& renderer = _scenes.Create("Ball").Add<MeshRenderer>();
    renderer.SetMesh(std::make_shared<Mesh>(Mesh::Box()));
    renderer.SetMaterial(std::make_shared<Material>(_display.FlatMaterial()));
    const std::vector<SimplerMesh> forms{{0.05f, Mesh::Quad()}};
    renderer.SetSimplerForms(std::make_shared<std::vector<SimplerMesh>>(forms));
    // A box has 12 triangles and the quad 2. On 64 pixels a length of 0.05 covers 1.07 pixels at a
    // half height of 1.5, 0.32 at 5, and 0.96 at 5 with a scale of 3, so the simpler form is
    // expected in the second case alone.
    for (const auto& [halfHeight, scale, triangles] : {std::tuple(1.5f, 1.0f, 12), {5.0f, 1.0f, 2}, {5.0f, 3.0f, 12}}) {
        _camera->SetOrthographic(halfHeight);
        renderer.GetTransform().SetLocalScale(Vector3(scale));
        _display.Draw();
        EXPECT_EQ(_display.LastFrame().Triangles, triangles) << halfHeight << " " << scale;
    }
}

TEST_F(RendererTest, EachPartOfAMeshHasItsMaterialAndItsOverrides) {
    auto mesh = std::make_shared<Mesh>(Mesh::Quad());
    // Each part is a first index and a count, so the quad's two triangles become a part each.
    mesh->Parts = {{0, 3}, {3, 3}};
    auto& renderer = _scenes.Create("Sign").Add<MeshRenderer>();
    renderer.GetTransform().SetLocalScale(Vector3(2));
    renderer.SetMesh(mesh);
    const auto material = std::make_shared<Material>(Shader::FromFile("Assets/Shaders/World.glsl"));
    renderer.SetMaterials({material, material});
    // The fixture has no light, so default lighting is handed to the shaders directly.
    Lighting().GiveTo(_display.Globals());

    PropertyBlock block;
    block.SetColor("_BaseColor", {0, 1, 0, 1});
    renderer.SetBlock(1, block);
    auto picture = _display.TakePicture();
    const auto upperLeft = picture.At(20, 20), lowerRight = picture.At(44, 44);
    EXPECT_TRUE((upperLeft & 0xff) > 100 && (upperLeft >> 16 & 0xff) > 100) << std::hex << upperLeft;
    // The mask keeps the upper three bits of red and blue, so both must be below 32.
    EXPECT_TRUE((lowerRight & 0xe000e0) == 0 && (lowerRight >> 8 & 0xff) > 100) << std::hex << lowerRight;
    // An empty block takes the override away, and both parts look alike again because they share
    // the material.
    renderer.SetBlock(1, {});
    EXPECT_EQ(_display.TakePicture().At(44, 44), upperLeft);
    EXPECT_EQ(renderer.WorldBounds().Max, Vector3(1, 1, 0));
}

TEST(AuthoredSceneTest, IsSeenAsWritten) {
    TemporaryFolder folder;
    folder.Write("Shaders/Flat.glsl", R"(
        uniform vec4 _BaseColor;
        #ifdef VERTEX
        vec4 Vertex() { return WorldToClip * ToWorld * vec4(Position, 1); }
        #else
        vec4 Fragment() { return _BaseColor; }
        #endif)");
    folder.Write("Materials/Red.json", R"({"shader": "Shaders/Flat.glsl", "colors": {"_BaseColor": "#ff0000"}})");
    folder.Write("Materials/Blue.json", R"({"shader": "Shaders/Flat.glsl", "colors": {"_BaseColor": "#0000ff"}})");
    // The box spans y from 0 to 1, which is rows 16 to 31, and takes the second material through
    // its slot. The lathed cylinder below names no slot and gets the first. Its copy, 1.5 units to
    // the right, is centred on column 32 + 24 = 56, where nothing stands above it.
    folder.Write("Meshes/Column.json", R"([
        {"box": [1, 1, 1], "at": [0, 0.5, 0], "slot": 1},
        {"lathe": [[0.5, -1], [0.5, 0]], "copies": [[1.5, 0, 0]]}])");
    folder.Write("Scenes/Street.json", R"({"objects": [
        {"name": "Camera", "position": [0, 0, -10], "components": [{"type": "Camera", "orthographic": true, "halfHeight": 2}]},
        {"name": "Column", "components": [{"type": "MeshRenderer", "mesh": "Meshes/Column.json",
                                           "materials": ["Materials/Red.json", "Materials/Blue.json"]}]}]})");
    Engine engine(folder.Path);
    auto& display = engine.Add<Display>(std::make_unique<OffscreenSurface>(64, 64), engine.Get<Loop>());
    // The scene file names its components by type, so the types have to be known before it is
    // loaded.
    AddDisplayComponents(engine.Get<ComponentTypes>());
    const auto loading = engine.Get<Scenes>().Load("Street");
    for (int frame = 0; frame < 3; ++frame) engine.Step();

    const auto picture = display.TakePicture();
    EXPECT_EQ(picture.At(32, 25), 0xff0000ff) << "the box above";
    EXPECT_EQ(picture.At(32, 40), 0xffff0000);
    EXPECT_EQ(picture.At(56, 40), 0xffff0000) << "the copy";
    EXPECT_EQ(picture.At(56, 25), 0xff000000);
}

TEST_F(RendererTest, TheMainCameraIsTheOneThatDrawsTheScreen) {
    EXPECT_EQ(Camera::Main(_engine), _camera);
    _camera->SetEnabled(false);
    EXPECT_EQ(Camera::Main(_engine), nullptr);
    // Even without a main camera the step counts as a drawn frame.
    _engine.Step();
    EXPECT_EQ(_display.DrawnFrames(), 1);
}

TEST_F(RendererTest, LeavesTheDisplayEvenIfASubclassOverridesOnDisabled) {
    // Counts how often it is asked to show itself, and its OnDisabled doesn't call the base class.
    struct Forgetful final : Renderer {
        explicit Forgetful(int& asked) : Asked(asked) {}
        Bounds LocalBounds() const override { return {}; }
        void Show(DrawList&, const View&) override { ++Asked; }
        void OnDisabled() override {}
        int& Asked;
    };
    int asked = 0;
    SceneObject& object = _scenes.Create("Forgetful");
    object.Add<Forgetful>(asked);
    _display.TakePicture();
    // Shows that the renderer was asked while active and resets the count, so that the last check
    // sees later calls alone.
    ASSERT_GT(std::exchange(asked, 0), 0);
    object.SetActive(false);
    _display.TakePicture();
    EXPECT_EQ(asked, 0);
}

}  // namespace
