/*
 * Runs the world against a test backend that refuses, delays or swallows the learner's actions,
 * and checks that they are neither lost nor counted twice and hold nobody up. Tests publish
 * signals, let the queue send the resulting actions, and compare what the backend took with the
 * quest states, the XP and what the host was told. Moods are mostly limited to the path of the
 * actions, so that the reads needed for a launch still succeed. End followed by Launch or Start
 * makes a later visit, which finds the actions that the earlier one left unconfirmed.
 */
#include "Dialogue/DialogueSignals.h"
#include "Dialogue/IDialogueManager.h"
#include "Gems/GemSignals.h"
#include "Identity/IUserCredentialsStore.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "Network/KivoWorldNetwork.h"
#include "Network/UnconfirmedActions.h"
#include "Network/WorldActionQueue.h"
#include "PlayerState/PlayerStateService.h"
#include "Storage/Preferences.h"

#include <mutex>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What the backend has heard. Its threads may still write when the test is over.
struct HeardActions {
    // Guards Bodies, which the backend's threads extend while the test takes from it.
    std::mutex Lock;
    std::vector<Json> Bodies;
};

// Notes how long each action may take, and can keep back the backend's answers.
struct TestGate final : IKivoWorldNetwork {
    explicit TestGate(KivoWorldNetwork& real) : Real(real) {}
    bool IsOpen() const override { return Real.IsOpen(); }
    Task<NetworkCall::Request> Pass(std::shared_ptr<NetworkCall> call) override {
        const bool isAction = call->Route().Details().Method == HttpMethod::PUT;
        // Expects a time limit on every PUT, as it is read unchecked.
        if (isAction) Timeouts.push_back(*call->Route().TimeoutSeconds());
        auto answer = co_await Real.Pass(std::move(call));
        // The real answer is already in at this point. The backend has thus done its part while
        // the application still knows nothing of it, which is the gap some tests need.
        co_await WaitUntil(isAction ? LetsActionsThrough : LetsReadsThrough, Ended());
        co_return answer;
    }

    KivoWorldNetwork& Real;
    std::vector<float> Timeouts;
    // The second starts as a copy of the first, so replacing one later leaves the other open.
    std::function<bool()> LetsReadsThrough = [] { return true; }, LetsActionsThrough = LetsReadsThrough;
};

struct WorldActionTest : QuestFixture {
    static constexpr const char* ActionsPath = "/v1/kivoworld/users/7/actions/";

    void SetUp() override {
        // Listens in on the route and hands its answer on unchanged. The lambda shares ownership
        // of Heard, so a late backend thread doesn't write into a destroyed fixture.
        Backend.Routes().Amend("PUT", "/v1/kivoworld/users/{0}/actions/{1}",
                               [heard = Heard](Json answer, const BackendCall& call) {
                                   const std::scoped_lock lock(heard->Lock);
                                   heard->Bodies.push_back(Json::Parse(call.Body));
                                   return answer;
                               });
    }
    std::vector<std::string> TakeHeard() {
        const std::scoped_lock lock(Heard->Lock);
        std::vector<std::string> actions;
        // Leaves an empty list behind, so a call returns what has come since the last one. An
        // action without a quest ends in a bare space, as in "gem_box_acquired ".
        for (const Json& body : std::exchange(Heard->Bodies, {}))
            actions.push_back(body["type"].Text() + ' ' + body["payload"]["questId"].Text());
        return actions;
    }
    void Do(const std::string& quest) {
        Publish(AcceptQuestDialogueSignal{quest});
        Publish(CompleteQuestDialogueSignal{quest, "full"});
    }
    // Uses up the log while it looks. Tests empty the log beforehand where an older line could
    // match.
    void WaitForLog(const std::string& part) {
        RunUntil([&] { return std::ranges::any_of(Log.TakeAll(), [&](const auto& line) { return line.contains(part); }); });
    }
    QuestState StateOf(const std::string& quest) {
        const auto list = List();
        const auto entry = std::ranges::find(list, quest, &QuestEntry::QuestKey);
        return entry == list.end() ? QuestState::None : entry->State;
    }
    // How long it takes the learner.
    double Time(const std::function<void()>& action) {
        const double start = App.Get<Loop>().Time().Real();
        action();
        return App.Get<Loop>().Time().Real() - start;
    }
    std::int64_t Xp() const { return Get<IPlayerStateReader>().Current()->LearnerState->TotalXp; }
    std::size_t CompletionsToldToHost() const { return Host->SentAs("KivoWorldActivityMessage.QuestCompleted").size(); }

