/*
 * Drives the real tracking coordinator and compares the events it sends, written as lines of text.
 * The fixture is both the service that receives the events and the source of the world score, so
 * each call made on the coordinator comes back through Track into a list, which Take reads and
 * empties. The clock moves just when a test advances it, which makes every duration exact.
 */
#include "Camera/CameraState.h"
#include "Dialogue/DialogueMetadata.h"
#include "Lifecycle/ActivityLoadTrackingContext.h"
#include "Tracking/DifficultyTrackerTrackingEvent.h"
#include "Tracking/KivoWorldTrackingCoordinator.h"
#include "Tracking/TrackingService.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The coordinator takes the fixture, the load context and the clock in its constructor, so
// Tracking has to stay below Load, Time and the lists that Track writes to.
struct TrackingCoordinatorTest : testing::Test, ITrackingService, IWorldScoreManager {
    // One line for each event, without what all of them have in common: name key=value…
    void Track(const ITrackingEvent& event) override {
        std::string line = event.Name();
        // Properties that aren't text are printed as JSON, so a list appears as ["bread"].
        for (const auto& [key, value] : event.Properties().Members())
            if (key != "activity_uuid" && key != "kivoworld_client" && key != "kivoworld_environment")
                line += " " + key + "=" + (value.IsText() ? value.Text() : value.Print());
        // Removes the ten characters of the prefix wherever they occur, in values too:
        // kivoworld_quest_id=bread becomes quest_id=bread. KivoWorldActivity stays whole, since
        // the search is case-sensitive.
        for (std::size_t at; (at = line.find("kivoworld_")) != std::string::npos;) line.erase(at, 10);
        Lines.push_back(line);
        // Keeps the unshortened properties of the latest event, for checks on what the line leaves
        // out.
        Last = event.Properties();
    }
    float GetScore() const override { return 12.5f; }
    std::optional<float> TryGetServerScore() const override { return ServerScore; }
    int GetCurrentLevel() const override { return 2; }
    bool ApplyServerScore(float) override { return false; }

    std::vector<std::string> Take() { return std::exchange(Lines, {}); }
    // The scene comes first because a touch without a known scene is dropped. Take then discards
    // the events of the start itself.
    void StartSession() {
        Tracking.TrackSceneLoad({}, SceneId::KivoMart, 0);
        Tracking.TrackSessionStart();
        Take();
    }

    std::vector<std::string> Lines;
    Json Last;
    std::optional<float> ServerScore;
    Clocks Time;
    ActivityLoadTrackingContext Load{Time, "initial_activity_load"};
    KivoWorldTrackingCoordinator Tracking{*this, *this, Load, Time};
    QuestDefinition Bread{.QuestKey = "bread", .NpcKey = "Mirra", .QuestType = QuestType::Topical, .QuestInstanceId = "1"};
};

// The abort is sent at once, even before a session. The checkpoint waits and comes out behind
// quest_acquire although it was reported first, while the early accept and the early end leave no
// trace.
TEST_F(TrackingCoordinatorTest, WhatComesBeforeTheSessionWaitsOrIsDroppedAndNothingFollowsItsEnd) {
    Tracking.TrackCheckpoint("onboarding", 2, 0, "hello");
    Tracking.TrackQuestAcquire(Bread);
    Tracking.TrackQuestAccept(Bread);
    Tracking.TrackSessionEnd();
    Tracking.TrackAbort("serviceError");
    Time.Advance(0.25);
    Tracking.TrackSessionStart();
    Tracking.TrackQuestAcquire(Bread);
    Tracking.TrackWorldTap(CameraState::Default, true);  // no scene is known
    // Both durations are cut off, not rounded: 1.9995 s gives 1 second and 1999 ms, where rounding
    // would give 2 and 2000.
    Time.Advance(1.9995);
    Tracking.TrackSessionEnd();
    Time.Advance(5);
    // A session that has ended can't be started again: this call and the two after it add no line.
    Tracking.TrackSessionStart();
    Tracking.TrackAbort("offline");
    Tracking.TrackSceneLoad({}, SceneId::Cafe, 1);
    EXPECT_THAT(
        Take(),
        ElementsAre("launch", "error error_type=abort failure_reason=service_error",
                    "session_start engio_activity_id=KivoWorldActivity load_time_ms=250 load_context=initial_activity_load",
                    "quest_acquire quest_id=bread quest_type=topical world_character_name=mirra",
                    "checkpoint checkpoint_flow=onboarding checkpoint_flow_version=2 checkpoint_index=0 checkpoint_name=hello",
                    "session_end engio_activity_id=KivoWorldActivity duration_seconds=1 active_duration_ms=1999 "
                    "end_reason=activity_exit total_words_spoken=0"));
    // Neither the 0.25 s before the start nor the 5 s after the end count.
    EXPECT_NEAR(Tracking.SessionTimeTaken(), 2, 0.001);
}

