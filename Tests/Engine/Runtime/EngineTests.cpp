/*
 * Runs engines side by side, ends them while work is going on and checks what became of the
 * components and tasks in them. Counts live outside the engines, by reference or shared pointer,
 * so that they can be read after an engine is gone. A task left waiting is either cancelled
 * through its object's token or resumed by the engine's end.
 */
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

struct Counter : Component, IUpdate {
    explicit Counter(int& count) : Count(count) {}
    void Update() override { ++Count; }
    int& Count;
};

Task<> Tick(SceneObject& object, std::shared_ptr<int> ticks) {
    for (;; ++*ticks) co_await NextFrame(object.Ended());
}

TEST(EngineTests, TwoLiveSideBySideAndEachCanStartAgain) {
    int first = 0, second = 0;
    const auto ticks = std::make_shared<int>(0);
    Engine one;
    {
        Engine other;
        one.Get<Scenes>().Create("Object").Add<Counter>(first);
        SceneObject& object = other.Get<Scenes>().Create("Object");
        object.Add<Counter>(second);
        Tick(object, ticks).Forget();
        one.Step();
        other.Step();
        other.Step();
    }
    one.Step();
    EXPECT_EQ(first, 2);
    EXPECT_EQ(second, 2);
    EXPECT_EQ(*ticks, 2);

    Engine again;
    again.Get<Scenes>().Create("Object").Add<Counter>(second);
    again.Step();
    EXPECT_EQ(second, 3);
}

// The engine goes while a scene is loading and while a task still uses a facility.
TEST(EngineTests, EndsWhileTasksRunOn) {
    struct Facility {
        ~Facility() { Value = 0; }
        int Value = 7;
    };
    struct User : Component {
        explicit User(int& seen) : Seen(seen) {}
        Task<> Run() {
            // No step is run in this test, so the end of the engine itself has to resume these
            // waits. The facilities must still stand then, since the destructor clears Value.
            for (int i = 0; i < 3; ++i) co_await NextFrame(Uncancellable);
            Seen = GetEngine().Get<Facility>().Value;
            // Create has to end the task here instead of returning an object.
            Object().GetScenes().Create("Late");
            ADD_FAILURE() << "made something in an engine that has ended";
        }
        int& Seen;
    };
    int seen = 0;
    {
        Engine engine;
        EXPECT_EQ(engine.Add<Facility>().Value, engine.Get<Facility>().Value);
        engine.Get<Scenes>().Create("Object").Add<User>(seen).Run().Forget();
        engine.Get<Scenes>().Load("Blank").Forget();
    }
    EXPECT_EQ(seen, 7);
}

TEST(EngineTests, PausesAreToldAndAreNoFrame) {
    struct Listener : Component {
        void OnApplicationPaused(bool paused) override { Heard.push_back(paused); }
        std::vector<bool> Heard;
    };
    Engine engine;
    auto& listener = engine.Get<Scenes>().Create("Object").Add<Listener>();
    engine.SetPaused(true);
    engine.SetPaused(false);
    EXPECT_EQ(listener.Heard, (std::vector<bool>{true, false}));
}

TEST(EngineTests, FacilitiesAndHelpersOfAnOlderEngineRunInItsFrames) {
    struct Waiter : Living {
        Task<> Wait() { co_await NextFrame(Ended()); }
    };
    // The newer engine is made last and is not stepped, so the waits finish only if they belong to
    // the engine each waiter was made for.
    Engine older, newer;
    auto& facility = older.Add<Waiter>();
    const auto helper = MakeShared<Waiter>(older.Get<Scenes>());
    const Task<> waits[] = {facility.Wait(), helper->Wait()};
    older.Step();
    for (const auto& wait : waits) EXPECT_TRUE(wait.IsDone());
}

TEST(EngineTests, CanBeEndedOnAnotherThread) {
    auto engine = std::make_unique<Engine>();
    Tick(engine->Get<Scenes>().Create("Object"), std::make_shared<int>()).Forget();
    engine->Step();
    // The ticking task is still waiting at this point, so it too has to end on the other thread.
    std::thread([&] { engine.reset(); }).join();
    EXPECT_EQ(Loop::Current(), nullptr);
}

}  // namespace
