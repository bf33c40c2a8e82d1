#include "Dialogue/DialogueSignals.h"
#include "Dialogue/IDialogueManager.h"
#include "Identity/IUserCredentialsStore.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "PlayerState/PlayerStateService.h"

#include <mutex>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What the backend has heard. Its threads may still write when the test is over.
struct HeardActions {
    std::mutex Lock;
    std::vector<Json> Bodies;
};

struct WorldActionTest : QuestFixture {
    static constexpr const char* ActionsPath = "/v1/kivoworld/users/7/actions/";

    void SetUp() override {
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
        for (const Json& body : std::exchange(Heard->Bodies, {}))
            actions.push_back(body["type"].Text() + ' ' + body["payload"]["questId"].Text());
        return actions;
    }
    void Do(const std::string& quest) {
        Publish(AcceptQuestDialogueSignal{quest});
        Publish(CompleteQuestDialogueSignal{quest, "full"});
    }
    QuestState StateOf(const std::string& quest) {
        const auto list = List();
        const auto entry = std::ranges::find(list, quest, &QuestEntry::QuestKey);
        return entry == list.end() ? QuestState::None : entry->State;
    }
    std::int64_t Xp() const { return Get<IPlayerStateReader>().Current()->LearnerState->TotalXp; }
    std::size_t CompletionsToldToHost() const { return Host->SentAs("KivoWorldActivityMessage.QuestCompleted").size(); }

    const std::shared_ptr<HeardActions> Heard = std::make_shared<HeardActions>();
};

TEST_F(WorldActionTest, WhatWasDoneInTroubleIsThereOnceAtTheNextLaunch) {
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
        EXPECT_EQ(Xp() - xp, 20) << trouble;
        EXPECT_EQ(CompletionsToldToHost(), ++done) << trouble;
    }
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());
}

TEST_F(WorldActionTest, OnlyABackendThatStaysAwayEndsTheVisit) {
    Launch();
    Backend.SetMood({.Status = 500, .Path = ActionsPath, .Times = 3});
    Do("song_for_sollo");
    WaitForQuestActions();
    EXPECT_EQ(StateOf("song_for_sollo"), QuestState::Completed);
    EXPECT_THAT(Host->AbortReasons(), IsEmpty());

    Backend.SetMood({.Status = 500, .Path = ActionsPath});
    Do("hat_for_sorra");
    RunUntil([this] { return !Host->AbortReasons().empty(); });
    EXPECT_THAT(Host->AbortReasons(), ElementsAre("serviceError"));
}

TEST_F(WorldActionTest, WhatTheLearnerDoesOvertakesWhatTheAppDoesForItself) {
    Backend.SetMood({.DelaySeconds = 0.3, .Path = ActionsPath});
    Start();
    RunUntil([this] { return Host->HasEntered; });
    Do("song_for_sollo");
    WaitForQuestActions();
    const auto heard = TakeHeard();
    EXPECT_THAT(heard, testing::IsSupersetOf({"quest_accepted song_for_sollo", "quest_completed song_for_sollo"}));
    EXPECT_THAT(heard.back(), testing::StartsWith("quest_acquired"));
}

TEST_F(WorldActionTest, AnActionIsSentForItsOwnLearnerOnly) {
    Launch();
    TakeHeard();
    Backend.SetMood({.Status = 429, .Path = ActionsPath, .Times = 1});
    Do("song_for_sollo");
    RunUntil([this] {
        return std::ranges::any_of(Log.TakeAll(), [](const auto& line) { return line.contains("the next try follows"); });
    });
    Get<IUserCredentialsStore>().Clear();
    WaitForQuestActions();
    EXPECT_THAT(TakeHeard(), IsEmpty()) << "after a logout";
    End();

    Backend.GetLearners().Add(8, "other");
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
    Log.TakeErrors();
}

TEST_F(WorldActionTest, ATaskIsNotOfferedAgainWhileItsAnswerIsAwaited) {
    Launch();
    Get<IJournalManager>().SetValue("$met_bramwell", true);  // or he would introduce himself first
    const auto asked = [this] { return Get<IDialogueManager>().StartNpcDialogue(NpcKey::Bramwell).Current().Node.NodeName; };
    EXPECT_EQ(asked(), "bramwell_asks");
    Backend.SetMood({.DelaySeconds = 0.5, .Path = ActionsPath});
    Publish(AcceptQuestDialogueSignal{"bread_for_mirra"});
    EXPECT_THAT(asked(), testing::AllOf(testing::Ne("bramwell_asks"), testing::Ne("")));
    WaitForQuestActions();
    EXPECT_EQ(asked(), "bramwell_waits");
}

}  // namespace
