/*
 * Puts colliders on scene objects in an engine made afresh for each test and asks the physics
 * world about them with rays and sphere overlaps. The helpers lend each query a buffer, whose size
 * caps the number of answers, and turn the answers into object names to compare. Moving, scaling
 * and deactivating are queried without a step in between, so their effects must show at once; only
 * destruction is given a step first.
 */
#include "Display/MeshRenderer.h"
#include "Physics/BoxCollider.h"
#include "Physics/CapsuleCollider.h"
#include "Physics/MeshCollider.h"
#include "Physics/Physics.h"
#include "Physics/SphereCollider.h"
#include "Runtime/Engine.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

struct PhysicsTests : testing::Test {
    Engine App;
    Physics& World = App.Add<Physics>(App.Get<Loop>());

    SceneObject& At(const std::string& name, Vector3 position, SceneObject* parent = nullptr) {
        auto& object = App.Get<Scenes>().Create(name, parent);
        object.GetTransform().SetLocalPosition(position);
        return object;
    }
    // A default Ray starts at the origin and points along +z, which is why the tests line objects
    // up on that axis.
    std::vector<std::string> Hits(const Ray& ray, std::size_t room = 16, float reach = Physics::Unlimited,
                                  ColliderFilter filter = {}) {
        std::vector<RayHit> buffer(room);
        std::vector<std::string> names;
        for (const RayHit& hit : World.Raycast(ray, buffer, reach, filter)) names.push_back(hit.Object().Name);
        return names;
    }
    std::vector<std::string> Touching(Vector3 centre, float radius, std::size_t room = 8, ColliderFilter filter = {}) {
        std::vector<Collider*> buffer(room);
        std::vector<std::string> names;
        for (const Collider* collider : World.OverlapSphere(centre, radius, buffer, filter))
            names.push_back(collider->Object().Name);
        return names;
    }
};

TEST_F(PhysicsTests, EachShapeIsHitOnItsSurfaceFromFarAway) {
    // The box reaches from z 99 to 103: its centre lies at 100 + 1 and half its depth is 2.
    At("Box", {0, 0, 100}).Add<BoxCollider>(Vector3(2, 2, 4), Vector3(0, 0, 1));
    At("Sphere", {10, 0, 100}).Add<SphereCollider>(1.0f);
    At("Capsule", {20, 0, 100}).Add<CapsuleCollider>(1.0f, 6.0f);
    auto& mesh = At("Mesh", {30, 0, 100});
    mesh.Add<MeshCollider>(std::make_shared<Mesh>(Mesh::Box()));
    mesh.GetTransform().SetLocalScale({2, 2, 6});

    // Each case is the x and y of a ray along z, with no distance for a miss. At 10.6 the ray
    // passes 0.6 from the sphere's centre, so it meets the surface 0.8 before z 100, at 99.2. The
    // capsule is straight up to y 2 and then rounds off the same way. The misses at 10.9 and 20.9
    // lie within the shapes' bounds.
    const struct {
        Vector2 At;
        std::optional<float> Distance;
    } cases[] = {{{0.9f, 0.9f}, 99},  {{1.1f, 0}, {}},     {{10.6f, 0}, 99.2f}, {{10.9f, 0.9f}, {}}, {{20, 1.9f}, 99},
                 {{20, 2.6f}, 99.2f}, {{20.9f, 2.9f}, {}}, {{30.9f, 0.2f}, 97}, {{31.1f, 0}, {}}};
    for (const auto& [at, distance] : cases) {
        const auto hit = World.Raycast({Vector3(at, 0), Axis::Forward});
        ASSERT_EQ(hit.has_value(), distance.has_value()) << at.x << ", " << at.y;
        if (hit) EXPECT_NEAR(hit->Distance, *distance, 0.02) << at.x << ", " << at.y;
    }
    EXPECT_NEAR(World.Raycast({{0, 0, 0}, Axis::Forward})->Normal.z, -1, 0.01);
    EXPECT_FALSE(World.Raycast({{0, 0, 100}, Axis::Forward})) << "from inside";
}

TEST_F(PhysicsTests, ASmallBufferGetsTheNearestHitsInOrder) {
    for (const int z : {40, 10, 50, 30, 20}) At(std::to_string(z), {0, 0, z}).Add<SphereCollider>();
    EXPECT_THAT(Hits({}, 3), ElementsAre("10", "20", "30"));
    EXPECT_THAT(Hits({}, 16, 25), ElementsAre("10", "20"));
    EXPECT_THAT(Hits({}, 0), IsEmpty());
}

