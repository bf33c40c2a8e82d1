/*
 * Drops unit crates on a floor whose top is at height 0, so a crate at rest has its centre at 0.5.
 * Time passes only through Run, which steps the engine 60 times for each second asked. Heights are
 * compared with free fall and with the resting places in a stack.
 */
#include "Physics/BoxCollider.h"
#include "Physics/Physics.h"
#include "Physics/RigidBody.h"
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

struct RigidBodyTests : testing::Test {
    RigidBodyTests() { Box({0, -0.5f, 0}, {20, 1, 20}); }

    BoxCollider& Box(Vector3 position, Vector3 size) {
        auto& object = App.Get<Scenes>().Create("Box");
        object.GetTransform().SetPosition(position);
        return object.Add<BoxCollider>(size);
    }
    RigidBody& Crate(Vector3 position) { return Box(position, Vector3(1)).Object().Add<RigidBody>(); }
    static float Height(const RigidBody& body) { return body.GetTransform().Position().y; }
    void Run(double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) App.Step();
    }

    Engine App;
    Physics& World = App.Add<Physics>(App.Get<Loop>());
};

TEST_F(RigidBodyTests, BodiesFallThroughTriggersAndPileUp) {
    Box({0, 2, 0}, {4, 0.2f, 4}).SetTrigger(true);
    RigidBody &lower = Crate({0, 3, 0}), &upper = Crate({0, 5, 0});
    Run(0.5);
    // The lower crate, at about 1.77, has not landed yet either, so the upper one is still in free
    // fall.
    EXPECT_NEAR(Height(upper), 5 - 9.81f * 0.25f / 2, 0.1f);
    Run(2);
    EXPECT_NEAR(Height(lower), 0.5f, 0.03f);
    EXPECT_NEAR(Height(upper), 1.5f, 0.05f);
    EXPECT_EQ(&World.Raycast({{0, 1.4f, -5}, {0, 0, 1}})->Object(), &upper.Object());

    // After five seconds at rest, losing its support must still set the upper crate moving.
    Run(5);
    lower.Object().Destroy();
    Run(1);
    EXPECT_NEAR(Height(upper), 0.5f, 0.03f);
}

TEST_F(RigidBodyTests, AKinematicBodyStaysWhereItIsPutAndThenFallsFromRest) {
    RigidBody& crate = Crate({0, 9, 0});
    Run(1);
    crate.SetKinematic(true);
    for (const float x : {2.f, 4.f, 6.f}) {
        crate.GetTransform().SetPosition({x, 4, 0});
        Run(0.02);
        EXPECT_EQ(crate.GetTransform().Position(), Vector3(x, 4, 0));
    }
    // From rest it falls 9.81 * 0.04 / 2 = 0.2, to 3.8. Speed kept from the first fall would take
    // it far lower, and speed from the moves would carry it off x 6.
    crate.SetKinematic(false);
    Run(0.2);
    EXPECT_NEAR(Height(crate), 3.8f, 0.05f);
    Run(2);
    EXPECT_LT(Distance(crate.GetTransform().Position(), Vector3(6, 0.5f, 0)), 0.05f);
}

}  // namespace
