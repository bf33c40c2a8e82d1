/*
 * Tests in which order rewards are presented after a conversation, and what interrupts, delays or
 * drops them. Changes of the world score go into the queue, the director runs the stages that each
 * one deserves, and a Performer notes every stage and can hold or fail one by name. The tests
 * advance the engine by frames and compare the notes. A run ends with "release", also when it has
 * failed or been reset.
 */
#include "Logging/LogOutputs.h"
#include "Messaging/SignalRows.h"
#include "Records/EnumNames.h"
#include "Runtime/Engine.h"
#include "Support/ExpectedFailures.h"
#include "Support/KeptLog.h"
#include "WorldLevel/LevelUpPresentationQueue.h"
#include "WorldLevel/RewardPresentationDirector.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using enum RewardStage;

namespace {

// Performs every stage, and the prompts: it notes each, and holds those that the test names.
struct Performer final : Living {
    template <RewardStage Stage>
    RewardStageHandler Handler() {
        // A handler made anew for the same stage and performer counts as the same one, which is
        // how tests unregister a stage without having kept its handler.
        return RewardStageHandler::Of<&Performer::PerformStage<Stage>>(*this);
    }
    template <RewardStage Stage>
    Task<> PerformStage(RewardContext context, CancelToken token) {
        const std::string name(EnumName(Stage));
        // The modal is performed once for each level gained, so its note includes the level, as in
        // "LevelUpModal 3".
        return Perform(Stage == LevelUpModal ? fmt::format("{} {}", name, context.Level) : name, token);
    }
    // The name is taken by value because the task outlives the call, and the condition refers to
    // it on every check.
    Task<> Perform(std::string name, CancelToken token) {
        // Noted before it can fail or wait, so an interrupted stage is already in the list, and a
        // replay adds it once more.
        Seen.push_back(name);
        // Failing is cleared as it is read, so the stage breaks once and works the next time.
        if (name == Failing) throw std::runtime_error(std::exchange(Failing, "") + " broke");
        co_await WaitUntil([&] { return name != Held; }, token);
    }
    void Release() { Seen.emplace_back("release"); }
    void FailToRelease() { throw std::runtime_error("stuck"); }

    std::vector<std::string> Seen;
    // Held is compared anew while a stage waits, so changing it lets that stage go on. An empty
    // string holds nothing, as no stage or prompt has an empty name.
    std::string Held, Failing;
};

// No new level and no character: the toast, the bar and the reveal remain, without vignette, zoom,
// hearts or modal.
const PostDialogueWorldScoreChangedSignal SmallGain{.PrevLevel = 1, .Level = 1};
const PostDialogueWorldScoreChangedSignal LevelGain{.PrevLevel = 1, .Level = 2, .DialogueNpcKey = NpcKey::Mirra};

struct RewardPresentationTest : testing::Test {
    void SetUp() override {
        World->RegisterValue(CancelSource({World->Ended()}));
        AddSignals<DialogueStartedSignal, DialogueCompletedSignal, DialogueCanceledSignal, SceneUnloadingSignal,
                   SceneActivatedSignal>(*World);
        World->Register<RewardPresentationDirector>().As<IRewardPresentationDirector>();
        World->Register<LevelUpPresentationQueue>().Eager();
        World->Register<Performer>();
        World->Build();
        RegisterStages<Toast, Vignette, AnticipationZoom, HeartsFlurry, WorldBarFill, LevelUpModal, UnlockReveal,
                       WorldBarReturn>();
        Director().RegisterRelease(RewardRelease::Of<&Performer::Release>(Stages()));
    }
    template <RewardStage... Stage>
    void RegisterStages() {
        (Director().RegisterStage(Stage, Stages().Handler<Stage>()), ...);
    }

