#include "Flashcards/IVocabularyDeckSource.h"
#include "Journal/IJournalManager.h"
#include "Journal/WorldContextStore.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Quest/IQuestManager.h"
#include "WorldLevel/IWorldLevels.h"
#include "WorldLevel/IWorldScoreManager.h"

namespace {

// Mirra has given them all.
struct CountedQuests final : IQuestManager {
    std::vector<QuestState> States;

    int GetQuestCount() const override { return int(States.size()); }
    int GetQuestCount(QuestState state) const override { return int(std::ranges::count(States, state)); }
    // Any other giver gets 0, so the only personal thanks that can show up are those for Mirra.
    int GetQuestCount(QuestState state, NpcKey giver) const override { return giver == NpcKey::Mirra ? GetQuestCount(state) : 0; }

    void Initialize(const std::vector<QuestDefinition>&) override {}
    void AddDefinitions(const std::vector<QuestDefinition>&) override {}
    void RemoveDefinitions(const std::vector<QuestDefinition>&) override {}
    void SetAvailabilityHeld(bool) override {}
    void SetQuestHeld(const std::string&, bool) override {}
    bool HasHeldQuest(NpcKey) const override { return false; }
    std::optional<QuestState> TryApplyServerPatch(const QuestStateSnapshot*, const QuestDefinition&, QuestState, std::int64_t,
                                                  bool) override {
        return {};
    }
};

struct OneWordDeck final : IVocabularyDeckSource {
    void Clear() override {}
    // One word keeps the deck from being empty, so in these tests the flashcards fact depends on
    // the quests alone.
    std::vector<VocabularyPair> Words{{"pan", "bread", {}}};
    const std::vector<VocabularyPair>& Pairs() const override { return Words; }
    void SetEntries(const OrderedMap<std::string, KeywordPayload>*) override {}
};

struct WorldContextTest : WorldFixture {
    WorldContextTest() {
        // Has to be set before Launch, which builds the world with these registrations.
        Overrides = [](Scope& world) {
            world.Register<CountedQuests>().As<IQuestManager>();
            world.Register<OneWordDeck>().As<IVocabularyDeckSource>();
        };
        Launch();
    }
    // Each call makes a new store, so the facts reflect the quest states of that moment and the
    // given hour instead of the clock.
    JournalEntries Facts(int hour) { return World().Create<WorldContextStore>(Named<"hourOverride", int>{hour}).GetAll(); }
};

TEST_F(WorldContextTest, FactsFollowTheHourAndTheQuests) {
    // Both edges are covered: the day includes hours 7 and 18.
    for (const auto& [hour, name] : {std::pair(6, "early"), {7, "day"}, {18, "day"}, {19, "late"}})
        EXPECT_EQ(Facts(hour).Strings.at("$context__time_of_day"), name) << hour;

    using enum QuestState;
    const std::pair<std::vector<QuestState>, std::string> cases[] = {
        {{}, ""},
        {{Accepted}, "flashcards_available "},
        {{Acquired, Accepted}, "flashcards_available quests_available "},
        {{Completed}, "quests_complete thanks_any thanks_mirra "},
    };
    for (const auto& [states, expected] : cases) {
        Get<CountedQuests>().States = states;
        std::string holding;
        // Only facts that hold are joined, without their prefix, so an unexpected one fails the
        // comparison as well.
        for (const auto& [key, holds] : Facts(12).Bools)
            if (holds) holding += key.substr(std::string_view("$context__").size()) + " ";
        EXPECT_EQ(holding, expected);
    }
}

TEST_F(WorldContextTest, ABuildingIsRecentOnlyOnItsOwnLevelWhateverScriptsWrite) {
    auto& journal = Get<IJournalManager>();
    const auto& levels = Get<IWorldLevelDefinitions>();
    const int martLevel = levels.TryGetUnlockLevel(WorldLevelUnlockIds::KivoMart).value();
    // The level before, the unlocking one and the one after: the fact must hold on the middle one
    // alone.
    for (const int level : {martLevel - 1, martLevel, martLevel + 1}) {
        Get<IWorldScoreManager>().ApplyServerScore(levels.GetCumulativeThreshold(level));
        // The script claims true each time. On the outer levels the comparison still has to be
        // false, so the derived fact goes before the written one.
        journal.SetValue("$context__town_recent_mart", true);
        EXPECT_EQ(journal.Compare("$context__town_recent_mart == true"), level == martLevel) << level;
    }
}

}  // namespace
