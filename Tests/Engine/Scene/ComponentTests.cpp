/*
 * Drives components through creation, enabling, frames and destruction and checks what they are
 * told and when. Noted writes each callback to a shared log, which Calls hands over and empties,
 * so an expectation covers what happened since the last one. Creating and enabling are heard at
 * once, starting and updating wait for a step, and so does destruction after it is asked for.
 * Other components keep tasks and subscriptions running across these changes, to see where they
 * end.
 */
#include "Messaging/Event.h"
#include "Runtime/Engine.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> calls;

// Writes down each callback as "name:callback".
template <int Order>
struct Noted : Component, IUpdate, ILateUpdate {
    // A lower number runs earlier, so Early comes before Usual wherever the two sit in the
    // hierarchy.
    static constexpr int ExecutionOrder = Order;
    explicit Noted(std::string name) : name(std::move(name)) {}
    void Note(const char* callback) const { calls.push_back(name + ":" + callback); }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override {
        Note("destroyed");
        EXPECT_TRUE(Ref<Noted>(*this).Lock()) << "it still exists during its own callback";
    }
    void OnParentChanged() override { Note("moved"); }
    void Update() override { Note("update"); }
    void LateUpdate() override { Note("late"); }
    std::string name;
};
using Early = Noted<-5000>;
using Usual = Noted<0>;

struct ComponentTests : testing::Test {
    Engine engine;
    Scenes& scenes = engine.Get<Scenes>();
    void SetUp() override { calls.clear(); }
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
};

TEST_F(ComponentTests, EachKindOfCallbackRunsInExecutionOrder) {
    SceneObject& parent = scenes.Create("Parent");
    parent.SetActive(false);
    parent.Add<Usual>("a");
    SceneObject& child = scenes.Create("Child", &parent);
    child.Add<Early>("scope");
    child.Add<Usual>("b");
    EXPECT_THAT(Calls(), ElementsAre());

    parent.SetActive(true);
    // Everyone is created before anyone is enabled. The scope goes first though it sits on the
    // child; a and b have the same order, and there the parent's comes first.
    EXPECT_THAT(Calls(), ElementsAre("scope:created", "a:created", "b:created", "scope:enabled", "a:enabled", "b:enabled"));
    engine.Step();
    EXPECT_THAT(Calls(), ElementsAre("scope:started", "a:started", "b:started", "scope:update", "a:update", "b:update",
                                     "scope:late", "a:late", "b:late"));
    parent.Destroy();
    EXPECT_THAT(Calls(), ElementsAre());
    engine.Step();
    // Only the presence of these calls is checked, not their order.
    EXPECT_THAT(Calls(),
                testing::IsSupersetOf({"scope:disabled", "a:disabled", "scope:destroyed", "a:destroyed", "b:destroyed"}));
}

TEST_F(ComponentTests, ReferencesAreEmptyOnceDestroyed) {
    SceneObject& object = scenes.Create("Object");
    const Ref<SceneObject> toObject(object);
    const Ref<Usual> toComponent(object.Add<Usual>("a"));
    object.Destroy();
    EXPECT_TRUE(toObject.Lock() && toComponent.Lock());
    engine.Step();
    EXPECT_FALSE(toObject.Lock() || toComponent.Lock());
}

TEST_F(ComponentTests, StartsOnceAndOnlyWhileActive) {
    auto& component = scenes.Create("Object").Add<Usual>("a");
    component.SetEnabled(false);
    engine.Step();
    EXPECT_THAT(Calls(), ElementsAre("a:created", "a:enabled", "a:disabled"));
    // OnStarted comes with the first step that finds the component enabled; switching it off and
    // on again later does not repeat it.
    component.SetEnabled(true);
    engine.Step();
    component.SetEnabled(false);
    component.SetEnabled(true);
    engine.Step();
    EXPECT_THAT(Calls(),
                ElementsAre("a:enabled", "a:started", "a:update", "a:late", "a:disabled", "a:enabled", "a:update", "a:late"));
}

// Disables a neighbour, or makes a new one, in the middle of everyone's updates.
struct Meddler : Component, IUpdate {
    void Update() override {
        // Taking the action out first makes it run once and keeps it alive while it runs, even if
        // it sets a new one.
        std::exchange(act, [] {})();
    }
    std::function<void()> act = [] {};
};

TEST_F(ComponentTests, UpdatesMayChangeWhoIsUpdated) {
    auto& meddler = scenes.Create("First").Add<Meddler>();
    SceneObject& second = scenes.Create("Second");
    second.Add<Usual>("second");
    engine.Step();
    Calls();

    // Second is switched off before its turn and gets no update. Third is enabled at once but has
    // to wait for the next step to start and update.
    meddler.act = [&] {
        second.SetActive(false);
        scenes.Create("Third").Add<Usual>("third");
    };
    engine.Step();
    EXPECT_THAT(Calls(), ElementsAre("second:disabled", "third:created", "third:enabled"));
    engine.Step();
    EXPECT_THAT(Calls(), ElementsAre("third:started", "third:update", "third:late"));
}

