/*
 * Launches the whole world against a simulated host and backend, and checks what the host is told
 * and what remains afterwards. Launch brings the world up, while Start only sends the request, so
 * that a test can step in halfway. Failures are provoked through the network status, the backend's
 * mood, the player state, the settings or a replaced service. After most of them the world has to
 * end cleanly and leave the next launch working.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/DailyContentLoader.h"
#include "Identity/AccountRoutes.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "PlayerState/PlayerStateService.h"
#include "PlayerState/PlayerStateXpManager.h"
#include "Quest/QuestSignals.h"
#include "Runtime/QualityLevels.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Support/ExpectedFailures.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct LaunchTest : WorldFixture {
    std::vector<std::string> LoadedScenes() {
        std::vector<std::string> names;
        for (const auto& scene : App.Get<Scenes>().All()) names.push_back(scene->Name());
        return names;
    }
    std::vector<std::string> WorldEvents() const {
        std::vector<std::string> names;
        for (const auto& event : Host->Events)
            if (event.Name.starts_with("kivoworld_")) names.push_back(event.Name);
        return names;
    }
    int Quality() { return App.Get<QualityLevels>().Current(); }
    // Steps until a log line ends with the message, as the lines carry a prefix. Each look empties
    // the log, so lines read on the way are gone for later checks, and a message that was already
    // taken cannot be waited for.
    void WaitForLog(const std::string& message) {
        RunUntil([&] { return std::ranges::any_of(Log.TakeAll(), [&](const auto& line) { return line.ends_with(message); }); });
    }
    // Once the world has ended, just the host's own scene may be loaded, and the quality level has
    // to be back where it was.
    void ExpectNothingLeft() {
        EXPECT_THAT(LoadedScenes(), ElementsAre("EmbeddedApplicationController"));
        EXPECT_EQ(Quality(), DefaultQuality);
    }

    // Read while the fixture is being built, before any launch can change the level.
    const int DefaultQuality = Quality();
};

TEST_F(LaunchTest, EveryServiceCanBeMade) {
    Launch();
    // Makes all that is registered, so a service that throws while being made shows up here even
    // if no other test asks for it.
    EXPECT_NO_THROW(World().MakeAll());
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(LaunchTest, AVisitFromStartToEnd) {
    ChangePlayerState([](Json& state) {
        // This is a copy, so the change counts only once it is set back into the state. It has to
        // be in place before the launch loads the player state.
        Json learner = state["learnerState"];
        learner.Set("totalXp", 840);
        state.Set("learnerState", learner);
    });
    Launch();
    EXPECT_NE(Quality(), DefaultQuality);
    EXPECT_EQ(Get<ISceneCompositionManager>().CurrentSceneId(), SceneId::Overworld);
    EXPECT_EQ(Get<IXpManager>().GetCurrentXp(), 840);
    EXPECT_EQ(Get<INpcDialogueRequestQueue>().TryConsume(),
              NpcDialogueRequest::ForWelcome(Get<IDailyContentLoader>().WelcomeDialogueNodeNames()));

    End();
    ExpectNothingLeft();
    EXPECT_THAT(WorldEvents(), testing::IsSupersetOf({"kivoworld_launch", "kivoworld_scene_load", "kivoworld_session_start"}));
    // The superset check ignores order, so the first and last events are checked on their own.
    EXPECT_EQ(WorldEvents().front(), "kivoworld_launch");
    EXPECT_EQ(WorldEvents().back(), "kivoworld_session_end");
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(LaunchTest, EachCompletedQuestIsToldToTheHost) {
    Launch();
    Publish(QuestCompletedSignal{});
    Publish(QuestCompletedSignal{});
    Step();
    // Two equal signals give two messages, each without a payload: nothing is merged.
    EXPECT_THAT(Host->SentAs("KivoWorldActivityMessage.QuestCompleted"), ElementsAre(Json(nullptr), Json(nullptr)));
}

TEST_F(LaunchTest, TheGateFollowsARepeatedStartAndTheHostsNetworkStatus) {
    Launch();
    Start(Json::Object{{"startupId", "again"}});
    Step(5);
    EXPECT_FALSE(Host->HasEntered);  // not a second time

    Host->Push(BridgeMessage::Generic{"KivoWorldActivityMessage.SetNetworkAvailability",
                                      Json::Object{{"startupId", "again"}, {"networkStatus", "maintenance"}}});
    Step(2);
    // The result is read at once, without a wait, so under maintenance the refresh has to fail
    // straight away. The abort reaches the host in the next step and carries the id of the
    // repeated start.
    EXPECT_FALSE(Get<IPlayerStateService>().Refresh()->Result().IsSuccess);
    Step();
    ASSERT_THAT(Host->AbortReasons(), ElementsAre("maintenance"));
    EXPECT_EQ(Host->SentAs("EngioActivityMessage.Aborted")[0].Print(),
              R"({"activityId":"KivoWorld","startupId":"again","reason":"maintenance"})");
}

TEST_F(LaunchTest, AStartWhileTheWorldLoadsGivesTheLaunchItsNewId) {
    // The slow failure leaves time for a second start before the launch gives up.
    Backend.SetMood({.DelaySeconds = 2, .Status = 500, .Path = "/v1/kivoworld/users/"});
    // The second start comes either one step after the first or when the player state is already
    // loading. In both cases the abort must carry the newer id.
    for (const bool hasScene : {false, true}) {
        Host->Messages.clear();
        // Lines from the round before would otherwise satisfy WaitForLog too early.
        Log.TakeAll();
        Start(Json::Object{{"startupId", "first"}});
        if (hasScene)
            WaitForLog("Loading KivoWorld player state");
        else
            Step();
        Start(Json::Object{{"startupId", "second"}});
        RunUntil([this] { return !Host->AbortReasons().empty(); });
        EXPECT_EQ(Host->SentAs("EngioActivityMessage.Aborted")[0]["startupId"].Text(), "second") << hasScene;
        End();
    }
    Log.TakeErrors();
}

TEST_F(LaunchTest, LeavingDoesNotWaitForTheDaysContent) {
    // The content would take 120 seconds, far longer than the end is willing to wait. Leaving on
    // purpose is no failure, so no abort is reported.
    Backend.SetMood({.DelaySeconds = 120, .Path = "/v1/kivoworld/content"});
    Start();
    WaitForLog("Loading KivoWorld content");
    End();  // which waits for 30 seconds at most
    ExpectNothingLeft();
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
}

TEST_F(LaunchTest, ARefusalOfTheWorldsOwnClientLogsTheLearnerOut) {
    Launch();
    auto& client = Get<KorvalinServiceClient>();
    auto& identity = Get<KorvalinIdentityService>();
    // The world has a client of its own besides the one in the parent scope, and a refusal of this
    // one must reach the learner's credentials too.
    EXPECT_NE(&client, &World().Parent()->Get<KorvalinServiceClient>());

    identity.SetIdentity({7, "an old token", {}, {}});
    Await(client.Execute(std::make_shared<UserRoute>("7"), identity)->WhenComplete());
    EXPECT_FALSE(Get<IUserCredentialsStore>().HasCredentials());
}

TEST_F(LaunchTest, ALaunchThatFailsIsReportedOnceAndTheNextOneWorks) {
    // Shared, because the function handed to ChangePlayerState keeps its own hold on the flag and
    // reads it at each launch. The loop below can thus take the course away and give it back.
    auto hasCourse = std::make_shared<std::atomic<bool>>(true);
    ChangePlayerState([hasCourse](Json& state) {
        if (!*hasCourse) state.Set("languageCourseProgression", Json::Object());
    });
    auto& places = Settings().SceneCompositionRegistry->Entries;
    // A copy to restore from, since the last case empties the registry itself through the
    // reference above.
    const auto allPlaces = places;
    const std::string refused = "KivoWorld could not load player state: KivoWorld network unavailable";
    // Each case names the status sent with the start, what is spoiled first, the reason the host
    // gets and how the logged error begins. The first two spoil nothing: the status alone has the
    // player state refused.
    const struct {
        std::string NetworkStatus;
        std::function<void()> Spoil;
        std::string Reason, Failure;
    } cases[] = {
        {"offline", [] {}, "offline", refused},
        {"maintenance", [] {}, "maintenance", refused},
        {"online", [&] { Backend.SetMood({.Is = Availability::Maintenance}); }, "serviceError", "KivoWorld could not load"},
        {"online", [&] { *hasCourse = false; }, "startup", "KivoWorld requires an active language course."},
        {"online", [&] { places.clear(); }, "startup", "No SceneComposition registered for Overworld"},
    };
    for (const auto& [status, spoil, reason, failure] : cases) {
        SCOPED_TRACE(reason + ": " + failure);
        Host->Messages.clear();
        Host->Events.clear();
        spoil();
        Start(Json::Object{{"startupId", "launch"}, {"networkStatus", status}});
        RunUntil([&] { return !Host->AbortReasons().empty(); });
        // Gives a second report time to appear. The exact lists below would then fail.
        Step(10);
        EXPECT_FALSE(Host->HasEntered);
        EXPECT_EQ(Quality(), DefaultQuality);
        End();
        EXPECT_THAT(Host->AbortReasons(), ElementsAre(reason));
        EXPECT_THAT(WorldEvents(), ElementsAre("kivoworld_launch", "kivoworld_error"));
        EXPECT_THAT(Log.TakeErrors(), testing::Contains(testing::StartsWith(failure)));
        ExpectNothingLeft();

        // Everything spoiled is put back, so the next case fails only for its own cause.
        Backend.SetMood({});
        *hasCourse = true;
        places = allPlaces;
    }
    Launch();
}

TEST_F(LaunchTest, AServiceThatCannotBeMadeFailsTheLaunchAndTheNextOneWorks) {
    struct BrokenQueue final : INpcDialogueRequestQueue {
        BrokenQueue() { throw std::runtime_error("broken asset"); }
        // The constructor throws, so no object ever exists to be asked. This method would have to
        // return a reference and has none to give.
        Event<>& RequestQueued() override { std::unreachable(); }
        void Request(NpcDialogueRequest) override {}
        void ClearPending() override {}
        std::optional<NpcDialogueRequest> TryConsume() override { return {}; }
    };
    // Set up before the start, so that it is there to collect the exception when the service is
    // made.
    ExpectedFailures failures;
    Overrides = [](Scope& world) { world.Register<BrokenQueue>().As<INpcDialogueRequestQueue>(); };
    Start();
    RunUntil(
        [&] { return std::ranges::any_of(Log.TakeErrors(), [](const auto& error) { return error.ends_with("its services"); }); });
    EXPECT_THAT(failures.Take(), testing::Contains("broken asset"));
    EXPECT_FALSE(Host->HasEntered);
    End();
    ExpectNothingLeft();

    Overrides = {};
    Launch();
}

// So many launches take long, so each test has its share of them.
struct EndWhileLoadingTest : LaunchTest, testing::WithParamInterface<int> {
    static constexpr int Shares = 4;
};

// The frames in which the launch waits for the backend are all alike, so the end comes after each step of the loading instead,
// and in each of the frames that follow it.
TEST_P(EndWhileLoadingTest, LeavesNothingBehindAtAnyFrame) {
    const std::pair<std::string, int> moments[] = {
        {"", 4}, {"Loading KivoWorld player state", 2}, {"Loading KivoWorld content", 2}, {"Loading KivoWorld scenes", 34}};
    // Each share takes every fourth frame, starting at its own number: share 1 ends after 1, 5, 9
    // and so on up to 33 frames of the scene loading. Where a step has only 2 frames, shares 2 and
    // 3 have nothing to do. All four together make 4 + 2 + 2 + 34 = 42 launches.
    for (const auto& [step, frames] : moments)
        for (int frame = GetParam(); frame < frames; frame += Shares) {
            SCOPED_TRACE(step + " + " + std::to_string(frame));
            // The step's line must come from this launch and not from the one before.
            Log.TakeAll();
            Start();
            if (!step.empty()) RunUntil([&] { return std::ranges::count(Log.TakeAll(), "KivoWorld: " + step) > 0; });
            Step(frame);
            End();
            // Work that was still under way at the end gets a few frames in which to leave
            // something behind.
            Step(5);
            ExpectNothingLeft();
        }
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
    Launch();
}

// Range leaves out its end, so the shares are 0 to 3.
INSTANTIATE_TEST_SUITE_P(Shares, EndWhileLoadingTest, testing::Range(0, EndWhileLoadingTest::Shares));

TEST_F(LaunchTest, EveryPlaceLoadsWithoutAComplaint) {
    // Chosen before the launch, which already loads the first place. The overworld is therefore
    // covered without being in the list.
    UseRealScenes();
    Launch();
    for (const SceneId place : {SceneId::Cafe, SceneId::KivoMart, SceneId::Restaurant, SceneId::ClothingShop}) GoTo(place);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

}  // namespace