TEST_F(PhysicsTests, CollidersFollowTheirObjectsAndLeaveWithThem) {
    auto& cart = At("Cart", {0, 0, 10});
    auto& crate = At("Crate", {3, 0, 0}, &cart).Add<BoxCollider>(Vector3(1));
    EXPECT_THAT(Hits({}), IsEmpty());

    // The turn points the crate's x offset along -z and the scale doubles it, so its centre is at
    // 10 - 3 * 2 = 4 and its near face at 3.
    cart.GetTransform().SetRotation(Euler({0, 90, 0}));
    cart.GetTransform().SetLocalScale(Vector3(2));
    EXPECT_THAT(Hits({}), ElementsAre("Crate"));
    EXPECT_NEAR(World.Raycast({})->Distance, 3, 0.01);
    EXPECT_LT(Distance(crate.WorldBounds().Min, Vector3(-1, -1, 3)), 1e-4);

    cart.SetActive(false);
    EXPECT_THAT(Hits({}), IsEmpty());
    cart.SetActive(true);
    EXPECT_THAT(Hits({}), ElementsAre("Crate"));
    cart.GetTransform().SetLocalScale(Vector3(0));
    EXPECT_THAT(Hits({{0.1f, 0, 0}}), IsEmpty());
    cart.Destroy();
    App.Step();
    EXPECT_THAT(Touching({0, 0, 10}, 20), IsEmpty());
}

TEST_F(PhysicsTests, QueriesFilterByLayerAndTrigger) {
    At("Solid", {0, 0, 2}).Add<SphereCollider>();
    At("Trigger", {0, 0, 4}).Add<SphereCollider>().SetTrigger(true);
    At("Ignored", {0, 0, 6}).Add<SphereCollider>().SetLayer(Layers::IgnoreRaycast);
    EXPECT_THAT(Hits({}), ElementsAre("Solid", "Trigger"));
    EXPECT_THAT(Hits({}, 16, 99, {.Mask = Layers::Only(Layers::IgnoreRaycast)}), ElementsAre("Ignored"));
    // The sphere spans z 1 to 7 and so reaches all three; Ignored stays out through the default
    // mask.
    EXPECT_THAT(Touching({0, 0, 4}, 3, 8, {.WithTriggers = false}), ElementsAre("Solid"));
}

TEST_F(PhysicsTests, ASphereOverlapsShapesAndNotTheirBounds) {
    At("Ball", {0, 0, 0}).Add<SphereCollider>(1.0f);
    At("House", {10, 0, 0}).Add<BoxCollider>(Vector3(8));
    // The point is within the ball's bounds but 1.65 from its centre, more than the radii 1 + 0.2.
    EXPECT_THAT(Touching({0.95f, 0.95f, 0.95f}, 0.2f), IsEmpty());
    EXPECT_THAT(Touching({10, 0, 0}, 0.2f), ElementsAre("House"));
    // Reaches from x 0.9 to 6.1, just past the ball's edge at 1 and the house's wall at 6.
    EXPECT_THAT(Touching({3.5f, 0, 0}, 2.6f), UnorderedElementsAre("Ball", "House"));
    EXPECT_EQ(Touching({3.5f, 0, 0}, 2.6f, 1).size(), 1u);
}

TEST_F(PhysicsTests, ABoxWithoutASizeFitsTheMeshesBelowIt) {
    auto& bench = At("Bench", {5, 0, 0});
    for (const float x : {-1.0f, 2.0f}) {
        auto& leg = At("Leg", {x, 0.5f, 0}, &bench);
        leg.SetActive(false);  // there is no display to be shown on
        leg.Add<MeshRenderer>().SetMesh(std::make_shared<Mesh>(Mesh::Box()));
    }
    // Along x the legs cover 5 - 1 - 0.5 = 3.5 to 5 + 2 + 0.5 = 7.5. They count although they are
    // inactive.
    const Bounds bounds = bench.Add<BoxCollider>().WorldBounds();
    EXPECT_EQ(bounds.Min, Vector3(3.5f, 0, -0.5f));
    EXPECT_EQ(bounds.Max, Vector3(7.5f, 1, 0.5f));
}

}  // namespace