struct Dying : Component {
    void OnDisabled() override { disabled(); }
    void OnDestroyed() override { destroyed(); }
    std::function<void()> disabled = [] {}, destroyed = [] {};
};

// As one does that goes back to its pool when it is disabled.
TEST_F(ComponentTests, NothingEscapesTheEndOfItsParentOrIsLeftBehind) {
    SceneObject& pool = scenes.Create("Pool");
    SceneObject& parent = scenes.Create("Parent");
    SceneObject& child = scenes.Create("Child", &parent);
    Ref<SceneObject> late;
    auto& dying = child.Add<Dying>();
    // The parent's end includes the child, so moving it to the pool at this moment must not save
    // it.
    dying.disabled = [&] { child.SetParent(&pool); };
    // An object made below a dying one must go with it or not come about; late is empty in both
    // cases.
    dying.destroyed = [&] { late = scenes.Create("Late", &child); };
    parent.Destroy();
    engine.Step();
    EXPECT_THAT(pool.Children(), ElementsAre());
    EXPECT_FALSE(late);
}

// Runs on for some frames, whatever happens to its object.
struct Stubborn : Component {
    Task<> Run(std::function<void(Stubborn&)> act) {
        for (int i = 0; i < 3; ++i) co_await NextFrame(Uncancellable);
        act(*this);
    }
};

TEST_F(ComponentTests, ATaskOfADestroyedObjectStillSeesItsSceneButMakesNothingNew) {
    scenes.NewScene("Cave");
    SceneObject& object = scenes.Create("Object");
    scenes.Move(object, *scenes.Find("Cave"));
    std::string scene;
    const auto task = object.Add<Stubborn>().Run([&](Stubborn& component) {
        // The scene is read first because Create does not return here: it ends the task as
        // cancelled.
        scene = component.Object().GetScene().Name();
        scenes.Create("Child", &component.Object());
        ADD_FAILURE() << "made something below a destroyed object";
    });
    scenes.Unload(scenes.Find("Cave")).Forget();
    // The task waits three frames, and it has to finish while the locals its lambda refers to
    // exist.
    for (int i = 0; i < 4; ++i) engine.Step();
    EXPECT_EQ(scene, "Cave");
    EXPECT_TRUE(task.IsCancelled());
}

TEST_F(ComponentTests, ARoutineEndsWhenItsObjectIsDeactivated) {
    struct Blinking : Component {
        Task<> Blink(CancelToken token) {
            for (;; ++Times) co_await NextFrame{token};
        }
        int Times = 0;
    };
    auto& blinking = scenes.Create("Lamp").Add<Blinking>();
    // The token covers one stretch of activity. Each of the two tasks adds one to Times, 2 in all;
    // a first task that ran on would make it 3.
    const auto first = blinking.Blink(blinking.WhileActive());
    engine.Step();
    blinking.Object().SetActive(false);
    EXPECT_TRUE(blinking.WhileActive().IsCancelled());
    blinking.Object().SetActive(true);
    const auto second = blinking.Blink(blinking.WhileActive());
    engine.Step();
    EXPECT_TRUE(first.IsCancelled());
    EXPECT_FALSE(second.IsDone());
    EXPECT_EQ(blinking.Times, 2);
}

TEST_F(ComponentTests, ASubscriptionWhileActiveDoesNotPileUp) {
    struct Listening : Component {
        explicit Listening(Event<>& event) : Source(event) {}
        void OnEnabled() override {
            Source.Subscribe(WhileActive(), [this] { ++Calls; });
        }
        Event<>& Source;
        int Calls = 0;
    };
    Event<> event;
    auto& listening = scenes.Create("Ear").Add<Listening>(event);
    // The component already subscribed when it was added. Only the two raises while enabled count;
    // if no subscription ended, the four would add 1 + 2 + 2 + 3 = 8.
    for (const bool enabled : {false, true, false, true}) {
        listening.SetEnabled(enabled);
        event.Raise();
    }
    EXPECT_EQ(listening.Calls, 2);
}

struct WithPublicUpdate final : Component {
    void Update() {}
};
class WithPrivateLateUpdate final : public Component {
    void LateUpdate() {}
};
// Checked at compile time: a method declared without its interface is found even where it is
// private.
static_assert(HasUpdateWithoutInterface<WithPublicUpdate> && !HasLateUpdateWithoutInterface<WithPublicUpdate>);
static_assert(HasLateUpdateWithoutInterface<WithPrivateLateUpdate>);

}  // namespace
