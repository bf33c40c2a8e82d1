/*
 * The first test checks the table of levels by itself; the others launch a world and apply scores
 * to it. SetUp subscribes to unlocks and score changes and writes both into one list, so that
 * their order can be compared too. Take empties that list, and SetUp takes the initial signal out,
 * so each test sees only what it has caused.
 */
#include "Common/Errors.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "PlayerState/PlayerStateService.h"
#include "WorldLevel/IWorldScoreManager.h"
#include "WorldLevel/WorldLevelDefinitions.h"
#include "WorldLevel/WorldLevelSignals.h"

#include <fmt/format.h>

namespace {

using testing::ElementsAre;

TEST(WorldLevelDefinitionsTest, ATableTurnsScoresIntoLevels) {
    WorldLevelDefinitions levels({});
    // Without a table there is no level to give, not even for a score of 0.
    EXPECT_THROW(levels.GetLevelForScore(0), InvalidOperation);
    // The same unlock stands at levels 0 and 2 in different case. The lookup below ignores case
    // and gives the later level, 2.
    std::vector<WorldLevelEntry> table{
        {0, 0, {{.UnlockId = "building_cafe"}}}, {1, 100, {}}, {2, 250, {{.UnlockId = "Building_Cafe"}}}};
    EXPECT_FALSE(levels.Apply(table)) << "the first table is no change";
    EXPECT_FALSE(levels.Apply(table));

    // A threshold belongs to the level it opens: 99.5 is still level 0, and 100 is level 1. Scores
    // beyond the last threshold stay on the last level.
    const std::pair<float, int> cases[] = {{0, 0}, {99.5f, 0}, {100, 1}, {249.5f, 1}, {250, 2}, {400, 2}};
    for (const auto& [score, level] : cases) EXPECT_EQ(levels.GetLevelForScore(score), level) << score;
    // Thresholds are clamped to the table, so -3 gives the 0 of the first level and 7 the 250 of
    // the last. Unlocks aren't clamped: outside the table there are none.
    EXPECT_EQ(levels.GetCumulativeThreshold(-3), 0);
    EXPECT_EQ(levels.GetCumulativeThreshold(7), 250);
    EXPECT_TRUE(levels.GetUnlocksAtLevel(-1).empty() && levels.GetUnlocksAtLevel(3).empty());
    EXPECT_EQ(levels.TryGetUnlockLevel("BUILDING_CAFE"), 2);

    // A difference in an unlock's details counts as a change, though the levels and thresholds are
    // the same.
    table[0].Unlocks[0].CurrencyAmount = 5;
    EXPECT_TRUE(levels.Apply(table));
}

// The backend's own table: a level for every 20 points. The learner comes with 30.
struct WorldLevelTest : WorldFixture {
    void SetUp() override {
        // Reads the members whenever it is applied, so a test can change ServedScore or Course and
        // then refresh.
        ChangePlayerState([this](Json& state) {
            state.Set("worldScore", ServedScore);
            state.Set("languageCourseProgression", Json(state["languageCourseProgression"]).Set("courseId", Course));
        });
        Launch();
        Get<ISubscriber<ContentUnlockedSignal>>().Subscribe(World(),
                                                            [this](const auto& signal) { Heard.push_back(signal.UnlockId); });
        Get<ISubscriber<WorldScoreChangedSignal>>().Subscribe(World(), [this](const WorldScoreChangedSignal& signal) {
            Heard.push_back(fmt::format("{} to {}, {} of {}{}", signal.PrevLevel, signal.Level, signal.LevelProgress,
                                        signal.LevelRequirement, signal.IsInitialForCourse ? ", initial" : ""));
        });
        // A score of 30 with 20 points to a level is level 1 with 10 points towards the next.
        EXPECT_THAT(Take(), ElementsAre("0 to 1, 10 of 20, initial"));
    }
    std::vector<std::string> Take() { return std::exchange(Heard, {}); }