    IRewardPresentationDirector& Director() { return World->Get<IRewardPresentationDirector>(); }
    LevelUpPresentationQueue& Queue() { return World->Get<LevelUpPresentationQueue>(); }
    Performer& Stages() { return World->Get<Performer>(); }
    template <class Signal>
    void Publish() {
        World->Get<IPublisher<Signal>>().Publish({});
    }
    void Prompt(const std::string& name, bool prioritize, CancelToken token = {}) {
        // The name is copied into the lambda, since the prompt may open many frames after Prompt
        // has returned.
        const auto present = [this, name](CancelToken given) { return Stages().Perform(name, given); };
        Queue().PresentPromptAsync([] { return true; }, present, prioritize, token).Forget();
    }
    // What is performed from now on, until nothing more happens.
    std::vector<std::string> Play() {
        // Forty frames are two thirds of a second. A stage that is held shows up as the last note,
        // since nothing can follow it.
        for (int frame = 0; frame < 40; ++frame) App.Step(1.0 / 60);
        return std::exchange(Stages().Seen, {});
    }
    // Held stays set afterwards, so the run is stuck at this stage until the test changes it.
    void PlayUpTo(const std::string& stage, const PostDialogueWorldScoreChangedSignal& change) {
        Stages().Held = stage;
        Queue().Enqueue(change);
        ASSERT_EQ(Play().back(), stage);
    }

    // Members are destroyed in reverse order, so the world ends while the engine and the log still
    // exist.
    KeptLog Log;
    Engine App;
    OwnedScope World = Scope::New(&App.GetScope());
};

}  // namespace

TEST_F(RewardPresentationTest, EachChangeGetsTheStagesThatItDeserves) {
    // Registering the same handler again must not perform the toast twice in a run.
    RegisterStages<Toast>();  // a second time
    // From 2 to 4 means a modal for 3 and one for 4. The fall from 4 to 3 that follows has no
    // modal, and its run starts after the first has been released.
    Queue().Enqueue({.PrevLevel = 2, .Level = 4, .DialogueNpcKey = NpcKey::Mirra});
    Queue().Enqueue({.PrevLevel = 4, .Level = 3});
    EXPECT_THAT(Play(), ElementsAre("Toast", "Vignette", "AnticipationZoom", "HeartsFlurry", "WorldBarFill", "LevelUpModal 3",
                                    "LevelUpModal 4", "UnlockReveal", "WorldBarReturn", "release",  //
                                    "Toast", "WorldBarFill", "UnlockReveal", "WorldBarReturn", "release"));
}

TEST_F(RewardPresentationTest, AConversationReplaysAStageDropsTheHeartsAndLeavesTheRevealAlone) {
    // The stage that a conversation interrupts, and the first one performed after it. Fill and
    // modal start over, whereas the hearts are given up and the bar comes next.
    const std::pair<const char*, const char*> interruptedAndNext[] = {
        {"WorldBarFill", "WorldBarFill"}, {"LevelUpModal 2", "LevelUpModal 2"}, {"HeartsFlurry", "WorldBarFill"}};
    for (const auto& [interrupted, next] : interruptedAndNext) {
        PlayUpTo(interrupted, LevelGain);
        Publish<DialogueStartedSignal>();
        EXPECT_THAT(Play(), IsEmpty());
        Stages().Held = "";
        Publish<DialogueCanceledSignal>();
        // This also plays the run to its end, so that the next pass starts with nothing pending.
        EXPECT_EQ(Play().front(), next);
    }

    // The reveal is still held after the conversation and isn't noted a second time. Once let go,
    // the run simply continues with the return of the bar.
    PlayUpTo("UnlockReveal", LevelGain);
    Publish<DialogueStartedSignal>();
    Publish<DialogueCompletedSignal>();
    EXPECT_THAT(Play(), IsEmpty());
    Stages().Held = "";
    EXPECT_THAT(Play(), ElementsAre("WorldBarReturn", "release"));
}

TEST_F(RewardPresentationTest, AStageWithoutAHandlerIsSkippedUnlessItHadBegun) {
    Director().UnregisterStage(Toast, Stages().Handler<Toast>());
    PlayUpTo("WorldBarFill", SmallGain);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Skipping reward stage 'Toast': no handler registered"));

    // The stage loses its handler while it is being performed. The run then waits for a new one
    // and performs the stage again, unlike the toast above, which had not begun and was skipped.
    Director().UnregisterStage(WorldBarFill, Stages().Handler<WorldBarFill>());
    Stages().Held = "";
    EXPECT_THAT(Play(), IsEmpty());
    RegisterStages<WorldBarFill>();
    EXPECT_THAT(Play(), ElementsAre("WorldBarFill", "UnlockReveal", "WorldBarReturn", "release"));
}

