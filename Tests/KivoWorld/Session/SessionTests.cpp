/*
 * Follows a session from what the learner earns to the moment the host is told that it is over.
 * Quests, words and XP are published as signals, ISessionProgress gathers them into a record, and
 * a completion or a quit request sets off the way out. Depending on the test, that way passes
 * through a survey, a celebration in the town, the fading of the sound and the handing over of the
 * record. Host collects the commands, tracked events and completed sessions that the tests
 * compare, and its reply decides whether the record is kept.
 */
#include "Audio/IAudioLaneManager.h"
#include "Dialogue/DialogueSignals.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Environment/HostPlatform.h"
#include "KivoWorld/UI/Hud/HudFixture.h"
#include "PlayerState/XpSignals.h"
#include "Quest/QuestToastSignals.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Session/DailySessionStatsStore.h"
#include "Session/IQuestCompletePresentationQueue.h"
#include "Session/ISessionProgress.h"
#include "Session/SessionSignals.h"
#include "Speaking/SpeakingSignals.h"
#include "Storage/Preferences.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct SessionTest : HudFixture {
    ISessionProgress& Progress() { return Get<ISessionProgress>(); }
    // Stands for the end of the conversation that completed a quest. SetQuests alone changes only
    // the list, and a completion needs both.
    void Finish(const std::string& questKey, QuestType type = QuestType::Topical) {
        Publish(PostDialogueQuestCompletedSignal{{.QuestKey = questKey, .QuestType = type}});
    }
    // Chooses by position, counted from zero, and confirms. The extra frame lets the survey move
    // on before the test looks at it.
    void Answer(int option) {
        Tap(*Part("difficulty-tracker-options").ChildAt(option));
        Tap("difficulty-tracker-continue-button");
        Step();
    }
};

// Sound whose fade can't be started.
struct BrokenAmbience final : IAmbienceManager {
    Asset<AmbienceAsset> Current() const override { return {}; }
    void Play(const Asset<AmbienceAsset>&, float, float) override {}
    void Stop(float) override {
        // Throws on the first call after IsBroken is set and clears the flag in doing so, so later
        // calls to stop the sound go through.
        if (std::exchange(IsBroken, false)) throw std::runtime_error("no sound");
    }
    void SetDuckMultiplier(float, float) override {}

    bool IsBroken = false;
};

}  // namespace

TEST_F(SessionTest, OnlyTasksFinishedInThisSessionCompleteIt) {
    // The qualified call launches the world as WorldFixture does it, without anything HudFixture
    // may add.
    WorldFixture::Launch();
    int completions = 0;
    Progress().CompletionReady().Subscribe(World(), [&] { ++completions; });

    SetQuests({});
    // This quest is first seen already completed, so nothing was finished in this session, and the
    // choice quest after it does not count either.
    SetQuests({Entry("a", QuestState::Completed)});
    Finish("chat", QuestType::Choice);
    EXPECT_EQ(completions, 0) << "they were all done before";

    // Only "a" has to be done. The open choice quest and the one in state None must not hold the
    // completion back.
    SetQuests({Entry("a", QuestState::Accepted), Entry("chat", QuestState::Acquired, QuestType::Choice),
               Entry("held", QuestState::None)});
    SetQuests({Entry("a", QuestState::Completed), Entry("chat", QuestState::Acquired, QuestType::Choice),
               Entry("held", QuestState::None)});
    EXPECT_EQ(completions, 0) << "not until the conversation is over";
    Finish("a");
    // A repeated signal for the same quest raises neither the number of completions nor
    // TasksCompleted.
    Finish("a");
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(Progress().TryGetNativeSessionEnd()->TasksCompleted, 1);

    EXPECT_TRUE(Progress().TryConsumeQuestCompletion());
    Publish(EndSessionDialogueSignal{});
    // Two requests to end make one further completion, from 1 to 2. It did not come from quests,
    // so TryConsumeQuestCompletion is false for it.
    Publish(EndSessionDialogueSignal{});
    EXPECT_EQ(completions, 2);
    EXPECT_FALSE(Progress().TryConsumeQuestCompletion());
    EXPECT_FALSE(Progress().IsCompletionPending());
}

TEST_F(SessionTest, TheRecordAddsUpWhatWasEarned) {
    WorldFixture::Launch();
    Publish(WordsSpokenSignal{4});
    // Words alone make no record, but they are kept and counted in the one that the first XP
    // brings about.
    EXPECT_FALSE(Progress().TryGetNativeSessionEnd());

    Publish(XpEarnedSignal{20, 10});
    const auto first = Progress().TryGetNativeSessionEnd().value();
    EXPECT_EQ(std::tuple(first.UserId, first.Xp, first.BaseXp, first.WordsUsed), std::tuple(7, 20, 10, 4));
    EXPECT_THAT(first.DayId, testing::MatchesRegex("[-0-9]{10}:[0-9]+"));

    // Consuming hides the record until something new is earned, yet the totals go on: 20 + 5 + 5
    // gives 30 below.
    Progress().ConsumeNativeSessionEnd();
    EXPECT_FALSE(Progress().TryGetNativeSessionEnd());
    Publish(XpEarnedSignal{5, std::nullopt});
    Publish(XpEarnedSignal{5, 5});
    const auto second = Progress().TryGetNativeSessionEnd().value();
    EXPECT_EQ(second.Xp, 30);
    // One of the later amounts came without base XP, so the sum of the base is unknown and is left
    // out instead of being given too low.
    EXPECT_FALSE(second.BaseXp);
    // A fresh id tells the second record from the first, although both belong to one learner.
    EXPECT_NE(second.CompletionId, first.CompletionId);
}

