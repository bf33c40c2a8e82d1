/*
 * Lets agents walk a small yard of boxes in a running engine and checks where they end, how far
 * they say they have to go and how near they come to each other. Ground and obstacles are box
 * colliders under the yard, which carries the NavMeshSurface; walkers stand outside it. Walk steps
 * the engine frame by frame until an agent is near enough to its goal.
 */
#include "Maths/Turning.h"
#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshSurface.h"
#include "Navigation/NavMeshes.h"
#include "Physics/BoxCollider.h"
#include "Physics/Physics.h"
#include "Runtime/Engine.h"
#include "Scene/Scenes.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

// A square yard of 20 m around the origin.
struct NavigationTests : testing::Test {
    NavigationTests() {
        Yard.Add<NavMeshSurface>();
        // Centre -0.5 and height 1 put the ground's top at y = 0, the height the agents start
        // from.
        Box({0, -0.5f, 0}, {20, 1, 20}).Add<WalkableGround>();
    }

    SceneObject& Box(Vector3 centre, Vector3 size) {
        auto& box = App.Get<Scenes>().Create("Box", &Yard);
        box.Add<BoxCollider>(size, centre);
        return box;
    }
    NavMeshAgent& AgentAt(Vector3 position) {
        auto& walker = App.Get<Scenes>().Create("Walker");
        walker.GetTransform().SetPosition(position);
        return walker.Add<NavMeshAgent>();
    }
    static Vector3 At(const NavMeshAgent& agent) { return agent.GetTransform().Position(); }
    // False when it is still on its way after half a minute.
    bool Walk(const NavMeshAgent& agent, const std::function<void()>& eachFrame = [] {}) {
        // Judges by the distance left alone, so an agent that gives up counts as done too.
        for (int frame = 0; frame < 30 * 60 && agent.RemainingDistance() > agent.Settings.StoppingDistance; ++frame) {
            App.Step();
            eachFrame();
        }
        return agent.RemainingDistance() <= agent.Settings.StoppingDistance;
    }

    TemporaryFolder Folder;
    Engine App{Folder.Path};
    Physics& Colliders = App.Add<Physics>(App.Get<Loop>());
    NavMeshes& Meshes = App.Add<NavMeshes>(App.Get<Loop>());
    SceneObject& Yard = App.Get<Scenes>().Create("Yard");
};

TEST_F(NavigationTests, OnlyWhatStandsInTheWayIsAnObstacle) {
    Box({-5, 1, 0}, {4, 2, 4});
    Box({0, 3, 0}, {4, 1, 4});          // an awning
    Box({5, 0.02f, 0}, {4, 0.04f, 4});  // a mat
    Box({0, 1, 5}, {4, 2, 4}).Find<Collider>()->SetTrigger(true);

    EXPECT_FALSE(Meshes.SamplePosition({-5, 0, 0}, 2));
    EXPECT_FALSE(Meshes.SamplePosition({11, 0, 0}, 1));
    // The obstacle reaches 2 m from its centre and the mesh keeps about half a metre off, hence
    // nothing within 2 and a place at 2.5.
    EXPECT_NEAR(HorizontalDistance(Meshes.SamplePosition({-5, 0, 0}, 3).value(), {-5, 0, 0}), 2.5f, 0.2f);
    for (const Vector3& free : {Vector3(0, 0, 0), Vector3(5, 0, 0), Vector3(0, 0, 5)})
        EXPECT_TRUE(Meshes.SamplePosition(free, 0.01f));
}

TEST_F(NavigationTests, AnAgentWalksRoundAFenceAndKnowsTheDistanceAtOnce) {
    Box({0, 0.5f, 0}, {10, 1, 0.05f});
    auto& agent = AgentAt({0, 0, -3});
    ASSERT_TRUE(agent.SetDestination({0, 0, 3}));
    // Straight through it would be 6 m. Round an end of the fence near x = 5.5 it is twice the
    // root of 5.5² + 3², about 12.5.
    EXPECT_NEAR(agent.RemainingDistance(), 13, 1);

    float farthest = 0;
    EXPECT_TRUE(Walk(agent, [&] { farthest = std::max(farthest, std::abs(At(agent).x)); }));
    EXPECT_GT(farthest, 5.3f);
    EXPECT_LT(Distance(At(agent), {0, 0, 3}), 0.15f);
    EXPECT_GT(agent.GetTransform().Forward().z, 0.2f) << "it faces the way it came";
}

