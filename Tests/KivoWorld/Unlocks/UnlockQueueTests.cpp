/*
 * The tests feed the unlock queue by publishing signals and open its turn with RevealUpTo, while a
 * Presenter notes what it was asked to show. SetUp launches at level 0 before it registers the
 * presenter, since both the presenter and the queue need a world. Each test then compares the
 * order shown, what is still pending, and the scene in which the learner ends up.
 */
#include "Dialogue/ConversationSignals.h"
#include "KivoWorld/Unlocks/UnlockFixture.h"
#include "Scenes/SceneSignals.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct UnlockQueueTest : UnlockFixture {
    struct Presenter final : Living, IUnlockPresenter {
        // Currency is refused, so an unlock of that type passes through the queue without this
        // presenter.
        bool CanPresent(const ContentUnlockedSignal& unlock) const override { return unlock.UnlockType != UnlockType::Currency; }
        Task<> PresentAsync(ContentUnlockedSignal unlock, CancelToken token) override {
            // Noted before the delay, so a presentation that is cancelled or fails later still
            // counts as shown.
            Shown.push_back(unlock.UnlockId);
            co_await Delay(0.5, token);
            if (Then) co_await Then(unlock.UnlockId);
        }

        std::vector<std::string> Shown;
        // Lets a test prolong a presentation, move the learner or throw from within it.
        std::function<Task<>(std::string)> Then;
    };

    void SetUp() override {
        LaunchAtLevel(0);
        Stage = MakeShared<Presenter>(World());
        Get<IUnlockPresentationQueue>().Register(*Stage);
    }
    void Announce(const std::string& id, int level = 1, UnlockType type = UnlockType::Building) {
        Publish(ContentUnlockedSignal{id, type, 0, level});
    }
    bool IsPending(const std::string& id) const { return Get<IUnlockPresentationQueue>().IsPending(id); }

    std::shared_ptr<Presenter> Stage;
};

TEST_F(UnlockQueueTest, ShowsBuildingsFirstAndOnlyWhatIsReleasedAndNotHeld) {
    auto& hold = dynamic_cast<Hold&>(Get<IUnlockPresentationHold>());
    hold.HeldId = "held";
    Announce("held");
    Announce("neighbour", 1, UnlockType::Character);
    Announce("shop", 2);
    Announce("later", 3);
    // An announcement alone must show nothing, however long the world runs without its reveal
    // stage.
    Run(1);
    EXPECT_THAT(Stage->Shown, IsEmpty());

    Await(RevealUpTo(2));
    // "held" is withheld and "later" needs level 3, so two are left. The building comes before the
    // character, though it was announced after it and belongs to the higher level.
    EXPECT_THAT(Stage->Shown, ElementsAre("shop", "neighbour"));

    hold.HeldId.clear();
    // The change of the hold starts a drain without a new reveal stage, and "held" is within the
    // level 2 that was released before.
    hold.OnChanged.Raise();
    Step(5);
    Await(RevealUpTo(1));  // waits for the drain that the hold has begun
    EXPECT_THAT(Stage->Shown, ElementsAre("shop", "neighbour", "held"));
    EXPECT_TRUE(IsPending("later"));

    // The initial score of a course empties the queue, so "later" is forgotten rather than shown.
    Publish(WorldScoreChangedSignal{.IsInitialForCourse = true});
    EXPECT_FALSE(IsPending("later"));
}

TEST_F(UnlockQueueTest, WaitsForTheConversationThenTravelsToTheTownAndBack) {
    GoTo(SceneId::Cafe);
    const auto& places = Collect<SceneActivatedSignal>();
    const auto& states = Collect<UnlockPresentationStateSignal>();
    Publish(DialogueStartedSignal{});
    Announce("gems", 1, UnlockType::Currency);
    // The stage is started but not awaited, because it can't end before the conversation does.
    const auto reveal = RevealUpTo(1);
    Run(2);
    EXPECT_THAT(places, IsEmpty());

    Publish(DialogueCompletedSignal{});
    Await(reveal);
    // One change of scene leads to the town and one back to where the learner was.
    ASSERT_EQ(places.size(), 2u);
    EXPECT_EQ(places[0].SceneId, SceneId::Overworld);
    EXPECT_EQ(places[1].SceneId, SceneId::Cafe);
    EXPECT_FALSE(states.back().IsPresenting);
    EXPECT_EQ(std::ranges::count(states, true, &UnlockPresentationStateSignal::IsPresenting), 2);
}

TEST_F(UnlockQueueTest, FetchesALearnerWhomAPresenterLeftElsewhere) {
    std::vector<std::optional<SceneId>> shownIn;
    // The presenter itself moves the learner to the shop after each unlock, so the queue has to
    // fetch them to the town before the second one.
    Stage->Then = [&](const std::string&) {
        shownIn.push_back(Place());
        return Get<ISceneCompositionManager>().LoadAsync(SceneId::KivoMart, {}, Uncancellable);
    };
    Announce("first");
    Announce("second");
    Await(RevealUpTo(1));
    EXPECT_THAT(shownIn, ElementsAre(SceneId::Overworld, SceneId::Overworld));
    // The learner stays where the last presenter left them.
    EXPECT_EQ(Place(), SceneId::KivoMart);
}

TEST_F(UnlockQueueTest, GoesOnAfterAPresenterGivesUpButNotAfterAFailure) {
    Stage->Then = [](const std::string& id) -> Task<> {
        // A Cancelled from the presenter while the stage itself goes on ends just this one unlock.
        // The runtime_error for the next id ends the whole drain and is logged, so "rest" is never
        // shown and stays pending.
        if (id == "timeout") throw Cancelled();
        throw std::runtime_error("no roof");
    };
    for (const auto* id : {"timeout", "broken", "rest"}) Announce(id);
    Await(RevealUpTo(1));
    EXPECT_THAT(Stage->Shown, ElementsAre("timeout", "broken"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Unlock presentation queue failed: no roof"));
    EXPECT_TRUE(IsPending("rest"));
    EXPECT_FALSE(Collect<UnlockPresentationStateSignal>().back().IsPresenting);
}

TEST_F(UnlockQueueTest, EndsQuietlyWhenItsStageIsCancelled) {
    GoTo(SceneId::Cafe);
    Announce("first");
    Announce("second");
    CancelSource stage;
    const auto reveal = RevealUpTo(1, stage);
    // Stops within the presenter's half second, so that the cancellation strikes a presentation
    // under way.
    RunUntil([&] { return !Stage->Shown.empty(); });
    stage.Cancel();
    Await(reveal);
    EXPECT_TRUE(IsPending("second"));
    // After a cancellation there is no journey back to the cafe.
    EXPECT_EQ(Place(), SceneId::Overworld);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

}  // namespace
