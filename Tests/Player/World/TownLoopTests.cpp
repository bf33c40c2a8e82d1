// A day in the town as a learner plays it, from the launch to the host's word that the session is over.
#include "Player/Playthrough.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

namespace {

// Gives these answers as they are offered, and listens to the lines that follow the last.
void Converse(Playthrough& game, const std::vector<std::string>& answers, int lastLines) {
    for (const auto& answer : answers) game.Choose(answer);
    // The last answer is followed by lines without a choice, and each needs its own tap. With too
    // small a number the dialogue stays open and covers the town.
    for (int line = 0; line < lastLines; ++line) game.Continue();
}

void VisitFromTheList(Playthrough& game, const std::string& quest, const std::string& giver) {
    game.Tap("quest-button");
    game.Tap(quest);
    game.UntilGone("quest-panel");
    // The trip to the giver goes on after the panel has closed. A tap too early would miss, so the
    // giver must be touchable first.
    game.Wait(2);
    ASSERT_THAT(game.Touchable(), Contains(giver)) << "the trip brings the giver into view";
    game.Tap(giver);
}

// Whatever else the day offers is left out, so that these two finish it.
void BeginDayOfTwoQuests(Playthrough& game) { game.BeginDayWith({"bread_for_mirra", "song_for_sollo"}); }

// Returns a copy, so a state taken earlier keeps its values while the game plays on. The test
// relies on this to compare XP before and after.
LearnerState Learner(Playthrough& game) { return *game.Service<IPlayerStateReader>().Current()->LearnerState; }

}  // namespace

TEST(TownLoopTests, TwoQuestsBringALevelTheCelebrationAndTheSurveyAndAreThereAtTheNextLaunch) {
    const TemporaryFolder data;
    // Both launches use the same options and so the same data folder, which is how the second
    // finds what the first has saved.
    const std::string options = "world --from regular --platform iphone --safe-top 30 --safe-bottom 20 --data " + data.Path;
    LearnerState left;
    {
        // The inner block ends the first game before the second one opens the folder. The folder
        // and the learner's state are declared outside because they are needed after it.
        Playthrough game(options);
        BeginDayOfTwoQuests(game);
        game.Until("LEVEL 1");
        // Taken before the first quest, as the session's XP is checked further down as the
        // difference from this number.
        const auto xpBefore = Learner(game).TotalXp;

        VisitFromTheList(game, "Un pan para Mirra", "Bramwell");
        Converse(game, {"Buenos días.", "Prefiero el café.", "Claro que sí."}, 2);
        game.Until("TASK ACCEPTED");
        game.Tap("Mirra");
        Converse(game, {"Sí, es para ti.", "¿Cuántos panes quieres mañana?"}, 1);
        game.Tap("Bramwell");
        Converse(game, {"Quiere dos panes."}, 2);
        game.Until("TASK COMPLETED");
        game.Until("Hearts");
        game.Until("Your world got bigger!");
        EXPECT_THAT(game.Texts(), Contains("LEVEL 2"));
        game.Tap("Unlock");
        game.Until("El mercado");  // the mart has risen from its plot
        game.Wait(3);

        VisitFromTheList(game, "Una canción con Sollo", "Sollo");
        Converse(game, {"¿Qué música te gusta?", "Yo te ayudo.", "sol", "flor"}, 2);
        game.Until("session-completion-title");
        game.Tap("Just right");
        // The host must not hear of the end while the survey is still open. Choosing an answer is
        // not enough, only Submit sends it.
        EXPECT_THAT(game.Calls("onSessionCompleted"), testing::IsEmpty());
        // Read after both quests and before Submit, and compared whole with what the next launch
        // loads.
        left = Learner(game);
        game.Tap("Submit");
        game.Until("onSessionCompleted");

        const Json record = game.Messages("KivoWorldActivityMessage.SessionCompleted").at(0);
        EXPECT_EQ(record["tasksCompleted"].Number(), 2);
        EXPECT_EQ(record["totalTasks"].Number(), 2);
        EXPECT_EQ(record["xp"].Number(), double(left.TotalXp - xpBefore));
        EXPECT_EQ(game.Tracked("kivoworld_survey_submit").at(0)["kivoworld_quests"].Items().size(), 2u);
        EXPECT_THAT(game.TakeErrors(), testing::IsEmpty());
    }

    Playthrough game(options);
    BeginDayOfTwoQuests(game);
    game.Until("LEVEL 2");
    EXPECT_EQ(Learner(game), left);
    game.Tap("friendship-button");
    game.Until("friendship-score");
    EXPECT_THAT(game.Texts(), IsSupersetOf({"Bramwell", "Sollo"}));
    game.Tap("friendship-exit-button");
    game.Tap("quest-button");
    game.Until("quest-item--completed");
    // Completed quests go by another name in the list, so no plain item left to touch means that
    // nothing is open.
    EXPECT_THAT(game.Touchable(), Not(Contains("quest-item")));

    // Nothing is left to do, so the exit doesn't ask.
    game.Tap("menu-top-bar__back-button--exit");
    game.Until("onSessionCompleted");
}

TEST(TownLoopTests, TwoFingersPressNoButtons) {
    Playthrough game("world --from regular --seed 3");
    game.LeaveConversation();
    game.Wait(1);
    // All of these can be touched in the town at the start. A press on one of them would open
    // something or lead away and so take others off the screen, which the check at the end of each
    // round would notice.
    const std::vector<std::string> buttons{"quest-button", "friendship-button", "menu-top-bar__back-button", "question-indicator",
                                           "poi-pointing-card"};
    for (const auto& button : buttons) {
        std::string place;
        // The place is looked up anew for each button, since the drag of the round before has
        // moved the town and whatever hangs on it.
        for (const Json& thing : game.Look()["touchable"].Items())
            if (thing["name"].Text() == button && !thing["at"].IsAbsent()) place = thing["at"].Print();
        // An empty place would make the gestures below unreadable, so the test stops here.
        ASSERT_NE(place, "") << button;
        // Finger 1 is the second finger. Gestures without a number belong to the first, which is
        // down before the second lands and is lifted after it.
        const auto second = [&](const std::string& gesture) { game.Play("{\"" + gesture + "\": " + place + ", \"finger\": 1}"); };
        // It lands on the button and is lifted there, while the first moves the town.
        game.Play(R"({"down": [0.35, 0.62]})");
        second("down");
        game.Play(R"({"move": [0.3, 0.66]}
                     {"move": [0.25, 0.7]})");
        second("up");
        game.Play(R"({"up": [0.25, 0.7]}
                     {"wait": 1.5})");
        // By now the first finger has dragged from (0.35, 0.62) to (0.25, 0.7), and the wait has
        // given a wrongly pressed button time to act.
        EXPECT_THAT(game.Touchable(), IsSupersetOf(buttons)) << button;
    }
}