    const std::shared_ptr<HeardActions> Heard = std::make_shared<HeardActions>();
};

TEST_F(WorldActionTest, WhatWasDoneInTroubleIsThereOnceAtTheNextLaunch) {
    // The third case is the hard one: the backend carries out the action but the answer is lost,
    // so the next launch sends something that has already been done.
    const std::tuple<const char*, const char*, BackendMood> troubles[] = {
        {"refuses", "song_for_sollo", {.Status = 429}},
        {"hangs up", "hat_for_sorra", {.Is = Availability::Offline}},
        {"does it, but hangs up", "ducks_for_tobbin", {.Is = Availability::Mute}},
        {"takes long", "coffee_for_rusk", {.DelaySeconds = 3}}};
    Launch();
    std::size_t done = 0;
    for (auto [trouble, quest, mood] : troubles) {
        const auto xp = Xp();
        mood.Path = ActionsPath;
        Backend.SetMood(mood);
        Do(quest);
        End();
        Backend.SetMood({});
        Launch();
        EXPECT_EQ(StateOf(quest), QuestState::Completed) << trouble;
        // One completion is worth 20 XP. A lost one would show as 0 and one that counted twice as
        // 40.
        EXPECT_EQ(Xp() - xp, 20) << trouble;
        EXPECT_EQ(CompletionsToldToHost(), ++done) << trouble;
    }
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
}

TEST_F(WorldActionTest, OnlyABackendThatStaysAwayEndsTheVisit) {
    Launch();
    // Three requests fail and the fourth gets through, which the visit has to survive.
    Backend.SetMood({.Status = 500, .Path = ActionsPath, .Times = 3});
    Do("song_for_sollo");
    WaitForQuestActions();
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Completed);
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());

    // Without Times the mood lasts, and in the end the host is told to abort.
    Backend.SetMood({.Status = 500, .Path = ActionsPath});
    Do("hat_for_sorra");
    RunUntil([this] { return !Host->AbortReasons().empty(); });
    EXPECT_THAT(Host->AbortReasons(), ElementsAre("serviceError"));
}

TEST_F(WorldActionTest, WhatTheBackendNeverTakesHoldsUpNobodyAndIsForgottenAfterAWeek) {
    const auto isKept = [this] { return App.Get<Preferences>().Get("KivoWorld.UnconfirmedActions").HasValue(); };
    // Counts the retries logged before the content starts to load, that is, those that the loading
    // had to wait for. If that line is missing, the whole log counts.
    const auto countTriesWhileLoading = [this] {
        const auto lines = Log.TakeAll();
        const auto end =
            std::ranges::find_if(lines, [](const auto& line) { return line.ends_with("Loading KivoWorld content"); });
        return std::count_if(lines.begin(), end, [](const auto& line) { return line.contains("the next try follows"); });
    };
    Launch();
    Backend.SetMood({.Status = 500, .Path = ActionsPath});
    Publish(AcceptQuestDialogueSignal{"song_for_sollo"});
    End();
    for (const bool isOld : {false, true}) {
        // Eight days put the action past the week for which it is kept.
        if (isOld) App.Get<Loop>().Time().SetNow(App.Get<Loop>().Time().Now() + std::chrono::days(8));
        Log.TakeAll();
        Launch();
        EXPECT_LE(countTriesWhileLoading(), 2);
        // The first round fails but keeps the action for later; the second, with the clock moved
        // on, drops it.
        EXPECT_EQ(isKept(), !isOld);
        EXPECT_THAT(Host->AbortReasons(), IsEmpty());
        End();
    }
    Log.TakeErrors();
}

TEST_F(WorldActionTest, ABackendInTroubleAfterALongAbsenceCostsNothingAndIsToldAllInOrder) {
    Launch();
    Backend.SetMood({.Is = Availability::Offline, .Path = ActionsPath});
    Do("song_for_sollo");
    End();
    App.Get<Loop>().Time().SetNow(App.Get<Loop>().Time().Now() + std::chrono::days(8));
    // Empties the list, so that the check below sees what the two later visits sent.
    TakeHeard();
    // Both visits draw on the same four failures, after which requests get through. The actions
    // are eight days old by then, and still age alone must not drop them.
    Backend.SetMood({.Status = 500, .Path = ActionsPath, .Times = 4});
    for (int visit = 0; visit < 2; ++visit) {
        Launch();
        End();
    }
    // Refused requests are not in the list, so each action shows up once, the acceptance before
    // the completion.
    EXPECT_THAT(TakeHeard(), ElementsAre("quest_accepted song_for_sollo", "quest_completed song_for_sollo"));
    Log.TakeErrors();
}

