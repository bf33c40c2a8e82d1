/*
 * Checks that quest, item, inventory and score changes published during a conversation are held
 * back and released as PostDialogue signals once it ends. The fixture builds a small scope with
 * the world signals, the manager and a fake presentation queue, and its subscribers turn each
 * released signal into a word. The fake writes into the same list, so one comparison covers both
 * what came out and in which order.
 */
#include "Composition/Signals/WorldSignals.h"
#include "Dialogue/PostDialogueManager.h"
#include "Injection/Scope.h"
#include "Loop/Loop.h"
#include "Records/EnumNames.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NotedPresentations final : IWorldLevelIncreasedPresentationQueue {
    std::vector<std::string> Noted;
    CancelSource Course;

    bool IsAttentionBlocked() const override { return false; }
    CancelToken PresentationToken() const override { return Course; }
    void Enqueue(const PostDialogueWorldScoreChangedSignal&) override { Noted.emplace_back("present"); }
    // The new source is in place before the old one is cancelled, so anything that reacts to the
    // cancellation by asking for PresentationToken already gets the new course's token.
    void ResetForCourse() override { std::exchange(Course, CancelSource()).Cancel(); }
    Task<> PresentAttentionAsync(Presentation present, CancelToken token) override { return present(token); }
    Task<> PresentPromptAsync(std::function<bool()>, Presentation present, bool, CancelToken token) override {
        return present(token);
    }
};

struct PostDialogueTest : testing::Test {
    Loop Frames;
    NotedPresentations Presentations;
    std::vector<std::string>& Released = Presentations.Noted;
    // Declared last and therefore destroyed first, while the list and the fake queue that its
    // handlers write to still exist.
    OwnedScope World = Scope::New();

    PostDialogueTest() {
        AddWorldSignals(*World);
        World->RegisterInstance(Presentations).As<IWorldLevelIncreasedPresentationQueue>();
        // No test asks the scope for the manager, so it must come into being with the scope to
        // hear the first signal.
        World->Register<PostDialogueManager>().Eager();
        World->Build();
        On<PostDialogueQuestAcceptedSignal>(
            [this](const auto& signal) { Released.push_back("accepted " + signal.Definition.QuestKey); });
        On<PostDialogueQuestCompletedSignal>([this](const auto&) { Released.emplace_back("completed"); });
        On<PostDialogueItemGrantedSignal>([this](const auto&) { Released.emplace_back("item"); });
        On<PostDialogueInventoryListChangedSignal>([this](const auto&) { Released.emplace_back("inventory"); });
        On<PostDialogueQuestListChangedSignal>(
            [this](const auto& signal) { Released.push_back(fmt::format("{} quests", signal.Quests.size())); });
        On<PostDialogueWorldScoreChangedSignal>([this](const auto& signal) {
            Released.push_back(fmt::format("score {} {}", signal.Score, EnumName(signal.DialogueNpcKey)));
        });
    }

    template <class Signal>
    void On(std::function<void(const Signal&)> handler) {
        World->Get<ISubscriber<Signal>>().Subscribe(*World, std::move(handler));
    }
    template <class Signal>
    void Publish(const Signal& signal) {
        World->Get<IPublisher<Signal>>().Publish(signal);
    }
    void Accept(const std::string& questKey) {
        QuestAcceptedSignal accepted;
        accepted.Definition.QuestKey = questKey;
        Publish(accepted);
    }
    // The entries are blank, as the tests tell lists apart by size alone.
    void List(std::size_t quests) { Publish(QuestListChangedSignal{std::vector<QuestEntry>(quests)}); }
};

// Publishes in an order unlike the expected one, so the result can't simply follow arrival. Of the
// two lists only the later is released: sizes 1 and 2 give a single "2 quests".
TEST_F(PostDialogueTest, ChangesWaitForTheEndOfTheConversationAndComeInAFixedOrder) {
    Publish(DialogueStartedSignal{NpcKey::Mirra});
    Publish(WorldScoreChangedSignal{.Score = 10});
    Publish(InventoryListChangedSignal{});
    List(1);
    Publish(ItemGrantedSignal{});
    Publish(QuestCompletedSignal{});
    Accept("a");
    List(2);
    EXPECT_THAT(Released, IsEmpty());

    Publish(DialogueCanceledSignal{});
    EXPECT_THAT(std::exchange(Released, {}),
                ElementsAre("accepted a", "completed", "item", "2 quests", "inventory", "score 10 Mirra", "present"));
    // With no conversation open the score passes straight through, and the speaker is None again
    // rather than Mirra.
    Publish(WorldScoreChangedSignal{.Score = 20});
    EXPECT_THAT(Released, ElementsAre("score 20 None", "present"));
}

TEST_F(PostDialogueTest, AConversationThatASubscriberOpensHoldsTheRest) {
    On<PostDialogueQuestAcceptedSignal>([this](const auto& signal) {
        // Only "a" opens a second conversation. If "b" did so too, the list behind it would still
        // be held after the second completion.
        if (signal.Definition.QuestKey == "a") Publish(DialogueStartedSignal{});
    });
    Publish(DialogueStartedSignal{});
    Accept("a");
    Accept("b");
    List(2);
    Publish(DialogueCompletedSignal{});
    EXPECT_THAT(Released, ElementsAre("accepted a"));
    Publish(DialogueCompletedSignal{});
    EXPECT_THAT(Released, ElementsAre("accepted a", "accepted b", "2 quests"));
}

TEST_F(PostDialogueTest, ANewCourseDropsWhatWasHeldButTheLists) {
    Publish(DialogueStartedSignal{NpcKey::Mirra});
    Accept("a");
    List(1);
    Publish(WorldScoreChangedSignal{.Score = 10});
    // The initial score discards the held acceptance and the score of 10, while the list survives.
    // No "present" follows an initial score.
    Publish(WorldScoreChangedSignal{.Score = 3, .IsInitialForCourse = true});
    Publish(DialogueCompletedSignal{});
    EXPECT_THAT(Released, ElementsAre("score 3 Mirra", "1 quests"));
}

TEST_F(PostDialogueTest, EverySubscriberEndsOnTheLatestQuestList) {
    On<PostDialogueQuestAcceptedSignal>([this](const auto&) { List(2); });
    On<PostDialogueQuestListChangedSignal>([this](const auto& signal) {
        if (signal.Quests.size() == 2) List(3);
    });
    std::vector<std::size_t> seenLast;
    // Subscribed after the handler that publishes 3 from within the delivery of 2. Delivering 3 on
    // the spot could show this subscriber 3 before 2 and leave it on the older list.
    On<PostDialogueQuestListChangedSignal>([&](const auto& signal) { seenLast.push_back(signal.Quests.size()); });
    Publish(DialogueStartedSignal{});
    List(1);
    Accept("a");
    Publish(DialogueCompletedSignal{});
    EXPECT_THAT(seenLast, ElementsAre(2, 3));
}

}  // namespace
