/*
 * Loads a small glTF model through the engine's assets and checks the objects, mesh, materials and
 * clips that come of it. The file's text is put together from a float array and a JSON template,
 * written to a temporary folder and placed in a scene. Tests of bad files swap one piece of the
 * sound text and expect an AssetError, so that text must keep the pieces they look for.
 */
#include "Animation/Animator.h"
#include "Display/DisplayComponents.h"
#include "Display/MeshRenderer.h"
#include "Models/Model.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"
#include "Web/Base64.h"

#include <gmock/gmock.h>

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;

// A sign on a post: one triangle, and a clip that turns the sign and moves it in a step.
constexpr float SignNumbers[] = {1, 0,           0,   2, 0, 0,
                                 1, 1,           0,  // positions
                                 0, 0,           0.5, 1, 1, 1,
                                 1, 0,           0,  // colors
                                 0, 2,               // times
                                 0, 0,           0,   1, 0, 0.70710678f,
                                 0, 0.70710678f,                 // rotations
                                 0, 0,           0,   3, 0, 0};  // translations
// The accessors cut the 136 bytes of SignNumbers by offset: positions from 0, colors from 36,
// times from 72, rotations from 80, translations from 112. Nine floats of four bytes make the
// first 36. A change to the array has to move the offsets and both byteLength values with it.
constexpr std::string_view SignFile = R"({
    "asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}],
    "nodes": [{"name": "Post", "translation": [1, 2, 3], "children": [1]}, {"name": "Sign", "mesh": 0}],
    "meshes": [{"name": "Plate", "primitives": [{"attributes": {"POSITION": 0, "COLOR_0": 1}, "material": 0},
                                                {"attributes": {"POSITION": 0}, "material": 1}]}],
    "materials": [{"name": "Paint"}, {"name": "Tin", "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]}}],
    "animations": [{"name": "Swing",
        "samplers": [{"input": 2, "output": 3}, {"input": 2, "output": 4, "interpolation": "STEP"}],
        "channels": [{"sampler": 0, "target": {"node": 1, "path": "rotation"}},
                     {"sampler": 1, "target": {"node": 1, "path": "translation"}}]}],
    "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
                  {"bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC3"},
                  {"bufferView": 0, "byteOffset": 72, "componentType": 5126, "count": 2, "type": "SCALAR"},
                  {"bufferView": 0, "byteOffset": 80, "componentType": 5126, "count": 2, "type": "VEC4"},
                  {"bufferView": 0, "byteOffset": 112, "componentType": 5126, "count": 2, "type": "VEC3"}],
    "bufferViews": [{"buffer": 0, "byteLength": 136}],
    "buffers": [{"uri": "data:application/octet-stream;base64,BYTES", "byteLength": 136}]})";

// Changes the first match only. When old is missing, find gives npos and replace throws
// std::out_of_range, so a case whose text no longer fits fails instead of testing the sound file.
std::string Replaced(std::string text, std::string_view old, std::string_view fresh) {
    return text.replace(text.find(old), old.size(), fresh);
}

std::string SignText() {
    return Replaced(std::string(SignFile), "BYTES",
                    EncodeBase64({reinterpret_cast<const char*>(SignNumbers), sizeof SignNumbers}));
}

class ModelTest : public testing::Test {
protected:
    // Component types and files have to be there before a test places anything. Paint has a file
    // in two folders and Tin has none, which the material checks rely on.
    ModelTest() {
        AddDisplayComponents(_engine.Get<ComponentTypes>());
        _engine.Get<ComponentTypes>().Add<Animator>();
        _files.Write("Town/Models/Sign.gltf", SignText());
        _files.Write("Shaders/World.glsl", "");
        for (const char* material : {"Town/Materials/Paint.json", "Materials/Paint.json", "Materials/Gold.json"})
            _files.Write(material, R"({"shader": "Shaders/World.glsl"})");
    }

    // What is added follows the model entry inside the same JSON object, so it starts with a comma
    // or is empty.
    SceneObject& Place(const std::string& more) {
        const Template placed{.File = "Placed.json", .Content = Json::Parse(R"({"model": "Town/Models/Sign.gltf")" + more + "}")};
        return _engine.Get<Scenes>().Instantiate(placed);
    }