TEST_F(TrackingCoordinatorTest, AModuleThatRunsForAMonthStillCountsUpwards) {
    Tracking.TrackSceneLoad({}, SceneId::KivoMart, 0);
    // Thirty days are 2,592,000,000 ms, more than a 32-bit int holds. The value has to stop at
    // 2147483647 instead of wrapping to a negative one.
    Time.Advance(30 * 86'400);
    Tracking.TrackSessionStart();
    Time.Advance(30 * 86'400);
    Tracking.TrackSessionEnd();
    const auto lines = Take();
    EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("load_time_ms=2147483647")));
    EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("active_duration_ms=2147483647")));
}

TEST_F(TrackingCoordinatorTest, ASpokenConversationCountsItsWordsUntilTheNextOneBegins) {
    StartSession();
    const int run = Tracking.TrackDialogueStart("order", {.QuestType = "Topical", .QuestKey = "bread", .QuestInstanceId = "1"});
    Tracking.TrackSpeakingPrompt(run);
    // A turn without words is reported as not_heard. It counts as a step but not as one in the
    // wrong language, even though the flag is false: hence num_steps=2 and wrong_language_steps=1
    // below.
    Tracking.TrackDialogueTurn(run, 0, false);
    Tracking.TrackDialogueTurn(run, 3, false);
    Tracking.TrackDialogueError(run, "closed");
    Time.Advance(0.5);
    // Starting another conversation ends the open one as unsuccessful after its 500 ms. From then
    // on its number is stale, so the turn with 5 words and the second end are ignored, and the
    // quest still reports 3 words.
    Tracking.TrackDialogueStart("chat", {.QuestType = "Shop"});
    Tracking.TrackDialogueTurn(run, 5, true);
    Tracking.TrackDialogueEnd(run, true);
    Tracking.TrackQuestComplete(Bread, QuestResult::Partial);
    const std::string turn = "speaking_turn dialogue_id=order quest_id=bread speaking_turn_index=";
    EXPECT_THAT(
        Take(),
        ElementsAre("dialogue_start dialogue_id=order dialogue_type=Topical quest_id=bread", turn + "1 state=prompted",
                    turn + "1 state=not_heard word_count=0", turn + "2 state=replied word_count=3 is_target_language=false",
                    "error error_type=parlavo failure_reason=closed dialogue_id=order",
                    "dialogue_end dialogue_id=order dialogue_type=Topical quest_id=bread total_words_spoken=3 num_steps=2 "
                    "wrong_language_steps=1 duration_ms=500 success=false",
                    "dialogue_start dialogue_id=chat dialogue_type=Shop",
                    "quest_complete quest_id=bread quest_type=topical world_character_name=mirra quest_result=partial "
                    "total_words_spoken=3"));
}

TEST_F(TrackingCoordinatorTest, TouchesNameTheirPlaceAndTheDialogueOnScreen) {
    StartSession();
    Tracking.SetDialogueCheckpoints("onboarding", 1, {{"intro", {4, "met"}}});
    Tracking.SetDialogue("intro", "Kivo");
    // Setting the same dialogue again must not repeat its checkpoint.
    Tracking.SetDialogue("intro", "Kivo");
    Tracking.TrackCharacterTap(NpcKey::Bramwell, CameraState::FocusedOnObject);
    // No option has the id 4, so this tap gives no event. The next one finds id 3 and reports its
    // line, "yes", as the target.
    Tracking.TrackDialogueOptionTap({{.Id = 3, .LineId = "yes"}}, 4);
    Tracking.TrackDialogueOptionTap({{.Id = 3, .LineId = "yes"}}, 3);
    // The variants come out sorted by key, color before size, because the map orders them. An
    // empty map leaves item_variant out altogether.
    Tracking.TrackItemReceive("hat", {{"size", "l"}, {"color", "red"}});
    Tracking.TrackItemReceive("tea", {});
    EXPECT_THAT(
        Take(),
        ElementsAre("checkpoint checkpoint_flow=onboarding checkpoint_flow_version=1 checkpoint_index=4 checkpoint_name=met",
                    "interaction screen=kivomart tap_target=bramwell action=character_tap state=focused_on_object "
                    "did_perform_action=true",
                    "interaction screen=dialogue tap_target=yes action=option_tap state=options "
                    "did_perform_action=true dialogue_id=intro world_character_name=kivo",
                    "item_receive item_id=hat item_variant=color=red,size=l", "item_receive item_id=tea"));
}

TEST_F(TrackingCoordinatorTest, EventsFromElsewhereGetTheCommonProperties) {
    // Generic events need a running session too; this one is dropped, not kept for later.
    Tracking.Track(DifficultyTrackerTrackingEvent::SurveyShown({"bread"}));
    EXPECT_THAT(Take(), IsEmpty());
    StartSession();
    // The event still carries the local score of 12.5, not this one. The day comes from
    // SetContentProgress, whose missing second value adds no property.
    ServerScore = 10;
    Tracking.SetContentProgress(3, std::nullopt);
    Tracking.Track(DifficultyTrackerTrackingEvent::SurveySubmitted("easy", {"bread"}));
    EXPECT_THAT(Take(),
                ElementsAre(R"(survey_submit difficulty_rating=easy quests=["bread"] world_score=12.5 world_level=2 day=3)"));
    EXPECT_THAT(Last["activity_uuid"].Text(), testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
}

}  // namespace
