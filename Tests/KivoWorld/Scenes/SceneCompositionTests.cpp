/*
 * Drives changes from one place to another and checks what is loaded, how dark the screen is and
 * which signals are heard along the way. The constructor launches the world, so a test begins in
 * the town with one yard loaded. A change is started through Places() or by a published request,
 * and goes on while the test runs frames with Step, Run, RunUntil or Await. Passing Fade covers
 * the change with an overlay, whereas an empty template swaps the places without one. The later
 * tests break a change on purpose, with a missing scene, a bad reveal step or an unload in the
 * middle.
 */
#include "Dialogue/DialogueSignals.h"
#include "Elements/Element.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Scenes/SceneSignals.h"

namespace {

using testing::ElementsAre;

struct RevealSteps final : Living {
    Task<> Endless(SceneId, CancelToken) {
        Calls += "endless ";
        // Waits far longer than a test runs, so only the manager's own time limit, or the end of
        // this object, gets past it.
        co_await Delay(1000, Ended());
    }
    Task<> Failing(SceneId, CancelToken) {
        Calls += "failing ";
        throw std::runtime_error("no curtains");
        // Never reached, but it makes the function a coroutine: the exception is then kept in the
        // task and comes out when that is awaited, not at the call.
        co_return;
    }
    std::string Calls;
};

struct SceneCompositionTest : WorldFixture {
    SceneCompositionTest() { Launch(); }
    ISceneCompositionManager& Places() { return Get<ISceneCompositionManager>(); }
    float Darkness() { return FindElement("fade-overlay")->Resolved().Opacity; }
    long LoadedYards() {
        // Counts by the end of the name, so the tests expect one whichever place is current, two
        // if an old scene were left behind and none after unloading.
        return std::ranges::count_if(App.Get<Scenes>().All(), [](const auto& scene) { return scene->Name().ends_with("Yard"); });
    }