TEST_F(WorldActionTest, WhatIsDoneAgainTakesThePlaceOfTheFirstTimeInTheSameCourse) {
    const auto action = [](const char* id, const char* type, const char* course) {
        return WorldAction{7, id, type, "", Json::Object{{"questId", "song"}, {"courseId", course}}};
    };
    UnconfirmedActions actions(App.Get<Preferences>());
    // Type, quest and course together decide what counts as the same. The second acceptance takes
    // the first one's place at the front instead of joining the end, so it still precedes the
    // completion; the completion in "fr-en" is a separate entry.
    actions.Keep(action("first acceptance", "quest_accepted", "es-en"));
    actions.Keep(action("completion", "quest_completed", "es-en"));
    actions.Keep(action("second acceptance", "quest_accepted", "es-en"));
    actions.Keep(action("other course", "quest_completed", "fr-en"));
    std::vector<std::string> ids;
    for (const auto& kept : actions.Of(7)) ids.push_back(kept.ActionId);
    EXPECT_THAT(ids, ElementsAre("second acceptance", "completion", "other course"));
}

TEST_F(WorldActionTest, WhatIsConfirmedWhileTheStateIsReadIsInIt) {
    Launch();
    Backend.SetMood({.Status = 429, .Path = ActionsPath});
    Do("song_for_sollo");
    End();

    // Has to be set between two visits, because it changes the world that the next start builds.
    Overrides = [](Scope& world) { world.Register<TestGate>().As<IKivoWorldNetwork>(); };
    Backend.SetMood({.Status = 429, .Path = ActionsPath, .Times = 2});  // then nobody waits for them any longer
    Log.TakeAll();
    // Start instead of Launch, so that the test can step in before the world has been entered.
    Start();
    WaitForLog("the next try follows");
    // Holds back the answer to the state request until the queue is empty. That answer may be
    // older than the confirmations, so the completion would be missing if it were taken as it is.
    Get<TestGate>().LetsReadsThrough = [this] { return Get<WorldActionQueue>().IsIdle(); };
    RunUntil([this] { return Host->HasEntered; });
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Completed);
    Log.TakeErrors();
}

TEST_F(WorldActionTest, AnActionWithoutAnAnswerMakesWayForTheOthersSoon) {
    Overrides = [](Scope& world) { world.Register<TestGate>().As<IKivoWorldNetwork>(); };
    Launch();
    auto& timeouts = Get<TestGate>().Timeouts;
    // The launch has sent actions of its own, whose limits don't belong here.
    timeouts.clear();
    Backend.SetMood({.Status = 500, .Path = ActionsPath, .Times = 2});
    Publish(AcceptQuestDialogueSignal{"song_for_sollo"});
    WaitForQuestActions();
    // Two failures and a success. The limit doubles with each try, from 10 to 20 to 40 seconds, so
    // a first try without an answer blocks the queue briefly while a slow backend still gets its
    // chance.
    EXPECT_THAT(timeouts, ElementsAre(10, 20, 40));
    Log.TakeErrors();
}

TEST_F(WorldActionTest, NobodyWaitsAtTheDoorForWhatCannotBeSent) {
    Launch();
    Backend.SetMood({.DelaySeconds = 20, .Path = ActionsPath});
    Do("song_for_sollo");
    // The id has to be that of the running launch, or the gate ignores the news.
    Host->Push(BridgeMessage::Generic{"KivoWorldActivityMessage.SetNetworkAvailability",
                                      Json::Object{{"startupId", "launch"}, {"networkStatus", "offline"}}});
    Step(3);
    // The backend would take 20 seconds to answer. Leaving mustn't wait for that once the host has
    // said it is offline.
    EXPECT_LT(Time([this] { End(); }), 0.5);
}