    std::vector<std::string> Heard;
    float ServedScore = 30;
    std::string Course = "es-en";
};

TEST_F(WorldLevelTest, EachLevelGainedAnnouncesItsUnlocksBeforeOthersHearTheScore) {
    auto& score = Get<IWorldScoreManager>();
    auto& unlocks = Get<IWorldLevelUnlocks>();
    // What the learner had at launch is unlocked, but isn't news. An unknown id counts as locked.
    EXPECT_TRUE(unlocks.IsUnlocked("building_cafe") && !unlocks.ShouldReveal("building_cafe"));
    EXPECT_FALSE(unlocks.IsUnlocked("building_kivomart") || unlocks.IsUnlocked("building_moon"));

    // The same score is accepted, but isn't announced: the first entry below comes from 35.
    EXPECT_TRUE(score.ApplyServerScore(30));
    score.ApplyServerScore(35);
    // From 35 to 60 the learner passes level 2 and reaches level 3, so the unlocks of both are
    // announced, in the order of their levels, before the one change of score.
    score.ApplyServerScore(60);
    EXPECT_THAT(Take(), ElementsAre("1 to 1, 15 of 20", "building_kivomart", "building_bulletin_board", "character_yarro",
                                    "1 to 3, 0 of 20"));
    EXPECT_TRUE(unlocks.ShouldReveal("building_kivomart"));
    unlocks.MarkPresented("building_kivomart");
    EXPECT_FALSE(unlocks.ShouldReveal("building_kivomart"));

    // At 45 the learner is back on level 2, with 5 points beyond its 40. The character of level 3
    // is locked again, and so no longer waits to be revealed.
    score.ApplyServerScore(45);
    EXPECT_FALSE(unlocks.ShouldReveal("character_yarro"));
    EXPECT_THAT(Take(), ElementsAre("3 to 2, 5 of 20"));
}

TEST_F(WorldLevelTest, AScoreThatIsNoScoreChangesNothing) {
    for (const float bad : {-1.0f, NAN, INFINITY}) {
        EXPECT_FALSE(Get<IWorldScoreManager>().ApplyServerScore(bad));
        Get<IWorldScoreDebug>().SetScoreOverride(bad);
    }
    // Three bad values, each refused by both ways in, make six errors.
    EXPECT_EQ(Log.TakeErrors().size(), 6u);
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(WorldLevelTest, AnOverrideHidesTheBackendsScoreUntilItIsCleared) {
    // The override counts as a change of its own, down to level 0. The 450 that follows is stored
    // but not announced until the override is cleared, and then it comes as an initial score,
    // without unlocks.
    Get<IWorldScoreDebug>().SetScoreOverride(5);
    Get<IWorldScoreManager>().ApplyServerScore(450);
    EXPECT_EQ(Get<IWorldScoreManager>().GetScore(), 5);
    EXPECT_EQ(Get<IWorldScoreManager>().TryGetServerScore(), 450);
    Get<IWorldScoreDebug>().ClearScoreOverride();
    EXPECT_THAT(Take(), ElementsAre("1 to 0, 5 of 20", "0 to 10, 30 of 0, initial"));
}

TEST_F(WorldLevelTest, AReloadIsAGainUnlessTheCourseHasChanged) {
    const auto reload = [&] {
        Await(Get<IPlayerStateService>().Refresh()->WhenComplete());
        return Take();
    };
    EXPECT_THAT(reload(), ElementsAre());
    ServedScore = 40;
    EXPECT_THAT(reload(), ElementsAre("building_kivomart", "1 to 2, 0 of 20"));
    ServedScore = 60;
    Course = "fr-en";
    // Level 3 has unlocks, but in another course the score is a starting point and not a gain, so
    // none is announced. The previous level is still that of the old course.
    EXPECT_THAT(reload(), ElementsAre("2 to 3, 0 of 20, initial"));
}

}  // namespace