TEST_F(SessionTest, TheStoreKeepsOneDayForEachLearnerAndCourse) {
    DailySessionStatsStore store(App.Get<Preferences>());
    // Five billion does not fit in 32 bits, so this fails if the value is narrowed anywhere
    // between saving and loading.
    store.Save(7, "es", "monday", {5'000'000'000, 12});
    EXPECT_EQ(store.Load(7, "es", "monday"), (DailySessionStats{5'000'000'000, 12}));
    EXPECT_EQ(store.Load(7, "es", "tuesday"), DailySessionStats());
    EXPECT_EQ(store.Load(7, "fr", "monday"), DailySessionStats());
}

TEST_F(SessionTest, WhoHasDoneNothingLeavesAtOnceAndOnlyOnce) {
    App.Get<HostPlatform>().Is = HostPlatform::IPhone;
    WorldFixture::Launch();
    Publish(SessionQuitRequestedSignal{});
    // Sent before a frame has run, so the second request meets a leave that has already begun and
    // must not complete the session again.
    Publish(SessionQuitRequestedSignal{});
    Step(2);
    EXPECT_EQ(Host->CompletedSessions, 1);
    EXPECT_THAT(Host->SentAs(KivoWorldActivityCommandType::SessionCompleted), IsEmpty());
}

TEST_F(SessionTest, AFailureOnTheWayOutDoesNotKeepTheLearnerIn) {
    // Has to be set before Launch, which builds the world in which the manager is registered.
    Overrides = [](Scope& world) { world.Register<BrokenAmbience>().As<IAmbienceManager>(); };
    Launch();
    // Broken only after the launch, so that the one failure is spent on the way out.
    Get<BrokenAmbience>().IsBroken = true;
    Publish(XpEarnedSignal{5, 5});
    Publish(SessionQuitRequestedSignal{});
    Step(2);
    EXPECT_EQ(Host->CompletedSessions, 1);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("no sound")));
}

namespace {

// One way in which the host may answer the record. IsAccepted says whether the record is then
// gone, and IsLogged whether an error is expected.
struct HostReply {
    std::optional<std::string> Text;  // none: the host stays silent
    bool IsAccepted = false, IsLogged = false;

    friend void PrintTo(const HostReply& reply, std::ostream* out) {
        *out << "reply " << reply.Text.value_or("that never comes");
    }
};
struct SessionHandoffTest : SessionTest, testing::WithParamInterface<HostReply> {};

}  // namespace

TEST_P(SessionHandoffTest, OnIPhoneTheRecordGoesFirstAndStaysUnlessAccepted) {
    App.Get<HostPlatform>().Is = HostPlatform::IPhone;
    Launch();
    Host->Reply = [](const Json&) { return GetParam().Text; };
    Host->IsSilent = !GetParam().Text;
    Publish(XpEarnedSignal{5, std::nullopt});
    Publish(SessionQuitRequestedSignal{});
    // The XP earned above makes a record to send and a sound fade to wait for; after 0.9 seconds
    // the session must still be open.
    Run(0.9);
    EXPECT_EQ(Host->CompletedSessions, 0) << "the sound is fading";
    RunUntil([&] { return Host->CompletedSessions == 1; });

    const Json record = Host->SentAs(KivoWorldActivityCommandType::SessionCompleted).at(0);
    // The only XP came without a base, so the field is absent from the JSON altogether.
    EXPECT_THAT(record.Print(), testing::AllOf(HasSubstr(R"("version":3)"), testing::Not(HasSubstr("baseXp"))));
    // The record goes only when the host says that it took it. A refusal, an empty or broken reply
    // and silence all leave it for another attempt.
    EXPECT_EQ(Progress().TryGetNativeSessionEnd().has_value(), !GetParam().IsAccepted);
    EXPECT_EQ(Log.TakeErrors().size(), GetParam().IsLogged ? 1u : 0u);
}
// A refusal and an empty reply are ordinary answers and log nothing, while broken JSON and silence
// each log one error. The session completes in all five cases.
INSTANTIATE_TEST_SUITE_P(Replies, SessionHandoffTest,
                         testing::Values(HostReply{R"({"accepted":true})", true}, HostReply{R"({"accepted":false})"},
                                         HostReply{""}, HostReply{"{oops", false, true}, HostReply{{}, false, true}));

TEST_F(SessionTest, AfterTwoQuestsTheSurveyComesFirstAndTooHardAsksWhy) {
    Launch();
    // Two different instance ids are published, since they are also what the survey reports as the
    // session's quests.
    for (const auto* id : {"one", "two"}) Publish(QuestCompletedSignal{{.QuestType = QuestType::Choice, .QuestInstanceId = id}});
    Publish(SessionQuitRequestedSignal{});
    Step();
    Tap("difficulty-tracker-continue-button");
    EXPECT_THAT(Host->TrackedAs("kivoworld_survey_submit"), IsEmpty()) << "nothing is chosen yet";

    // The third option is the one for too hard. It leads to a second question, so the session must
    // not complete yet.
    Answer(2);
    EXPECT_EQ(TextOf("difficulty-tracker-text"), "What made it hard?");
    EXPECT_EQ(Host->CompletedSessions, 0);
    Answer(3);
    RunUntil([&] { return Host->CompletedSessions == 1; });

    EXPECT_EQ(Host->TrackedAs("kivoworld_survey_submit").at(0)["difficulty_rating"].Text(), "TOO_HARD");
    const Json reason = Host->TrackedAs("kivoworld_survey_reason_submit").at(0);
    EXPECT_EQ(reason["kivoworld_survey_reason"].Text(), "DIDNT_KNOW_WHAT_TO_DO");
    EXPECT_EQ(reason["kivoworld_quests"].Print(), R"(["one","two"])");
}

TEST_F(SessionTest, AnAnswerCountsOnceAndTheSurveyGoesWithACancelledLeave) {
    Launch();
    for (const auto* id : {"one", "two"}) Publish(QuestCompletedSignal{{.QuestType = QuestType::Choice, .QuestInstanceId = id}});
    Publish(XpEarnedSignal{5, std::nullopt});  // whoever has earned something hears the sound fade
    // The expected number is a running total: the first round brings it to 1, and the second, with
    // a survey shown anew, to 2.
    for (const std::size_t answers : {1u, 2u}) {
        Publish(SessionQuitRequestedSignal{});
        Step();
        Answer(1);
        // A second press on the button just after the answer must not submit it again.
        Tap("difficulty-tracker-continue-button");
        EXPECT_EQ(Host->TrackedAs("kivoworld_survey_submit").size(), answers);
        // Resetting the queue cancels the leave, which has to take the survey with it and leave
        // the session open.
        Get<IWorldLevelIncreasedPresentationQueue>().ResetForCourse();  // while the sound fades
        Step(2);
        EXPECT_FALSE(Shows("difficulty-tracker-text"));
    }
    EXPECT_EQ(Host->CompletedSessions, 0);
}

TEST_F(SessionTest, TheCelebrationWaitsForTheToastAndTakesPlaceInTheTown) {
    Launch();
    // Starts away from the town, so the celebration has to travel there first.
    GoTo(SceneId::Cafe);
    Step(2);
    const auto& quits = Collect<SessionQuitRequestedSignal>();
    Publish(EndSessionDialogueSignal{});
    Publish(QuestToastPreviewRequestedSignal{NpcKey::Sollo});
    // Two seconds on, the toast still holds the celebration back, so no change of place has begun.
    Run(2);
    EXPECT_FALSE(Get<ISceneCompositionManager>().IsTransitioning());

    RunUntil([&] {
        // The curtain counts as closed only when it exists, has been laid out with some height and
        // is nearly opaque. By then the town must be the current place.
        const auto curtain = FindElement("session-completion-curtain");
        return curtain && curtain->WorldBounds().Height > 0 && curtain->Resolved().Opacity > 0.9f;
    });
    EXPECT_EQ(Get<ISceneCompositionManager>().CurrentSceneId(), SceneId::Overworld);
    EXPECT_THAT(quits, IsEmpty());
    RunUntil([&] { return Host->CompletedSessions == 1; });
    ASSERT_EQ(quits.size(), 1u);
    // The celebration faded the sound itself, and the flag tells the way out not to wait for a
    // second fade.
    EXPECT_TRUE(quits[0].AudioAlreadyFaded);
}

TEST_F(SessionTest, APreviewPutsTheWorldBackAndLetsARealCompletionFollow) {
    Launch();
    auto& visibility = Get<IUiVisibilityCoordinator>();
    // Hidden beforehand to show that the preview restores what it found and does not simply make
    // everything visible.
    visibility.SetVisible(UiElement::QuestButton, false);
    Get<IQuestCompletePresentationQueue>().Preview();
    Run(1);
    EXPECT_FALSE(Shows("top-hud-bar") || Shows("friendship-button"));
    // A real completion arrives during the preview. It has to wait until the interface is back,
    // and only then may it end the session.
    Publish(EndSessionDialogueSignal{});

    RunUntil([&] { return visibility.IsVisible(UiElement::Hud); });
    EXPECT_FALSE(visibility.IsVisible(UiElement::QuestButton));
    EXPECT_FALSE(Shows("session-completion-overlay"));
    EXPECT_EQ(Host->CompletedSessions, 0);
    RunUntil([&] { return Host->CompletedSessions == 1; });
}