TEST_F(RewardPresentationTest, NoStageIsSkippedWhileThePlaceChanges) {
    // Between unloading and activation even the toast waits. The handler is back before the run
    // gets to the bar, so nothing is reported as skipped.
    Publish<SceneUnloadingSignal>();
    Director().UnregisterStage(WorldBarFill, Stages().Handler<WorldBarFill>());
    Queue().Enqueue(SmallGain);
    EXPECT_THAT(Play(), IsEmpty());

    Publish<SceneActivatedSignal>();
    RegisterStages<WorldBarFill>();
    EXPECT_THAT(Play(), ElementsAre("Toast", "WorldBarFill", "UnlockReveal", "WorldBarReturn", "release"));
}

TEST_F(RewardPresentationTest, AFailedRunIsReleasedAndHoldsNothingBack) {
    ExpectedFailures failures;
    // Taken out and registered again so that the failing release comes before the working one,
    // which must be called all the same.
    Director().UnregisterRelease(RewardRelease::Of<&Performer::Release>(Stages()));
    Director().RegisterRelease(RewardRelease::Of<&Performer::FailToRelease>(Stages()));
    Director().RegisterRelease(RewardRelease::Of<&Performer::Release>(Stages()));
    Stages().Failing = "Toast";
    Queue().Enqueue(LevelGain);
    Queue().Enqueue(SmallGain);
    Prompt("celebration", false);

    // The first run ends at its broken toast, its other stages are dropped, and the second run and
    // the prompt follow as usual.
    EXPECT_THAT(Play(), ElementsAre("Toast", "release", "Toast", "WorldBarFill", "UnlockReveal", "WorldBarReturn", "release",
                                    "celebration"));
    EXPECT_THAT(failures.Take(), ElementsAre("Toast broke"));
    EXPECT_THAT(Log.TakeErrors(), testing::Contains("Reward release failed: stuck"));
}

TEST_F(RewardPresentationTest, ACourseResetDropsWhatCameBeforeItButNotWhatComesRightAfter) {
    PlayUpTo("Vignette", LevelGain);
    Queue().Enqueue(LevelGain);
    // Fetched before the reset, because it is this earlier token that the reset has to cancel.
    const CancelToken before = Queue().PresentationToken();
    Queue().ResetForCourse();
    Queue().Enqueue(SmallGain);

    EXPECT_TRUE(before.IsCancelled());
    // One release for the interrupted run and none for the change that was still queued. Held is
    // still "Vignette", but a small gain has no such stage and plays through.
    EXPECT_THAT(Play(), ElementsAre("release", "Toast", "WorldBarFill", "UnlockReveal", "WorldBarReturn", "release"));
}

TEST_F(RewardPresentationTest, NothingOpensOverSomethingElse) {
    PlayUpTo("LevelUpModal 2", LevelGain);
    Prompt("celebration", false);
    Prompt("drawer", true);
    Prompt("second drawer", true);
    EXPECT_THAT(Play(), IsEmpty());

    // Letting the modal go opens the first drawer, between two stages of the same run, because
    // that prompt is prioritized.
    Stages().Held = "drawer";
    EXPECT_THAT(Play(), ElementsAre("drawer"));
    // The drawer may finish during the conversation, but nothing new opens until that has ended.
    // Then the second drawer precedes the rest of the run, and the celebration, which has no
    // priority, comes after the release.
    Publish<DialogueStartedSignal>();
    Stages().Held = "";
    EXPECT_THAT(Play(), IsEmpty());
    Publish<DialogueCompletedSignal>();
    EXPECT_THAT(Play(), ElementsAre("second drawer", "UnlockReveal", "WorldBarReturn", "release", "celebration"));
}

TEST_F(RewardPresentationTest, APrioritizedPromptBlocksTheRewardsOnlyWhileItWaits) {
    CancelSource request;
    // The condition never holds, so this prompt never opens and needs nothing to present. While it
    // waits it keeps the rewards from starting, until its request is canceled.
    Queue().PresentPromptAsync([] { return false; }, {}, true, request).Forget();
    Queue().Enqueue(SmallGain);
    EXPECT_THAT(Play(), IsEmpty());
    request.Cancel();
    EXPECT_EQ(Play().back(), "release");
}
