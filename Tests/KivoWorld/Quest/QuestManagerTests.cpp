/*
 * Checks how quest definitions, states, holds, the journal and the inventory together decide which
 * quests are listed. Definitions go in through Initialize or AddDefinitions, and Report then
 * applies a patch as the backend would give it. The outcome is read from the latest
 * QuestListChangedSignal, as short text through Shown or as entries through List. A quest must be
 * defined before its state is reported.
 */
#include "Dialogue/DialogueSignals.h"
#include "Inventory/IInventoryManager.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Quest/QuestFixture.h"

namespace {

using testing::ElementsAre;

struct QuestManagerTest : QuestFixture {
    void SetUp() override { Launch(); }
};

TEST_F(QuestManagerTest, ACharacterOffersItsQuestsInTurnAndThenItsChats) {
    // Three quests belong to Mirra, since "MIRRA" is the same giver, and she offers one at a time.
    // b comes before c although c was given first, and the chat a waits for both. The list itself
    // keeps the order of the definitions.
    Quests().Initialize({Quest("a", "mirra", QuestType::Choice), Quest("c"), Quest("b", "MIRRA"), Quest("d", "sollo")});
    EXPECT_EQ(Shown(), "b Acquired, d Acquired");
    Report("b", "completed");
    EXPECT_EQ(Shown(), "c Acquired, b Completed, d Acquired");
    Report("c", "completed");
    EXPECT_EQ(Shown(), "a Acquired, c Completed, b Completed, d Acquired");
    // Chats are left out of the count: c, b and d make 3. For the same reason Mirra has no
    // Acquired quest here, although a is shown as Acquired.
    EXPECT_EQ(Quests().GetQuestCount(), 3);
    EXPECT_EQ(Quests().GetQuestCount(QuestState::Acquired, NpcKey::Mirra), 0);
    // The journal mirrors the quest as numbers that scripts can compare: 3 for Completed and 1 for
    // Full, the result that Report gives with a completion.
    EXPECT_TRUE(Get<IJournalManager>().Compare("$quest_state__b == 3 && $quest_result__b == 1"));

    Quests().AddDefinitions({Quest("e")});
    EXPECT_EQ(Shown(), "c Completed, b Completed, d Acquired, e Acquired") << "a chat gives way to a new quest";
    Quests().RemoveDefinitions({Quest("e")});
    Report("a", "accepted");
    Quests().AddDefinitions({Quest("e")});
    EXPECT_EQ(Shown(), "a Accepted, c Completed, b Completed, d Acquired") << "unless it has been accepted";
}

TEST_F(QuestManagerTest, HeldQuestsAreHiddenAndComeBackAsTheBackendKnowsThem) {
    // The hold comes before the definitions, so it has to be remembered by key until the quest
    // turns up. With a held, Mirra offers b instead.
    Quests().SetQuestHeld("a", true);
    Quests().Initialize({Quest("a"), Quest("b"), Quest("c", "sollo")});
    Report("c", "completed");
    EXPECT_EQ(Shown(), "b Acquired, c Completed");
    // This hold hides the whole list, completed quests included. Sollo still counts as having
    // nothing held back, because c is done.
    Quests().SetAvailabilityHeld(true);
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(Quests().HasHeldQuest(NpcKey::Mirra));
    EXPECT_FALSE(Quests().HasHeldQuest(NpcKey::Sollo));

    Quests().SetQuestHeld("a", false);
    Quests().SetAvailabilityHeld(false);
    // With a free again it takes its turn first, and b, offered in the meantime, steps back.
    EXPECT_EQ(Shown(), "a Acquired, c Completed");
}

TEST_F(QuestManagerTest, AScriptCanDeferAQuestAndMarkItsSourceAsSeen) {
    Quests().Initialize({Quest("a", "mirra", QuestType::Read)});
    // Writing 0 to the state variable withdraws the offer. The empty AddDefinitions brings no
    // quest, but has the manager work out the list again.
    Get<IJournalManager>().SetValue("$quest_state__a", 0.0f);
    Quests().AddDefinitions({});
    EXPECT_EQ(Shown(), "");

    Report("a", "accepted");
    EXPECT_EQ(List().at(0).Substate, QuestSubstate::Gather);
    // The variable's name is built from the quest key. Setting it is enough to move the accepted
    // quest from Gather to Return, with no patch in between.
    Get<IJournalManager>().SetValue("$a_observed", true);
    EXPECT_EQ(List().at(0).Substate, QuestSubstate::Return);
}

TEST_F(QuestManagerTest, AnErrandTurnsBackOnceTheLearnerCarriesItsItem) {
    auto errand = Quest("a", "mirra", QuestType::Transactional);
    // The item is spelled "Bread" here and "bread" in the inventory, and the two must match. The
    // substate follows the inventory both ways, so losing the item sends the learner back to
    // Gather.
    errand.ItemKeys = {"Bread"};
    Quests().Initialize({errand});
    Report("a", "accepted");
    EXPECT_EQ(List().at(0).Substate, QuestSubstate::Gather);
    Get<IInventoryManager>().GrantVariant("bread", {});
    EXPECT_EQ(List().at(0).Substate, QuestSubstate::Return);
    Get<IInventoryManager>().RevokeVariant("bread", {});
    EXPECT_EQ(List().at(0).Substate, QuestSubstate::Gather);
}

TEST_F(QuestManagerTest, ACompletionEndsTheCountOfRetries) {
    Quests().Initialize({Quest("a")});
    Publish(RetryQuestDialogueSignal{"a"});
    EXPECT_EQ(List().at(0).RetryCount, 1);
    // The signal alone raised the count to 1. This patch carries a count of 0, and the entry takes
    // it over.
    Report("a", "completed");
    EXPECT_EQ(List().at(0).RetryCount, 0);
}

TEST_F(QuestManagerTest, AListThatCausesAnotherIsHeardFirstByEverybody) {
    Quests().Initialize({});
    // This subscriber changes the list from within the list's own signal, and it is subscribed
    // first so that it hears the new list before the collector does. The check for an empty list
    // ends the chain, because holding availability yields an empty one.
    Get<ISubscriber<QuestListChangedSignal>>().Subscribe(World(), [this](const QuestListChangedSignal& list) {
        if (!list.Quests.empty()) Quests().SetAvailabilityHeld(true);
    });
    const auto& heard = Collect<QuestListChangedSignal>();
    Quests().AddDefinitions({Quest("a")});
    // The three are the empty list handed over on subscribing, the list with a, and the empty list
    // caused by the hold. Sent on the spot, the last would overtake the second for the collector.
    ASSERT_EQ(heard.size(), 3u);
    EXPECT_EQ(heard[1].Quests.size(), 1u);
    EXPECT_EQ(heard[2].Quests.size(), 0u);
}

TEST_F(QuestManagerTest, WrongCommandsAndPatchesAreLoggedAndChangeNothing) {
    // The second a is dropped with an error. b waits its turn behind a in state None, so
    // completing it is refused, while retrying it is ignored without a message.
    Quests().Initialize({Quest("a"), Quest("b"), Quest("a")});
    const auto& requests = Collect<QuestCompletionRequestedSignal>();
    Publish(AcceptQuestDialogueSignal{"z"});
    Publish(CompleteQuestDialogueSignal{"b", "full"});
    Publish(CompleteQuestDialogueSignal{"a", "well"});
    Publish(RetryQuestDialogueSignal{"b"});
    const QuestStateEntry entry{"a", "", "accepted", "", 0};
    // Naming the same quest twice makes the whole patch invalid, so even its first entry isn't
    // applied and a stays Acquired.
    const QuestStateSnapshot twice{{{entry, entry}}};
    EXPECT_FALSE(Quests().TryApplyServerPatch(&twice, Quest("a"), QuestState::Accepted, 0, false));

    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Encountered duplicate QuestKey (a)", "accept_quest called for unknown quest key 'z'",
                            "complete_quest called for quest 'b' in state None",
                            "complete_quest called with unknown result 'well' for quest 'a'",
                            testing::StartsWith("Ignored invalid server quest patch: ")));
    EXPECT_TRUE(requests.empty());
    EXPECT_EQ(Shown(), "a Acquired");
}

}  // namespace
