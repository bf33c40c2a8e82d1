/*
 * Checks the layouts and prop templates themselves: that props can be tapped and have names, that
 * gems land where they can be seen, and that spots lie on free ground. The fixture reads the JSON
 * assets, builds the groups of a layout that merely stand there, and then asks the physics with
 * rays and spheres. Spots are read from the layout but not built, so they can't stand in their own
 * way.
 */
#include "Interaction/InteractableObject.h"
#include "KivoWorld/Support/StageFixture.h"
#include "Navigation/NavMeshSurface.h"
#include "Physics/Collider.h"
#include "Pooling/IPrefabPool.h"
#include "Props/BoopVocabularyBehaviour.h"

#include <filesystem>
#include <set>

#include <fmt/ranges.h>

namespace {

// Builds what merely stands in a layout, without the lots and spots to which the game gives a meaning.
struct SceneryTests : StageFixture {
    // Stands in for the pool that the scope has to offer. Asking it for an object throws, so a
    // test that came to depend on pooling would show it.
    struct UnusedPool final : IPrefabPool {
        SceneObject& Get(const Asset<Template>&, Vector3, Quaternion, const FirstCreate&) override {
            throw std::logic_error("unused");
        }
        void Release(SceneObject*) override {}
        void ReleaseAll() override {}
        void PreWarm(const Asset<Template>&, int) override {}
    } Pool;

    SceneryTests() { App.Get<ComponentTypes>().Add<WalkableGround>(); }
    void Configure(Scope& scope) override { scope.RegisterInstance(Pool).As<IPrefabPool>(); }

    Json Read(const std::string& path) { return Json::Parse(App.Get<Assets>().ReadBytes(path)); }
    Json Layout(const std::string& name) { return Read("World/Layouts/" + name + ".json"); }

    // Gives an empty Json when no child has the name, so layouts may lack a group.
    static Json Child(const Json& object, std::string_view name) {
        const auto& children = object["children"].Items();
        const auto found = std::ranges::find(children, name, [](const Json& child) { return child["name"].Text(); });
        return found == children.end() ? Json() : *found;
    }

    void Build(const Json& layout) {
        for (const auto* name : {"Buildings", "Props", "Plants", "Blocks"})
            if (const Json group = Child(layout, name); group.HasValue()) Make(group.Print());
        const Json lots = Child(layout, "Lots");
        // A lot bears the name of another layout, whose blocks are set down at the lot's position.
        for (const Json& lot : lots["children"].Items())
            Make(Child(Layout(lot["name"].Text()), "Blocks").Set("position", lot["position"]).Print());
    }

    // The names of what lies under and around a place, "Ground" without its number.
    std::string Surroundings(const Vector3& place) {
        constexpr float bodyRadius = 0.5f;
        const ColliderFilter solids{.Mask = Layers::All, .WithTriggers = false};
        std::array<Collider*, 8> buffer;
        std::set<std::string> names;
        // The sphere is centred 0.3 above the place with a radius of 0.5, so it reaches 0.2 below
        // the ground and 0.8 above it. Free ground gives exactly "Ground", even across several
        // tiles, since the set merges them; a place off the edge gives an empty string.
        for (const Collider* collider : App.Get<Physics>().OverlapSphere(place + Axis::Up * 0.3f, bodyRadius, buffer, solids))
            names.insert(collider->Object().Name.starts_with("Ground") ? "Ground" : collider->Object().Name);
        return fmt::format("{}", fmt::join(names, " "));
    }

    // Groups can be nested, so children are visited first, and an entry without a template is not
    // checked itself. The height in the layout is ignored and taken as 0.
    void ExpectFree(const Json& spot) {
        for (const Json& child : spot["children"].Items()) ExpectFree(child);
        if (!spot["template"].HasValue()) return;
        const Json& at = spot["position"];
        EXPECT_EQ(Surroundings({at.At(0).Number(), 0, at.At(2).Number()}), "Ground") << spot["name"].Text();
    }
};

struct SpotTests : SceneryTests, testing::WithParamInterface<std::string> {};

}  // namespace