// The state is then read anew, which must not cost the learner the celebration of what they do meanwhile.
TEST_F(WorldActionTest, WhatAnEarlierVisitLeftCanBeConfirmedWhileTheLearnerGoesOn) {
    Launch();
    Backend.SetMood({.Status = 429, .Path = ActionsPath});
    Do("song_for_sollo");
    End();
    Overrides = [](Scope& world) { world.Register<TestGate>().As<IKivoWorldNetwork>(); };
    Backend.SetMood({.DelaySeconds = 0.2, .Path = "/v1/kivoworld/users/7/"});
    Log.TakeAll();
    Start();
    WaitForLog("Loading KivoWorld player state");
    bool hasEntered = false;
    // Refers to the local flag, so setting it further down releases the answers. Until then the
    // old actions count as unconfirmed although the backend may have carried them out.
    Get<TestGate>().LetsActionsThrough = [&] { return hasEntered; };
    RunUntil([this] { return Host->HasEntered; });
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Accepted);

    // Collecting starts after the entry, so what is counted is what this visit celebrates.
    const auto& completed = Collect<QuestCompletedSignal>();
    Do("hat_for_sorra");
    hasEntered = true;
    WaitForQuestActions();
    // The confirmations cause another read of the state, which has to be over before the old quest
    // can show as completed.
    RunUntil([this] { return Get<IPlayerStateReader>().Status().Phase == PlayerStatePhase::Loaded; });
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Completed);
    // The quest from the earlier visit turns up completed without a celebration, and the new one
    // is celebrated once in spite of the second read. The host hears of both.
    ASSERT_EQ(completed.size(), 1u);
    EXPECT_EQ(completed[0].Definition.QuestKey, "hat_for_sorra");
    EXPECT_EQ(CompletionsToldToHost(), 2u);
    Log.TakeErrors();
}

TEST_F(WorldActionTest, WhatTheLearnerDoesOvertakesWhatTheAppDoesForItself) {
    Backend.SetMood({.DelaySeconds = 0.3, .Path = ActionsPath});
    Start();
    RunUntil([this] { return Host->HasEntered; });
    Do("song_for_sollo");
    WaitForQuestActions();
    const auto heard = TakeHeard();
    EXPECT_THAT(heard, testing::IsSupersetOf({"quest_accepted song_for_sollo", "quest_completed song_for_sollo"}));
    // Entering makes the application queue actions of its own. Sent in the order of their arrival,
    // the learner's two would come last; here one of the application's does.
    EXPECT_THAT(heard.back(), testing::StartsWith("quest_acquired"));
}

TEST_F(WorldActionTest, AnActionIsSentForItsOwnLearnerOnly) {
    Launch();
    TakeHeard();
    Backend.SetMood({.Status = 429, .Path = ActionsPath, .Times = 1});
    Do("song_for_sollo");
    Publish(GemBoxAcquiredSignal{"day-1-box-1"});
    // The change of learners has to fall between the failed try and the next one, while the
    // actions are still waiting.
    WaitForLog("the next try follows");
    Backend.GetLearners().Add(8, "other");
    Get<IUserCredentialsStore>().SaveUser(8, "other");
    Get<IUserCredentialsStore>().SaveJwt("other");
    WaitForQuestActions();
    // Otherwise the deeds of learner 7 would go out with the credentials of learner 8.
    EXPECT_THAT(TakeHeard(), IsEmpty()) << "after a change of learners";
    End();

    // Still true from the first launch, so the wait below would be over at once.
    Host->HasEntered = false;
    auto start = Host->KivoWorldStartActivityMessage();
    start.Identity->Id = 8;
    start.Identity->Token = "other";
    Host->Push(std::move(start));
    RunUntil([this] { return Host->HasEntered; });
    WaitForQuestActions();
    EXPECT_THAT(TakeHeard(), testing::Each(testing::StartsWith("quest_acquired"))) << "as somebody else";
    End();

    Launch();
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Completed);
    // The actions have outlasted the other learner's visit and go out once their own learner is
    // back.
    EXPECT_THAT(TakeHeard(), testing::Contains("gem_box_acquired "));
    Log.TakeErrors();
}

TEST_F(WorldActionTest, ATaskIsNotOfferedAgainWhileItsAnswerIsAwaited) {
    Launch();
    Get<IJournalManager>().SetValue("$met_bramwell", true);  // or he would introduce himself first
    const auto asked = [this] { return Get<IDialogueManager>().StartNpcDialogue(NpcKey::Bramwell).Current().Node.NodeName; };
    EXPECT_EQ(asked(), "bramwell_asks");
    // The delay keeps the acceptance unconfirmed during the next check.
    Backend.SetMood({.DelaySeconds = 0.5, .Path = ActionsPath});
    Publish(AcceptQuestDialogueSignal{"bread_for_mirra"});
    // He has to say something else in the meantime, but may not fall silent.
    EXPECT_THAT(asked(), testing::AllOf(testing::Ne("bramwell_asks"), testing::Ne("")));
    WaitForQuestActions();
    EXPECT_EQ(asked(), "bramwell_waits");
}

}  // namespace
