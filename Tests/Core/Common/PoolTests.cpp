/*
 * Checks two base classes through small subclasses: a pool that counts, resets and takes back its
 * components, and a load item whose loading and unloading interrupt each other. Both are driven by
 * hand, one step at a time.
 */
#include "Common/AbstractLoadItem.h"
#include "Common/AbstractPool.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"

#include <gtest/gtest.h>

namespace {

struct Marble : Component, IPooledComponent {
    void OnReturnToPool() override { ++Returns; }
    int Returns = 0;
};

struct MarblePool : AbstractPool<Marble> {
    const Template& Source() const override { return Marbles; }
    Template Marbles{"Marble.json", Json::Parse(R"({"name":"Marble","scale":[2,2,2],"components":[{"type":"Marble"}]})")};
};

TEST(AbstractPool, CountsWhatIsOutAndHandsItOutAsNew) {
    Engine engine;
    // The template names its component by type, so Marble must be registered before the pool is
    // added, which at once makes 30 of them.
    engine.Get<ComponentTypes>().Add<Marble>();
    auto& pool = engine.Get<Scenes>().Create("Pool").Add<MarblePool>();
    EXPECT_EQ(pool.Object().Children().size(), 30u);
    EXPECT_EQ(pool.GetPoolStats().Peak, 0);

    auto &first = pool.Get(), &second = pool.Get();
    pool.Get();
    EXPECT_TRUE(first.IsActive());
    first.GetTransform().SetLocalScale({9, 9, 9});
    first.Object().SetParent(nullptr);
    first.ComponentPool->Release(first);
    EXPECT_EQ(pool.GetPoolStats().Current, 2);
    EXPECT_EQ(pool.GetPoolStats().Peak, 3);
    // Release brings the object back under the pool although it had been moved out, and Peak stays
    // at 3 while Current falls to 2.
    EXPECT_EQ(first.Object().Parent(), &pool.Object());
    EXPECT_FALSE(first.IsActive());
    EXPECT_EQ(first.Returns, 2);  // once when it was made
    EXPECT_THROW(pool.Release(first), InvalidOperation);

    EXPECT_EQ(&pool.Get(), &first);
    EXPECT_EQ(first.GetTransform().LocalScale(), Vector3(2, 2, 2));

    pool.Release(second);
    // A waiting object may be destroyed from outside; Get must still hand out a live one
    // afterwards.
    second.Object().Destroy();
    engine.Step();
    EXPECT_TRUE(pool.Get().IsActive());
}

struct Picture : AbstractLoadItem<std::string> {
    Picture() : AbstractLoadItem("picture") {}
    Task<> LoadTask(CancelToken token) override {
        // This wait ignores the token, so the task reaches the next line even when cancelled and
        // can record it.
        co_await NextFrame(Uncancellable);
        WasCancelled = token.IsCancelled();
    }
    Task<> UnloadTask(CancelToken token) override {
        co_await NextFrame{token};
        co_await NextFrame{token};
    }
    bool WasCancelled = false;
};

TEST(AbstractLoadItem, LoadingAndUnloadingCancelEachOther) {
    Loop loop;
    const auto picture = MakeAlone<Picture>();
    EXPECT_THROW(picture->Unload(), InvalidOperation);
    picture->Load().Unload();
    loop.Step();
    EXPECT_TRUE(picture->WasCancelled);
    // UnloadTask waits for two frames: one step leaves it unloading, the second ends it.
    EXPECT_EQ(picture->State(), LoadState::Unloading);
    loop.Step();
    EXPECT_EQ(picture->State(), LoadState::Unloaded);

    picture->Load();
    loop.Step();
    picture->Unload().Load();
    loop.Step();
    EXPECT_EQ(picture->State(), LoadState::Loaded);
}

}  // namespace
