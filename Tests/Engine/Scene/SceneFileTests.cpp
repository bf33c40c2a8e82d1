/*
 * Writes JSON scenes, templates and records into a temporary folder, loads them through an engine
 * rooted there and checks the objects, references, callbacks and error texts that come out.
 * Component types have to be registered before a file can name them, which SetUp does for each
 * test. OnCreated callbacks report to one global list, so the order of activation can be compared
 * as a whole. Load steps the engine itself and turns a failed task into an exception, so that the
 * tests read like synchronous code.
 */
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/ExpectedFailures.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> hooks;

// Serialised names the members that a file may set. The keys drop the underscore: "brightness"
// sets _brightness, and a member that the file leaves out keeps its default.
struct Lamp : Component {
    void OnCreated() override { hooks.push_back(Object().Name); }
    float _brightness = 1;
    Color _color;
    Ref<SceneObject> _target;
    Ref<Lamp> _next;
    using Serialised = Members<Lamp, &Lamp::_brightness, &Lamp::_color, &Lamp::_target, &Lamp::_next>;
};

// The low ExecutionOrder runs this callback before a Lamp's, even if the Lamp's object comes
// earlier in the file.
struct First : Component {
    static constexpr int ExecutionOrder = -5000;
    void OnCreated() override { hooks.push_back("first"); }
};

// Has no list of members, unlike Lamp: its fields are read from "items" and "shelf". The shelf is
// written as a path and comes back as a loaded template.
struct Catalogue {
    std::vector<std::string> Items;
    Asset<Template> Shelf;
};

struct SceneFileTests : testing::Test {
    TemporaryFolder folder;
    Engine engine{folder.Path};
    Scenes& scenes = engine.Get<Scenes>();

    void SetUp() override {
        hooks.clear();
        engine.Get<ComponentTypes>().Add<Lamp>();
        engine.Get<ComponentTypes>().Add<First>();
    }
    // Nobody awaits the task, so its failure counts as unobserved and is reported once the task is
    // dropped. That is why the inner block has to close before failures.Take(). A scene that isn't
    // there after three frames without a reported failure ends in std::out_of_range from at(0).
    std::shared_ptr<Scene> Load(const std::string& name, LoadMode mode = LoadMode::Single,
                                Activation activation = Activation::AtOnce) {
        std::shared_ptr<Scene> loaded;
        ExpectedFailures failures;
        {
            const auto task = scenes.Load(name, mode, activation);
            for (int frame = 0; frame < 3; ++frame) engine.Step();
            if (!task.HasFailed()) loaded = scenes.Find(name);
        }
        if (!loaded) throw AssetError(failures.Take().at(0));
        return loaded;
    }
    // Loads additively, so that a wrong file doesn't replace the scene that is open. Gives "no
    // error" if the file loads after all, which then fails the caller's comparison.
    std::string ErrorOf(const std::string& text) {
        folder.Write("Scenes/Wrong.json", text);
        try {
            Load("Wrong", LoadMode::Additive);
        } catch (const AssetError& error) { return error.what(); }
        return "no error";
    }
};

TEST_F(SceneFileTests, ReadsObjectsAndReferencesAndActivatesThemTogether) {
    // A path with a leading slash starts at the roots of the scene, and ".." steps up from Post to
    // the level where Floor is. Both point at an object further down in the file, so they can't be
    // resolved before the later objects exist.
    folder.Write("Scenes/Street.json", R"({"objects": [
        {"name": "Post", "position": [1, 2, 3], "rotation": [0, 90, 0], "components": [
            {"type": "Lamp", "brightness": 0.5, "color": "#ff000080", "target": "/Floor/Mat", "next": "../Floor/Mat"}]},
        {"name": "Floor", "components": [{"type": "First"}], "children": [
            {"name": "Mat", "components": [{"type": "Lamp"}]},
            {"name": "Hidden", "active": false, "components": [{"type": "Lamp"}]}]}]})");
    const auto scene = Load("Street");
    // "first" comes before "Post" through its execution order, and the lamp on the inactive Hidden
    // has had no callback.
    EXPECT_THAT(hooks, ElementsAre("first", "Post", "Mat"));
    EXPECT_EQ(&scenes.Active(), scene.get());
    EXPECT_EQ(scenes.All().size(), 1u);

    const SceneObject& post = *scene->Roots()[0];
    const Lamp& lamp = *post.Find<Lamp>();
    EXPECT_EQ(post.GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(lamp._brightness, 0.5f);
    // The last two hex digits are the opacity: 80 is 128 of 255, which has to survive the way
    // through float and back.
    EXPECT_EQ(ToColor32(lamp._color), (Color32{255, 0, 0, 128}));
    EXPECT_EQ(lamp._target.Lock()->Name, "Mat");
    EXPECT_EQ(&lamp._next.Lock()->Object(), lamp._target.Lock().get());
}