    TemporaryFolder _files;
    Engine _engine{_files.Path};
    Display& _display = _engine.Add<Display>(std::make_unique<OffscreenSurface>(8, 8));
    Assets& _assets = _engine.Get<Assets>();
};

TEST_F(ModelTest, NodesBecomeObjectsInOurOwnAxesAndColors) {
    const auto& renderer = *Place("").Child("Post/Sign")->Find<MeshRenderer>();
    // x changes sign on the way from glTF: the post's 1, 2, 3 becomes -1, 2, 3, and the sign adds
    // no offset of its own.
    EXPECT_EQ(renderer.GetTransform().Position(), Vector3(-1, 2, 3));
    const Mesh& mesh = *renderer.GetMesh();
    EXPECT_EQ(mesh.Positions[1], Vector3(-2, 0, 0));
    EXPECT_EQ(mesh.Normals[0], Axis::Forward) << "the mirror keeps the front in front";
    // The file's colors are linear and the mesh's are sRGB bytes: 0.5 becomes 0.73536, times 255
    // is 187.5, rounded to 188.
    EXPECT_EQ(mesh.Colors[0], (Color32{0, 0, 188, 255}));
    EXPECT_EQ(mesh.Colors[3], (Color32{255, 255, 255, 255})) << "the part without colors";
    // Both parts share one vertex list: the first fills 0 to 2, so the second part's indices begin
    // at 3.
    EXPECT_EQ(mesh.Indices[mesh.GetPart(1).FirstIndex], 3U);
    EXPECT_EQ(renderer.GetMaterial(0)->Name, "Town/Materials/Paint.json") << "the nearest";
    EXPECT_NEAR(renderer.GetMaterial(1)->GetColor("_BaseColor").G, 0, 1e-4) << "its own color, for want of a file";
}

TEST_F(ModelTest, ASceneAddsToNodesAndReplacesMaterialsByName) {
    auto& object = Place(R"(, "materials": {"Tin": "Materials/Gold.json"},
        "nodes": {"Sign": {"active": false, "components": [{"type": "MeshRenderer", "sortingOrder": 2}]}})");
    const auto& sign = *object.Child("Post/Sign");
    EXPECT_FALSE(sign.IsActive());
    // The scene's MeshRenderer entry changes the one the model brought rather than adding a
    // second.
    EXPECT_EQ(sign.Components().size(), 1U);
    EXPECT_EQ(sign.Find<MeshRenderer>()->SortingOrder(), 2);
    EXPECT_EQ(sign.Find<MeshRenderer>()->GetMaterial(1)->Name, "Materials/Gold.json");

    EXPECT_THAT([&] { Place(R"(, "nodes": {"Door": {}})"); },
                ThrowsMessage<AssetError>(AllOf(HasSubstr("Placed.json"), HasSubstr("no node \"Door\""))));
    EXPECT_THAT([&] { Place(R"(, "materials": {"Glass": ""})"); }, ThrowsMessage<AssetError>(HasSubstr("no material \"Glass\"")));
}

