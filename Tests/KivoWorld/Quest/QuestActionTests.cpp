/*
 * Sends quest signals through the running world to the test backend and compares three things: the
 * action bodies that went out, the signals that came back and the quest list that results. An
 * answered PUT leaves its body in Taken, and Settle waits for quiet before handing those bodies
 * over and emptying the store. Heard keeps the order in which chosen signals arrive. Mutex is
 * shared with the backend's side, so a test that holds it also holds back the answer.
 */
#include "Dialogue/DialogueSignals.h"
#include "Friendship/FriendshipSignals.h"
#include "Friendship/IFriendshipManager.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "PlayerState/ActionResponse.h"
#include "PlayerState/PlayerStateService.h"
#include "PlayerState/XpSignals.h"
#include "WorldLevel/WorldLevelSignals.h"

#include <mutex>

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

// Plays the first day's first quest against the real backend.
struct QuestActionTest : QuestFixture {
    static constexpr const char* Bread = "bread_for_mirra";
    static constexpr const char* ActionsPath = "/v1/kivoworld/users/7/actions/";

    void SetUp() override {
        // Set before Launch, so that actions sent while the world starts are recorded too. The
        // answer goes on unchanged. A request refused through SetMood leaves no record, which is
        // why a refused acceptance gives an empty Settle.
        Backend.Routes().Amend("PUT", "/v1/kivoworld/users/{0}/actions/{1}", [this](Json answer, const BackendCall& call) {
            const std::lock_guard lock(Mutex);
            Taken.push_back(Json::Parse(call.Body));
            return answer;
        });
        Launch();
    }
    // The list must already hold the bread quest, because the search result is dereferenced as it
    // is. The entry is returned as a copy, so call this again after a change.
    QuestEntry BreadEntry() {
        const auto list = List();
        return *std::ranges::find(list, Bread, &QuestEntry::QuestKey);
    }
    // The actions that the backend has answered, once all is quiet.
    std::vector<Json> Settle() {
        // Actions come first, because an answer can itself start a state load, which the next line
        // then waits out. The lock is taken last: held during the waits, it would keep the answers
        // from coming.
        WaitForQuestActions();
        RunUntil([&] { return Get<IPlayerStateReader>().Status().Phase != PlayerStatePhase::Loading; });
        const std::lock_guard lock(Mutex);
        // The exchange leaves Taken empty, so the next Settle returns just what was answered after
        // this one.
        return std::exchange(Taken, {});
    }
    template <class Signal>
    void Hear(std::string name) {
        Get<ISubscriber<Signal>>().Subscribe(World(), [this, name](const Signal&) { Heard.push_back(name); });
    }

    std::mutex Mutex;
    std::vector<Json> Taken;
    std::vector<std::string> Heard;
};