TEST_F(SceneFileTests, HeldBackSceneIsLifelessUntilActivated) {
    folder.Write("Scenes/Street.json", R"({"objects": [{"name": "Post", "components": [{"type": "Lamp"}]}]})");
    SceneObject& kept = scenes.Create("Kept");
    scenes.Persist(kept);
    const Ref<SceneObject> keptRef(kept), old(scenes.Create("Old"));
    const auto scene = Load("Street", LoadMode::Single, Activation::HeldBack);
    // Until the activation both scenes exist side by side: the old objects still live, and the new
    // ones have had no callback.
    EXPECT_TRUE(old && hooks.empty());
    scenes.Activate(*scene);
    EXPECT_THAT(hooks, ElementsAre("Post"));
    // The replacement that LoadMode::Single stands for happens in Activate. It ends Old, while
    // Kept outlasts it because it was persisted.
    EXPECT_TRUE(keptRef && !old);

    const auto unloading = scenes.Unload(scene);
    engine.Step();
    EXPECT_TRUE(unloading.IsDone() && scenes.All().empty());
}

TEST_F(SceneFileTests, TemplatesAreMadeWithoutCallbacksAndMayBeOverridden) {
    folder.Write("Templates/Lamp.json", R"({"name": "Lamp", "components": [{"type": "Lamp", "brightness": 3, "target": "/Bulb"}],
                                            "children": [{"name": "Bulb"}]})");
    // The Lamp entry here changes the template's Lamp and adds no second one. Brightness 3
    // therefore comes from the template and the color from the scene.
    folder.Write("Scenes/Street.json", R"({"objects": [{"template": "Templates/Lamp.json", "name": "Big", "scale": [2, 2, 2],
                                            "components": [{"type": "Lamp", "color": [1, 1, 0]}]}]})");
    const auto street = Load("Street");
    const Lamp& big = *street->Roots()[0]->Find<Lamp>();
    EXPECT_EQ(street->Roots()[0]->Components().size(), 1u);
    EXPECT_EQ(big._brightness, 3);
    EXPECT_EQ(big._color.G, 1);
    // Inside a template "/Bulb" starts at the template's own root, so it finds the child of Big
    // and not a root object of the street.
    EXPECT_EQ(big._target.Lock()->Parent(), &big.Object());

    hooks.clear();
    // An instance that is held back is simply inactive, and the first SetActive(true) brings the
    // callback that was left out.
    SceneObject& made =
        scenes.Instantiate(*engine.Get<Assets>().Load<Template>("Templates/Lamp.json"), nullptr, Activation::HeldBack);
    EXPECT_TRUE(hooks.empty() && !made.IsActive());
    made.SetActive(true);
    EXPECT_THAT(hooks, ElementsAre("Lamp"));
}

TEST_F(SceneFileTests, WrongFilesSayWhatAndWhere) {
    // Breaks off inside a component, so that each case can add one member and the closing
    // brackets. The object A in front moves the wrong one to index 1, which shows that the path in
    // the message really counts.
    const std::string lamp = R"({"objects": [{"name": "A"}, {"components": [{"type": "Lamp", )";
    EXPECT_THAT(ErrorOf("{"), HasSubstr(folder.Path + "/Scenes/Wrong.json: "));
    EXPECT_THAT(ErrorOf(lamp + R"("brightness": "high"}]}]})"),
                HasSubstr("Wrong.json: objects[1].components[0].brightness: expected a number, found a text"));
    EXPECT_THAT(ErrorOf(lamp + R"("brightnes": 1}]}]})"),
                HasSubstr("components[0].brightnes: unknown member; expected one of: brightness, "));
    EXPECT_THAT(ErrorOf(lamp + R"("target": "/B"}]}]})"), HasSubstr("components[0].target: there is no object \"/B\""));
    EXPECT_THAT(ErrorOf(R"({"objects": [{"components": [{"type": "Lam"}]}]})"),
                HasSubstr("objects[0].components[0]: there is no component \"Lam\""));
    EXPECT_EQ(scenes.All().size(), 1u) << "nothing half loaded stays";
    EXPECT_THROW(Load("Missing"), AssetError);
}

TEST_F(SceneFileTests, RecordsAreSharedUntilNobodyUsesThem) {
    folder.Write("Shop.json", R"({"items": ["tea"], "shelf": "Shelf.json"})");
    folder.Write("Shelf.json", R"({"name": "Shelf"})");
    Assets& assets = engine.Get<Assets>();
    auto shop = assets.Load<Catalogue>("Shop.json");
    EXPECT_EQ(shop->Shelf->Content["name"].Text(), "Shelf");
    EXPECT_EQ(assets.Load<Catalogue>("Shop.json"), shop);

    // A weak pointer, because a shared one would itself count as a user and keep the shelf loaded.
    const std::weak_ptr shelf = shop->Shelf.Share();
    assets.ReleaseUnused();
    // Here nobody but the loaded shop refers to the shelf, and that is enough to keep it.
    EXPECT_FALSE(shelf.expired());
    shop.reset();
    // One call has to release the shop and also the shelf, which becomes unused only through the
    // shop's release.
    assets.ReleaseUnused();
    EXPECT_TRUE(shelf.expired());
}

}  // namespace