TEST_F(ModelTest, ClipsTurnSmoothlyAndMoveInSteps) {
    _files.Write("Swing.json", R"({"states": [{"name": "Swing", "clip": {"motion": "Town/Models/Sign.gltf#Swing"}}]})");
    auto& object = Place(R"(, "components": [{"type": "Animator", "graph": "Swing.json"}])");
    const auto& sign = object.Child("Post/Sign")->GetTransform();
    // The second argument is a share of the clip, not seconds: 0.5 of two seconds is halfway
    // through a quarter turn, so 45 degrees. The translation is a STEP and keeps its first key
    // until the end, where 3 turns into -3 by the mirror.
    object.Find<Animator>()->Play("Swing", 0.5f);
    EXPECT_TRUE(Approximately(sign.Forward(), Normalized(Vector3(-1, 0, 1))));
    EXPECT_EQ(sign.LocalPosition(), Vector3(0));
    object.Find<Animator>()->Play("Swing", 1);
    EXPECT_EQ(sign.LocalPosition(), Vector3(-3, 0, 0));
    EXPECT_THAT([&] { _assets.Load<ModelClip>("Town/Models/Sign.gltf#Spin"); },
                ThrowsMessage<AssetError>(HasSubstr("no clip \"Spin\"")));
}

TEST_F(ModelTest, ABrokenFileIsAnErrorThatNamesIt) {
    // The huge offset is 2^64 - 16: adding the 24 bytes of two VEC3 wraps to 8, which a plain sum
    // would take as inside the buffer. A count of 2 leaves three colors for two positions, the
    // added child closes a ring of nodes, and output 0 gives a rotation three numbers per key
    // instead of four.
    const std::pair<std::string_view, std::string_view> faults[] = {
        {R"("asset")", "not JSON"},
        {R"("count": 3)", R"("count": 300)"},
        {R"("byteOffset": 112)", R"("byteOffset": 18446744073709551600)"},
        {R"("count": 3)", R"("count": 2)"},
        {R"("material": 1)", R"("material": 2)"},
        {R"("material": 1)", R"("material": 1, "indices": 0)"},
        {R"("material": 1)", R"("material": 1, "mode": 1)"},
        {R"("mesh": 0)", R"("mesh": 1)"},
        {R"("mesh": 0)", R"("mesh": 0, "children": [0])"},
        {R"("output": 3)", R"("output": 0)"},
        {R"("node": 1)", R"("node": 9)"},
    };
    for (const auto& [sound, broken] : faults) {
        _files.Write("Town/Models/Broken.gltf", Replaced(SignText(), sound, broken));
        EXPECT_THAT([&] { _assets.Load<Model>("Town/Models/Broken.gltf", Retain::WhileHeld); },
                    ThrowsMessage<AssetError>(HasSubstr("Broken.gltf: ")))
            << broken;
    }
}

TEST_F(ModelTest, AFileNamesNothingOutsideItselfAndNestsNoDeeperThanTheStack) {
    // Both files exist, and Sign.bin has the very size the buffer asks for, so the errors cannot
    // come from a missing or short file.
    _files.Write("Town/Models/Sign.bin", std::string(sizeof SignNumbers, 'x'));
    _files.Write("Town/Secret.json", "{}");
    const auto times = [](int count, std::string_view text) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    // Node 0 points to 1, and each further node to the next; the sign that follows in the file
    // becomes node 99,999 and ends the chain.
    std::string chain = R"("nodes": [{"name": "Post", "children": [1]})";
    for (int node = 2; node < 100'000; ++node) chain += R"(, {"children": [)" + std::to_string(node) + "]}";
    const std::tuple<std::string, std::string, const char*> cases[] = {
        {"\"data:", "\"Sign.bin\", \"name\": \"", "Sign.bin"},
        {R"("asset")", R"("images": [{"uri": "Sign.bin"}], "asset")", "Sign.bin"},
        {R"("Paint")", R"("../Secret")", "../Secret"},
        {R"("asset")", R"("extras": )" + times(100'000, "[") + times(100'000, "]") + R"(, "asset")", "nested"},
        {R"("nodes": [{"name": "Post", "translation": [1, 2, 3], "children": [1]})", chain, "nested"},
    };
    for (const auto& [sound, hostile, problem] : cases) {
        _files.Write("Town/Models/Hostile.gltf", Replaced(SignText(), sound, hostile));
        EXPECT_THAT([&] { _assets.Load<Model>("Town/Models/Hostile.gltf", Retain::WhileHeld); },
                    ThrowsMessage<AssetError>(HasSubstr(problem)));
    }
}

TEST_F(ModelTest, ATemplateBringsItsModelWhichLeavesMemoryWithItsLastUser) {
    _files.Write("Inner.json", R"({"model": "Town/Models/Sign.gltf"})");
    _files.Write("Outer.json", R"({"children": [{"template": "Inner.json"}]})");
    const auto isLoaded = [&] { return _assets.Find({typeid(Model), "Town/Models/Sign.gltf"}) != nullptr; };
    auto outer = _assets.Load<Template>("Outer.json");
    EXPECT_TRUE(isLoaded());

    // exchange empties outer at once, but the template it held lives until the call ends. From
    // here on only the placed object uses the model; the clip loaded next is not kept and must not
    // hold it either.
    auto& object = _engine.Get<Scenes>().Instantiate(*std::exchange(outer, nullptr));
    _assets.Load<ModelClip>("Town/Models/Sign.gltf#Swing");
    _assets.ReleaseUnused();
    EXPECT_TRUE(isLoaded());
    object.Destroy();
    for (int frame = 0; frame < 2; ++frame) _engine.Step();
    EXPECT_FALSE(isLoaded());
}

}  // namespace