TEST_F(QuestActionTest, AQuestMovesWhenTheBackendAnswersAndIsAnnouncedAfterItsRewards) {
    // Clears away what the launch itself sent, so that the later counts hold the test's own
    // actions.
    Settle();
    {
        // While the test holds this lock the hook can't finish, so the answer stays out during the
        // three steps. That shows that the quest remains Acquired until the backend has spoken,
        // and that the second acceptance meets a pending request. The lock must go before Settle,
        // which takes it too.
        const std::lock_guard holdingTheAnswer(Mutex);
        Publish(AcceptQuestDialogueSignal{Bread});
        Publish(AcceptQuestDialogueSignal{Bread});
        Step(3);
        EXPECT_EQ(BreadEntry().State, QuestState::Acquired);
    }
    EXPECT_EQ(Settle().size(), 1u);
    EXPECT_EQ(BreadEntry().State, QuestState::Accepted);
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Ignored duplicate quest acceptance action for 'bread_for_mirra' while a request is pending"));

    Hear<XpChangedSignal>("total");
    Hear<XpEarnedSignal>("xp");
    Hear<FriendshipListChangedSignal>("friendship");
    Hear<WorldScoreChangedSignal>("score");
    Hear<QuestListChangedSignal>("list");
    Hear<QuestCompletedSignal>("completed");
    // A new subscriber can be handed the latest value at once, so what arrived while subscribing
    // is dropped before the order is measured.
    Heard.clear();
    Publish(CompleteQuestDialogueSignal{Bread, "Partial"});
    const auto sent = Settle().at(0);
    EXPECT_THAT(Heard, ElementsAre("total", "xp", "friendship", "score", "list", "completed"));
    EXPECT_EQ(BreadEntry().Result, QuestResult::Partial);
    EXPECT_THAT(sent["clientCreatedAt"].Text(), testing::MatchesRegex("....-..-..T..:..:..\\.[0-9]{7}\\+00:00"));
    // The comparison is on printed text, so it pins the order of the payload's keys as well as
    // their values. Whatever stands before courseId is left open.
    EXPECT_THAT(sent["payload"].Print(),
                EndsWith(R"("courseId":"es-en","learningLanguage":"es","fromLanguage":"en","questId":"bread_for_mirra",)"
                         R"("questInstanceId":"day-1-bread_for_mirra","questType":"topical","questResult":"partial"})"));

    // A second launch against the same backend shows what was really stored there: the completed
    // quest and a friendship score of 10. Since that state is already known, the new world has no
    // action to send.
    End();
    Launch();
    EXPECT_EQ(BreadEntry().State, QuestState::Completed);
    EXPECT_EQ(Collect<FriendshipListChangedSignal>().back().Entries.at(0).Score, 10);
    EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(QuestActionTest, ARefusedRetryIsSentOnceMoreButARefusedAcceptanceIsNot) {
    Settle();
    // One refusal is enough: were the acceptance sent again, the second attempt would get through
    // and be recorded.
    Backend.SetMood({.Status = 409, .Path = ActionsPath, .Times = 1});
    Publish(AcceptQuestDialogueSignal{Bread});
    EXPECT_THAT(Settle(), IsEmpty());
    EXPECT_EQ(BreadEntry().State, QuestState::Acquired);

    // Two retries with one refusal make three requests, of which two are answered and recorded.
    // Without the resend Settle would return one.
    Backend.SetMood({.Status = 409, .Path = ActionsPath, .Times = 1});
    Publish(RetryQuestDialogueSignal{Bread});
    Publish(RetryQuestDialogueSignal{Bread});
    // Checked before Settle, so the count goes up with the signals and doesn't wait for the
    // answers.
    EXPECT_EQ(BreadEntry().RetryCount, 2);
    EXPECT_EQ(Settle().size(), 2u);
    EXPECT_TRUE(BreadEntry().IsRetrying());
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
}

TEST_F(QuestActionTest, AQuestThatTheBackendWontHaveTakesItsQueuedActionsWithIt) {
    auto unknown = Quest("unknown");
    // With an instance id the quest does concern the backend, and this one is an id that it
    // doesn't know.
    unknown.QuestInstanceId = "never-served";
    Quests().Initialize({unknown});
    Publish(QuestAcceptanceRequestedSignal{unknown});
    Settle();
    auto errors = Log.TakeErrors();
    // Keeps the errors that start with "quest ", so that messages from elsewhere don't disturb the
    // count of two.
    std::erase_if(errors, [](const std::string& error) { return !error.starts_with("quest "); });
    EXPECT_THAT(errors,
                testing::AllOf(testing::SizeIs(2), testing::Each(testing::MatchesRegex("quest acquisition action '.*' failed"))));
}

TEST_F(QuestActionTest, WhatTheStateShowsIsNotSentAndANonsensicalScoreIsReadAnew) {
    auto bread = Quest(Bread, "bramwell");
    bread.QuestInstanceId = "day-1-bread_for_mirra";
    Publish(AcceptQuestDialogueSignal{Bread});
    Settle();
    // Reloads after the acceptance, so the player state itself now shows the quest as accepted.
    // The request below therefore has nothing new to tell the backend.
    Await(Get<IPlayerStateService>().Refresh()->WhenComplete());
    Publish(QuestAcceptanceRequestedSignal{bread});
    EXPECT_THAT(Settle(), IsEmpty());

    // Puts a world score of -1 into an otherwise normal patch. Such a patch can't be trusted as
    // the new state, so one fresh load is expected.
    Backend.Routes().Amend("PUT", "/v1/kivoworld/users/{0}/actions/{1}", [](Json answer, const BackendCall&) {
        return answer.Set("statePatch", Json(answer["statePatch"]).Set("worldScore", -1));
    });
    int loads = 0;
    // Subscribed after the first Refresh, whose own load must not be counted.
    Get<IPlayerStateReader>().OnStatusChanged().Subscribe(
        World(), [&](const PlayerStateStatus& status) { loads += status.Phase == PlayerStatePhase::Loading; });
    Publish(CompleteQuestDialogueSignal{Bread, "full"});
    Settle();
    EXPECT_EQ(loads, 1);
    Log.TakeErrors();
}

TEST_F(QuestActionTest, AnAnswerFromBeforeAReloadIsNotApplied) {
    const auto& completions = Collect<QuestCompletedSignal>();
    Publish(CompleteQuestDialogueSignal{Bread, "full"});
    // No step lies between the completion and this reload, so the answer belongs to the earlier
    // player context. The quest still ends as Completed because the reload brings that state, but
    // no QuestCompletedSignal is raised for it.
    Get<IPlayerStateService>().Refresh();
    Settle();
    EXPECT_THAT(Log.TakeErrors(), testing::Contains(EndsWith("its patch was not applied because the player context changed")));
    EXPECT_THAT(completions, IsEmpty());
    EXPECT_EQ(BreadEntry().State, QuestState::Completed) << "the state is read anew";
    EXPECT_EQ(Host->SentAs("KivoWorldActivityMessage.QuestCompleted").size(), 1u);
}

TEST_F(QuestActionTest, FriendshipFollowsTheBackendAndSkipsWhatMakesNoSense) {
    const auto& lists = Collect<FriendshipListChangedSignal>();
    auto& friendship = Get<IFriendshipManager>();
    friendship.ApplyServerPatch({{{"MIRRA", 3}, {"sollo", 2}, {"nobody", 1}}}, "a");
    // Patch "a" set Mirra to 3 and sollo to 2, with keys matched in any case. Here -1 is skipped,
    // so Mirra keeps 3, while 0 is a proper score that takes sollo off the list. One entry
    // remains.
    friendship.ApplyServerPatch({{{"mirra", -1}, {"sollo", 0}}}, "b");
    ASSERT_EQ(lists.back().Entries.size(), 1u);
    EXPECT_EQ(lists.back().Entries[0].DisplayName, "Mirra");
    EXPECT_EQ(lists.back().Entries[0].Score, 3);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Server returned unknown NPC key 'nobody'",
                                              "Server returned a negative friendship score for '$friendship__mirra'"));

    // The patches were applied straight to the manager and the backend never heard of them, so a
    // reload empties the list.
    Get<IPlayerStateService>().Refresh();
    Settle();
    EXPECT_THAT(lists.back().Entries, IsEmpty());
}

}  // namespace