    Asset<Template> Fade = App.Get<Assets>().Load<Template>("World/Templates/Fade.json");
};

TEST_F(SceneCompositionTest, ThePlaceIsSwappedWhileTheScreenIsBlack) {
    std::vector<std::string> heard;
    Get<ISubscriber<SceneUnloadingSignal>>().Subscribe(World(), [&](const auto&) {
        // A signal that comes at the wrong moment is noted as "?", so the one comparison at the
        // end checks both the order and the manager's state at each signal.
        heard.emplace_back(Places().CurrentSceneId() == SceneId::Overworld && Places().IsTransitioning() ? "unloading" : "?");
    });
    Get<ISubscriber<SceneActivatedSignal>>().Subscribe(World(), [&](const SceneActivatedSignal& activated) {
        heard.emplace_back(Places().CurrentSceneId() == activated.SceneId && !Places().IsTransitioning() ? "activated" : "?");
    });
    const Ref<SceneObject> town = FindObject("Yard");

    const auto change = Places().LoadAsync(SceneId::Cafe, Fade, Uncancellable);
    Run(0.2);
    EXPECT_NEAR(Darkness(), 0.5, 0.05);
    // The reference turns false once the town's object is gone. Stopping at that very frame shows
    // that the overlay was fully opaque when the old place went.
    RunUntil([&] { return !town; });
    EXPECT_EQ(Darkness(), 1);
    Await(change);
    Step();
    EXPECT_EQ(Darkness(), 0);
    EXPECT_EQ(LoadedYards(), 1);
    EXPECT_THAT(heard, ElementsAre("unloading", "activated"));
    const Json tracked = Host->TrackedAs("kivoworld_scene_load").back();
    EXPECT_EQ(tracked["kivoworld_previous_scene_id"].Text() + " > " + tracked["kivoworld_scene_id"].Text(), "overworld > cafe");
    End();
}

TEST_F(SceneCompositionTest, TheWayBackEndsAtTheTown) {
    const auto back = [this] { return Await(Places().NavigateBackAsync({}, Uncancellable)); };
    GoTo(SceneId::Cafe);
    // With false the place being left is not remembered. The cafe is therefore missing from the
    // way back, which leads from the mart to the restaurant and then straight to the town.
    Await(Places().LoadAsync(SceneId::Restaurant, {}, false, Uncancellable));
    const auto change = Places().LoadAsync(SceneId::KivoMart, {}, Uncancellable);
    EXPECT_TRUE(back());  // during a change it does nothing
    Await(change);
    EXPECT_TRUE(back());
    EXPECT_EQ(Places().CurrentSceneId(), SceneId::Restaurant);
    EXPECT_TRUE(back());
    EXPECT_EQ(Places().CurrentSceneId(), SceneId::Overworld);
    EXPECT_FALSE(back());

    // Arriving in the town forgets the way, even when it was reached by an ordinary change and not
    // by going back.
    GoTo(SceneId::Cafe);
    GoTo(SceneId::Overworld);
    EXPECT_FALSE(back());
}

TEST_F(SceneCompositionTest, OfTwoRequestsTheSecondIsDroppedAndAnUnknownPlaceChangesNothing) {
    EXPECT_THAT([this] { GoTo(SceneId(42)); },
                testing::ThrowsMessage<std::invalid_argument>(testing::StrEq("No SceneComposition registered for 42")));
    EXPECT_EQ(LoadedYards(), 1);

    // Nothing is awaited between the two, so the second request arrives while the first change is
    // under way.
    Publish(LoadSceneCompositionRequestSignal{SceneId::Cafe});
    Publish(LoadSceneCompositionRequestSignal{SceneId::KivoMart});
    RunUntil([this] { return !Places().IsTransitioning(); });
    EXPECT_EQ(Places().CurrentSceneId(), SceneId::Cafe);
}

TEST_F(SceneCompositionTest, APlaceThatCannotBeLoadedLeadsBackOrElseTheLaunchIsOver) {
    UseScene(SceneId::Cafe, "Fixture/Missing");
    const auto& activations = Collect<SceneActivatedSignal>();
    EXPECT_ANY_THROW(Await(Places().LoadAsync(SceneId::Cafe, Fade, Uncancellable)));
    EXPECT_EQ(Places().CurrentSceneId(), SceneId::Overworld);
    EXPECT_EQ(LoadedYards(), 1);
    EXPECT_EQ(Darkness(), 0);
    // The town had to be loaded again, and that return is announced like any other arrival.
    EXPECT_EQ(activations.size(), 1u) << "the HUD and others wait for it";
    EXPECT_THAT(Host->SentAs("EngioActivityMessage.Aborted"), testing::IsEmpty());

    // Now the town is missing as well, so the attempt to go back fails too and the host is told
    // once that the activity is aborted.
    UseScene(SceneId::Overworld, "Fixture/Missing");
    EXPECT_ANY_THROW(Await(Places().LoadAsync(SceneId::Cafe, Fade, Uncancellable)));
    EXPECT_EQ(Host->SentAs("EngioActivityMessage.Aborted").size(), 1u);
}

TEST_F(SceneCompositionTest, AStepThatFailsOrNeverEndsDoesNotKeepTheScreenCovered) {
    const auto steps = MakeShared<RevealSteps>(World());
    Places().AddBeforeRevealStep(BeforeRevealStep::Of<&RevealSteps::Endless>(*steps));
    Places().AddBeforeRevealStep(BeforeRevealStep::Of<&RevealSteps::Endless>(*steps));
    Places().AddBeforeRevealStep(BeforeRevealStep::Of<&RevealSteps::Failing>(*steps));
    // Takes away one of the two equal steps, so "endless " appears once in Calls below.
    Places().RemoveBeforeRevealStep(BeforeRevealStep::Of<&RevealSteps::Endless>(*steps));
    GoTo(SceneId::Cafe);
    EXPECT_EQ(steps->Calls, "");  // not without a transition

    const auto change = Places().LoadAsync(SceneId::Overworld, Fade, Uncancellable);
    RunUntil([&] { return !steps->Calls.empty(); });
    // The endless step still holds the screen black 3.9 seconds after the steps began; 0.7 seconds
    // later it has been given up and the whole change is done.
    Run(3.9);
    EXPECT_EQ(Darkness(), 1);
    Run(0.7);
    EXPECT_TRUE(change.IsDone());
    EXPECT_EQ(steps->Calls, "endless failing ");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("A before-reveal step failed: no curtains"));
}

TEST_F(SceneCompositionTest, UnloadingEverythingStopsAChangeThatNobodyCanCancel) {
    // The counts put the unload at different moments of a change: those below 20 use no fade, and
    // those from 23 on meet the fade and the swap beneath it.
    for (const int frames : {0, 1, 2, 23, 24, 25, 26, 27, 28, 40}) {
        SCOPED_TRACE(frames);
        const auto change = Places().LoadAsync(SceneId::Cafe, frames < 20 ? Asset<Template>() : Fade, Uncancellable);
        Step(frames);
        const auto unload = Places().UnloadAllAsync();
        // A request made during the unload must not bring a place back once everything is gone.
        Publish(LoadSceneCompositionRequestSignal{SceneId::KivoMart});
        Await(unload);
        Run(1);
        EXPECT_EQ(LoadedYards(), 0);
        EXPECT_EQ(Places().CurrentSceneId(), std::nullopt);
        EXPECT_EQ(Darkness(), 0);
        // Gives the next round a loaded place to leave.
        GoTo(SceneId::Overworld);
    }
}

}  // namespace