TEST_F(NavigationTests, TheWayToAPlaceOutOfReachEndsAsNearAsPossible) {
    // Wider than the yard, so no way leads round it. The nearest reachable place is in front of
    // the wall: 0.5 of wall and 0.5 of clearance make z = -1.
    Box({0, 0.5f, 0}, {22, 1, 1});
    auto& agent = AgentAt({0, 0, -5});
    ASSERT_TRUE(agent.SetDestination({2, 0, 5}));
    EXPECT_TRUE(Walk(agent));
    EXPECT_LT(Distance(At(agent), {2, 0, -1}), 0.35f);
}

TEST_F(NavigationTests, WalkersPassEachOtherAndNeverShoveOneWhoStands) {
    auto &north = AgentAt({0, 0, -6}), &south = AgentAt({0, 0, 6}), &standing = AgentAt({0, 0, -3});
    App.Step();
    const Vector3 place = At(standing);
    north.SetDestination({0, 0, 6});
    south.SetDestination({0, 0, -6});
    float nearest = 9;
    const auto measure = [&] {
        nearest = std::min({nearest, Distance(At(north), At(south)), Distance(At(north), place), Distance(At(south), place)});
    };
    EXPECT_TRUE(Walk(north, measure) && Walk(south, measure));
    EXPECT_LT(Distance(At(north), {0, 0, 6}), 0.15f);
    EXPECT_LT(Distance(At(south), {0, 0, -6}), 0.15f);
    EXPECT_GT(nearest, 0.88f);
    EXPECT_EQ(At(standing), place);
}

TEST_F(NavigationTests, OneWhoFindsTheGateBlockedGivesUp) {
    // The gate runs from -0.8 to 0.8. With half a metre kept off either side, about 0.6 m stays
    // walkable, too little to pass the one who stands there. The planned way takes no account of
    // walkers, so it still leads through and is over 9 m long.
    Box({-5.8f, 0.5f, 0}, {10, 1, 2});
    Box({5.8f, 0.5f, 0}, {10, 1, 2});
    auto& agent = AgentAt({0, 0, -5});
    AgentAt({0, 0, 0}).SetStopped(true);
    agent.SetDestination({0, 0, 5});
    EXPECT_GT(agent.RemainingDistance(), 9);
    EXPECT_TRUE(Walk(agent));
    EXPECT_LT(At(agent).z, -0.5f);
}

TEST_F(NavigationTests, AnAgentCanBeStoppedMovedAndLeftToItsOwner) {
    auto& agent = AgentAt({0, 0, 0});
    agent.SetDestination({5, 0, 0});
    agent.SetStopped(true);
    App.Step();
    EXPECT_NEAR(agent.RemainingDistance(), 5, 0.01f);

    agent.UpdatePosition = false;
    // With UpdatePosition off, the step must leave the transform where its owner put it, 4 m up.
    agent.GetTransform().SetPosition({0, 4, 0});
    App.Step();
    EXPECT_EQ(At(agent), Vector3(0, 4, 0));

    EXPECT_FALSE(agent.Warp({30, 0, 0}));
    // A warp moves the transform even now, and drops the destination, which leaves no distance.
    EXPECT_TRUE(agent.Warp({-3, 0, 2}));
    EXPECT_LT(Distance(At(agent), {-3, 0, 2}), 0.01f);
    EXPECT_EQ(agent.RemainingDistance(), 0);
    EXPECT_FALSE(AgentAt({30, 0, 0}).IsOnNavMesh());
}

}  // namespace