TEST_F(SceneryTests, EveryPropCanBeTappedAndHasItsName) {
    const std::string names = App.Get<Assets>().ReadBytes("Backend/EveryDay/Platform/Props.narrel");
    for (const auto& file : std::filesystem::directory_iterator("Assets/World/Templates/Props")) {
        const Json json = Read("World/Templates/Props/" + file.path().filename().string());
        const std::string& kind = json["template"].Text();
        // Looks two steps up the chain of templates, so a prop counts here if its template is in
        // turn based on Named.json.
        if (kind.empty() || !Read(kind)["template"].Text().ends_with("/Named.json")) continue;
        SCOPED_TRACE(file.path().string());

        SceneObject& prop = Make(json.Print());
        // Starts 30 units above the middle of the collider and looks straight down, so the prop's
        // own shape has to catch the tap.
        const Ray fromAbove{prop.Find<Collider>()->WorldCentre() + Axis::Up * 30.0f, -Axis::Up};
        EXPECT_EQ(InteractableObject::Pick(App.Get<Physics>(), fromAbove), prop.Find<InteractableObject>());
        // The line break ends the key: without it "cup" would also be found in "cupboard".
        EXPECT_TRUE(names.contains("#line:prop_name_" + prop.Find<BoopVocabularyBehaviour>()->PropKey() + "\n"));
        // All props are made in the same world, so one that stayed active could catch the ray
        // meant for the next.
        prop.SetActive(false);
    }
}

// A box tries another place for a gem only if something stands in the way there, whatever the learner can see.
TEST_F(SceneryTests, GemsLandOnTheGroundInPlainSight) {
    const Json layout = Layout("Town");
    Build(layout);
    for (const Json& lot : Child(layout, "Lots")["children"].Items())
        Make(Child(Layout(lot["name"].Text()), "UnlockedProps").Set("position", lot["position"]).Print());

    constexpr float height = 0.65f, clearance = 0.4f;  // these and the radii are those of GemBox.json
    const Vector3 towardsCamera = AngleAxis(40, Axis::Right) * -Axis::Forward;
    auto& physics = App.Get<Physics>();
    // A collider within 0.4 counts if its top is higher than the gem's centre. Flat ground, 0.65
    // below, is out of reach.
    const auto isTaken = [&](const Vector3& gem) {
        std::array<Collider*, 8> buffer;
        const auto near = physics.OverlapSphere(gem, clearance, buffer, {.WithTriggers = false});
        return std::ranges::any_of(near, [&](const Collider* collider) { return collider->WorldBounds().Max.y > gem.y; });
    };
    // Something must lie within 1.3 below the gem, and nothing between it and the camera.
    const auto isInSight = [&](const Vector3& gem) {
        return physics.Raycast({gem, -Axis::Up}, 2 * height) && !physics.Raycast({gem, towardsCamera});
    };
    for (const Json& spot : Child(Child(layout, "Spots"), "GemBoxes")["children"].Items()) {
        const Vector3 box(spot["position"].At(0).Number(), height, spot["position"].At(2).Number());
        int lost = 0;
        // Eighteen directions with two radii make 36 places around a box. Taken ones are passed
        // over, because the box would try elsewhere, and of the others one may be out of sight.
        for (float degrees = 0; degrees < 360; degrees += 20)
            for (const float radius : {1.5f, 2.1f})
                if (const Vector3 gem = box + AngleAxis(degrees, Axis::Up) * Axis::Forward * radius; !isTaken(gem))
                    lost += !isInSight(gem);
        EXPECT_LE(lost, 1) << spot["name"].Text();
    }
}

// Runs once for each layout named below, each time in a world that holds that layout alone.
TEST_P(SpotTests, SpotsLieOnFreeGround) {
    const Json layout = Layout(GetParam());
    Build(layout);
    ExpectFree(Child(layout, "Spots"));
}

INSTANTIATE_TEST_SUITE_P(Scenery, SpotTests, testing::Values("Town", "Cafe", "KivoMart", "Restaurant", "ClothingShop"));
