/*
 * Checks how the pool lends objects, takes them back and reuses them, and how a finished effect
 * clears itself away. A diary component adds each callback to its object's name, so one string
 * shows the order of a whole life. Most tests drive a pool built by hand, and the last one uses
 * the pool of a launched world.
 */
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Pooling/IPoolable.h"
#include "Pooling/PrefabPool.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"

#include <gtest/gtest.h>

namespace {

// Writes into its object's name what happens to it.
struct PoolDiary final : Component, IPoolable {
    void OnEnabled() override { Object().Name += " on"; }
    void OnGetFromPool() override { Object().Name += " get"; }
    void OnReturnToPool() override { Object().Name += " return"; }
};

struct PrefabPoolTest : testing::Test {
    // The leaf template names this type in its JSON, so it has to be registered before the pool
    // makes its first instance.
    PrefabPoolTest() { App.Get<ComponentTypes>().Add<PoolDiary>(); }
    PrefabPool& MakePool(int preWarmCount, int maxActive) {
        Pool = MakeAlone<PrefabPool>(Named<"parent", Ref<SceneObject>>{Parent},
                                     PrefabPoolConfig{{{}, {Leaf, preWarmCount, maxActive}}}, Unloading);
        return *Pool;
    }
    // Passes the preparing callback on each call, although it may run only once per object. A
    // second " first" in a name would mean that it ran again on reuse.
    SceneObject& Get() {
        return Pool->Get(Leaf, {1, 2, 3}, NoRotation, [](SceneObject& made) { made.Name += " first"; });
    }

    Engine App;
    SceneObject& Parent = App.Get<Scenes>().Create("Parent");
    MessageChannel<SceneUnloadingSignal> Unloading;
    Asset<Template> Leaf =
        std::make_shared<Template>("Leaf.json", Json::Parse(R"({"name":"Leaf","components":[{"type":"PoolDiary"}]})"));
    std::shared_ptr<PrefabPool> Pool;
};

TEST_F(PrefabPoolTest, AnInstanceIsPreparedOnceAndReused) {
    auto& pool = MakePool(2, 0);
    SceneObject& root = *Parent.Child("[PrefabPool]");
    ASSERT_EQ(root.Children().size(), 2u);
    EXPECT_EQ(root.Children()[0]->Name, "Leaf");

    SceneObject& leaf = Get();
    EXPECT_EQ(leaf.GetTransform().Position(), Vector3(1, 2, 3));
    leaf.SetParent(&Parent);
    pool.Release(&leaf);
    // A second release and the release of an object that is not from the pool must both do
    // nothing. If the leaf were stored twice, the next two calls would hand out the same object.
    pool.Release(&leaf);
    pool.Release(&Parent);
    EXPECT_EQ(leaf.Parent(), &root);
    EXPECT_TRUE(Parent.IsActive());
    EXPECT_EQ(&Get(), &leaf);
    EXPECT_NE(&Get(), &leaf);
    // Preparation comes before the object is enabled, and enabling comes before the get callback.
    // The second half shows the same object going back and out again.
    EXPECT_EQ(leaf.Name, "Leaf first on get return on get");
    EXPECT_EQ(root.Children().size(), 2u);
}

TEST_F(PrefabPoolTest, AtItsLimitTheOldestIsTakenBack) {
    MakePool(0, 2);
    // An object destroyed while on loan must not be picked later as the oldest one to take back.
    Get().Destroy();
    SceneObject& oldest = Get();
    App.Step();
    SceneObject& newer = Get();
    // With a limit of 2 and two on loan, the third request returns the first living leaf and does
    // not fail or make another.
    EXPECT_EQ(&Get(), &oldest);
    EXPECT_EQ(oldest.Name, "Leaf first on get return on get");
    EXPECT_EQ(newer.Name, "Leaf first on get");
}

TEST_F(PrefabPoolTest, EverythingComesBackWhenTheSceneUnloads) {
    MakePool(0, 0);
    // Leaves a destroyed loan behind, which the unloading has to pass over to reach the other two.
    Get().Destroy();
    SceneObject &first = Get(), &second = Get();
    App.Step();
    Unloading.Publish({});
    EXPECT_FALSE(first.IsActive() || second.IsActive());
}

using PooledEffectTest = WorldFixture;

TEST_F(PooledEffectTest, AnEffectClearsItselfAwayWhenItsParticlesHaveGone) {
    Launch();
    const auto* effect = R"({"name": "Puff", "children": [{"name": "Particles", "components": [
        {"type": "ParticleSystem", "lifetime": [0.1, 0.2]}, {"type": "ReleaseToPoolOnParticleStopped"}]}]})";
    const Ref loose = Spawn(effect);
    const Ref pooled =
        Get<IPrefabPool>().Get(std::make_shared<Template>("Puff.json", Json::Parse(effect)), {0, 0, 0}, NoRotation);
    // Particles live 0.2 seconds at most, so half a second is enough. The same component destroys
    // the loose effect but only switches off the pooled one, which can be lent again. Both go as a
    // whole, though the component sits on a child.
    Run(0.5);
    EXPECT_FALSE(loose);
    EXPECT_FALSE(pooled->IsActive());
}

}  // namespace
