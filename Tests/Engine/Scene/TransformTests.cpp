/*
 * Checks that a child's world pose follows from its parent's, that setting a world value works
 * back to the local one, and that a change of parent can keep either pose. No test steps the
 * engine, so a pose has to be right as soon as something above it has changed.
 */
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

struct TransformTests : testing::Test {
    Engine engine;
    Scenes& scenes = engine.Get<Scenes>();
    SceneObject& parent = scenes.Create("Parent");
    SceneObject& child = scenes.Create("Child", &parent);
};

void ExpectNear(const Vector3& a, const Vector3& b) { EXPECT_LT(Distance(a, b), 1e-4f) << a.x << ' ' << a.y << ' ' << a.z; }

TEST_F(TransformTests, WorldPoseFollowsTheParent) {
    parent.GetTransform().SetLocalPose({10, 0, 0}, Euler({0, 90, 0}), {2, 2, 2});
    child.GetTransform().SetLocalPosition({0, 0, 1});
    // The local (0, 0, 1) is doubled to (0, 0, 2), turned to (2, 0, 0) and moved by (10, 0, 0).
    ExpectNear(child.GetTransform().Position(), {12, 0, 0});  // forward, turned to the right
    ExpectNear(child.GetTransform().Forward(), {1, 0, 0});
    ExpectNear(child.GetTransform().LossyScale(), {2, 2, 2});

    child.GetTransform().SetPosition({10, 5, 0});
    // The way back: (10, 5, 0) less the parent's position is (0, 5, 0), which the turn about y
    // leaves alone and the scale halves.
    ExpectNear(child.GetTransform().LocalPosition(), {0, 2.5, 0});
}

TEST_F(TransformTests, ReparentingKeepsThePoseThatIsAskedFor) {
    parent.GetTransform().SetLocalPose({1, 2, 3}, Euler({30, 40, 50}), {2, 2, 2});
    child.GetTransform().SetLocalPose({1, 1, 1}, Euler({10, 0, 0}), {1, 3, 1});
    const Vector3 position = child.GetTransform().Position(), up = child.GetTransform().Up();

    // Without a second argument the world pose stays, so the local values take over the old world
    // values; the scale becomes (1, 3, 1) times 2.
    child.SetParent(nullptr);
    ExpectNear(child.GetTransform().LocalPosition(), position);
    ExpectNear(child.GetTransform().Up(), up);
    ExpectNear(child.GetTransform().LocalScale(), {2, 6, 2});

    child.SetParent(&parent, Keep::LocalPose);
    ExpectNear(child.GetTransform().LocalPosition(), position);
    // A parent below its own child would close a circle.
    EXPECT_THROW(parent.SetParent(&child), std::logic_error);
}

TEST_F(TransformTests, RevisionChangesOnlyWithTheWorldPose) {
    const unsigned before = child.GetTransform().Revision();
    EXPECT_EQ(child.GetTransform().Revision(), before);
    parent.GetTransform().SetLocalPosition({0, 1, 0});
    EXPECT_NE(child.GetTransform().Revision(), before);
}

TEST_F(TransformTests, ScaledToNothingStaysFinite) {
    parent.GetTransform().SetLocalScale({0, 0, 0});
    // No local position can reach this point under a scale of zero, and dividing by it would give
    // infinity; zero is the agreed answer.
    child.GetTransform().SetPosition({1, 1, 1});
    ExpectNear(child.GetTransform().LocalPosition(), {0, 0, 0});
}

}  // namespace
