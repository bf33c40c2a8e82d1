/*
 * Drives a LifecycleStack with small scripted screens and checks the order in which they enter,
 * exit and are torn down. Each Screen appends its steps to one shared list; the fixture's After
 * runs the engine for some frames and then hands that list over, so an expectation sees just what
 * happened since the last one. Tests call Show and Hide before letting frames pass, so a later
 * call can overtake an earlier one.
 */
#include "Injection/Scope.h"
#include "Lifecycle/AbstractLifecycle.h"
#include "Lifecycle/AbstractLifecycleHandle.h"
#include "Lifecycle/LifecycleStack.h"
#include "Runtime/Engine.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Outlives the fixture, and After is what empties it: steps a test leaves unread would turn up in
// the next test.
std::vector<std::string> events;

class Screen final : public AbstractLifecycle {
public:
    LifecycleState& State() override { return _state; }
    CancelToken CancellationToken() override { return Ended(); }
    double ExitSeconds = 0, TeardownSeconds = 0;

private:
    Task<> Tell(std::string step) {
        events.push_back(Object().Name + " " + step);
        co_return;
    }
    Task<> EnterTransition(CancelToken) override { return Tell("enters"); }
    Task<> ExitTransition(CancelToken token) override {
        // With zero no delay is awaited here at all, whereas the teardown below awaits its delay
        // whatever its length.
        if (ExitSeconds > 0) co_await Delay(ExitSeconds, token);
        co_await Tell("exits");
    }
    Task<> DeconstructScene(CancelToken token) override {
        co_await Delay(TeardownSeconds, token);
        co_await Tell("is gone");
    }
    LifecycleState _state;
};

// Runs a lifecycle that is there already.
class ScreenHandle final : public AbstractLifecycleHandle {
public:
    ScreenHandle(Screen& screen) : AbstractLifecycleHandle({}, {}), _screen(screen) {}
    std::string ToString() const override { return "Screen"; }

private:
    std::shared_ptr<AbstractLifecycle> FindLifecycle() const override { return _screen.Lock(); }
    Ref<Screen> _screen;
};

struct LifecycleTests : testing::Test {
    Engine App;
    std::shared_ptr<LifecycleStack> Stack = MakeAlone<LifecycleStack>(App.GetScope());
    KeptLog Log;

    Screen& Make(const char* name) { return App.Get<Scenes>().Create(name).Add<Screen>(); }
    std::vector<std::string> After(int frames = 5) {
        for (int i = 0; i < frames; ++i) App.Step(0.1);
        return std::exchange(events, {});
    }
};

TEST_F(LifecycleTests, HidingGivesTheResultToTheOneBelow) {
    Screen &menu = Make("Menu"), &game = Make("Game");
    const auto menuHandle = MakeAlone<ScreenHandle>(menu), gameHandle = MakeAlone<ScreenHandle>(game);
    Stack->Show(menuHandle, false);
    Stack->Show(gameHandle, false);
    // Both Show calls come before the first of After's frames, yet the menu runs through its whole
    // life before the game enters.
    EXPECT_THAT(After(), ElementsAre("Menu enters", "Menu exits", "Menu is gone", "Game enters"));

    game.SetResult(LifecycleResult(Json(42)));
    // Refused with an error in the log; the menu gets the 42.
    game.SetResult(LifecycleResult(Json(43)));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Lifecycle Result already set for Lifecycle $Screen"));
    game.ExitLifecycle();
    EXPECT_THAT(After(), ElementsAre("Game exits", "Game is gone", "Menu enters"));
    EXPECT_EQ(menuHandle->Payload().Value().Integer(), 42);
    EXPECT_EQ(Stack->GetTopHandle(), menuHandle);
    EXPECT_THROW(Stack->Hide(gameHandle, false), std::logic_error);
}

TEST_F(LifecycleTests, TheOneBelowIsTornDownBeforeItComesBack) {
    Screen &menu = Make("Menu"), &game = Make("Game");
    menu.ExitSeconds = 0.5;
    const auto menuHandle = MakeAlone<ScreenHandle>(menu), gameHandle = MakeAlone<ScreenHandle>(game);
    Stack->Show(menuHandle, false);
    Stack->Show(gameHandle, false);
    Stack->Hide(gameHandle, false);  // while the menu still exits
    // The game was hidden before its turn came, so it leaves no trace. The menu completes its exit
    // and teardown before it enters again.
    EXPECT_THAT(After(20), ElementsAre("Menu enters", "Menu exits", "Menu is gone", "Menu enters"));

    Stack->Show(gameHandle, false);
    Stack->Hide(gameHandle, false);
    Stack->Show(MakeAlone<ScreenHandle>(Make("Shop")), false);  // so the menu doesn't come back
    EXPECT_THAT(After(20), ElementsAre("Menu exits", "Menu is gone", "Shop enters"));
}

TEST_F(LifecycleTests, NestedOnesExitOnceAndAreTornDownBeforeTheirOwnerIs) {
    Screen &owner = Make("Owner"), &nested = Make("Nested");
    // A second is ten frames of 0.1: the first After below ends halfway through it, the later ten
    // frames go past its end.
    nested.TeardownSeconds = 1;
    const auto ownerHandle = MakeAlone<ScreenHandle>(owner), nestedHandle = MakeAlone<ScreenHandle>(nested);
    const auto inner = MakeAlone<LifecycleStack>(App.GetScope());
    Stack->Show(ownerHandle, true);
    inner->Show(nestedHandle, true);
    owner.RegisterNested(*inner);
    // Reaches the same screen a second way, as the inner stack holds it already; it still exits
    // just once.
    owner.RegisterNested(nestedHandle);
    After();

    const auto hiding = Stack->Hide(ownerHandle, false);
    EXPECT_THAT(After(), ElementsAre("Nested exits", "Owner exits", "Owner is gone"));
    // The owner's own teardown has reported, but the hide stays Running while the nested one
    // waits. Calling Execute on a transition under way gives its state and starts no second run.
    EXPECT_EQ(hiding->Execute()->State(), TaskState::Running);
    EXPECT_THAT(After(10), ElementsAre("Nested is gone"));
    EXPECT_EQ(hiding->Execute()->State(), TaskState::Completed);
    EXPECT_FALSE(owner.State().TransitionInProgress);
}

TEST_F(LifecycleTests, ATransitionThatNobodyKeepsRunsToItsEnd) {
    struct Fade final : LifecycleTransition {
        Task<> Transition() override {
            co_await Delay(0.2, Ended());
            // The base does the actual work, so the menu enters only after the wait of two frames.
            co_await LifecycleTransition::Transition();
        }
    };
    Stack->Show<Fade>(MakeAlone<ScreenHandle>(Make("Menu")), true);
    EXPECT_THAT(After(), ElementsAre("Menu enters"));
}

}  // namespace
