/*
 * Plays the onboarding story as a new learner and checks where it stands through the session's
 * step key and the tracked checkpoints. One test goes through the whole story in a single visit.
 * The other spreads it over several visits that share a data folder, so each has to resume at the
 * step where the one before stopped. The step methods of FirstVisit must be called in story order,
 * because each expects the screen as the previous one left it.
 */
#include "Camera/ICameraController.h"
#include "Onboarding/IOnboardingSession.h"
#include "Player/Playthrough.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Support/TemporaryFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// A new learner's visit, with one method for each step.
struct FirstVisit : Playthrough {
    // The options are appended to the start command, so "--data x" gives "world --from new --data
    // x".
    explicit FirstVisit(const std::string& options = "") : Playthrough("world --from new " + options) { LeaveConversation(); }

    void Answer(std::initializer_list<const char*> answers) {
        for (const char* answer : answers) Choose(answer);
    }
    // Continues through a dialogue of any length. The text is looked for before each Continue, so
    // the last line is itself continued past before the panel has to disappear. lastLine must be
    // the beginning of a text that does get shown while the loop runs.
    void FinishWith(const std::string& lastLine) {
        for (bool isLast = false; !isLast;) {
            Wait(0.5);
            // Value() gives the match as a bool, so a line that has not come yet means another
            // round and not a failed test.
            isLast = testing::Value(Texts(), testing::Contains(testing::StartsWith(lastLine)));
            Continue();
        }
        UntilGone("dialogue-panel");
    }

    void MeetKivo() {
        Tap("Kivo");
        Answer({"¡Hola, Kivo!", "¡Sí, vamos!"});
        FinishWith("Talk to the neighbours");
    }
    void HelpTheNeighbours() {
        Tap("Horvik");
        Answer({"¿Qué pasa?", "¡Un café!", "¡Necesitamos*"});
        FinishWith("¡Buena idea!");
        Tap("Bramwell");
        Answer({"¡Sí, claro!", "¡Los dos!"});
        FinishWith("¡Muchas gracias!");
        // Follows both conversations. The next one opens by itself, which is why AdmireTheCafe
        // starts with an answer.
        Tap("Unlock");
    }
    void AdmireTheCafe() {
        Choose("¡Qué bonita!");
        FinishWith("Ahora habla con Mirra");
    }
    void AcceptTheErrand() {
        Tap("Mirra");
        Choose("¡Sí, claro!");
        FinishWith("¡Gracias!");
    }
    // The first tap enters the building, the second addresses the person inside. Both ways of
    // ordering begin here.
    void WalkUpToTheBarista() {
        Tap("La cafetería");
        Tap("CafeShopkeeper");
    }
    void OrderAloud() {
        WalkUpToTheBarista();
        Choose("¡Muy bien!");
        SayInTalk("Un café pequeño con leche, por favor");
    }
    // Gives by choices what OrderAloud says in one sentence. Either way the talk ends up where
    // BringTheCoffee can answer "¡Gracias!".
    void OrderWithoutSpeaking() {
        WalkUpToTheBarista();
        Answer({"I can't speak*", "Un café*", "Grande*"});
    }
    // Begins while the talk with the barista is still open, so it must directly follow one of the
    // two orders.
    void BringTheCoffee() {
        Choose("¡Gracias!");
        FinishWith("¡De nada!");
        // The coffee has to be in hand before the learner leaves, or there would be nothing to
        // give to Mirra.
        Until("item-sprite-button");
        Tap("menu-top-bar__back-button");
        Tap("Mirra");
        Continue();
        GiveItem();
        Choose("¡De nada!");
        FinishWith("Eres muy amable");
    }
    void SayGoodbye() {
        Answer({"¡Gracias, Kivo!", "Sí, un poco más."});
        FinishWith("Tap anything");
    }

    std::string Step() { return Service<IOnboardingSession>().StepKey(); }
    // Index and name in the order of tracking: index 1 with the name "intro" becomes "1 intro".
    std::vector<std::string> Checkpoints() const {
        std::vector<std::string> checkpoints;
        for (const auto& event : Tracked("kivoworld_checkpoint"))
            checkpoints.push_back(
                fmt::format("{} {}", event["kivoworld_checkpoint_index"].Integer(), event["kivoworld_checkpoint_name"].Text()));
        return checkpoints;
    }
};

TEST(TutorialTests, ANewLearnerPlaysItFromTheGreetingToTheGoodbye) {
    FirstVisit game;
    game.MeetKivo();
    game.HelpTheNeighbours();
    game.AdmireTheCafe();  // Kivo speaks without a tap, here and at the end
    game.AcceptTheErrand();
    game.OrderAloud();
    game.BringTheCoffee();
    game.SayGoodbye();
    // ElementsAre compares the whole list, so a checkpoint that is missing, repeated or out of
    // order fails.
    EXPECT_THAT(game.Checkpoints(),
                ElementsAre("1 intro", "2 townsfolk_introduced", "3 accept_onboarding_topical_horvik_coffee",
                            "4 complete_onboarding_topical_horvik_coffee", "5 accept_onboarding_topical_bramwell_food",
                            "6 complete_onboarding_topical_bramwell_food", "7 cafe_revealed", "8 mirra_sent",
                            "9 accept_onboarding_transactional_mirra_coffee", "10 complete_onboarding_transactional_mirra_coffee",
                            "11 complete"));
    // The coffee was given away, so its button must be gone.
    EXPECT_THAT(game.Touchable(), testing::Not(testing::Contains("item-sprite-button")));
}

TEST(TutorialTests, ItGoesOnWhereTheLastVisitEnded) {
    // Declared before the visits so that it outlives them all; what one visit saves is there for
    // the next.
    const TemporaryFolder data;
    const auto visit = [&](const std::string& step, const std::function<void(FirstVisit&)>& play) {
        FirstVisit game("--data " + data.Path);
        // A failed ASSERT leaves only this lambda: the visit is not played, but the later ones
        // still run.
        ASSERT_EQ(game.Step(), step);
        play(game);
        game.Wait(0.1);  // for the save
    };
    // A visit in which nothing is done must not move the story on.
    visit("intro", [](FirstVisit&) {});
    visit("intro", [](FirstVisit& game) {
        game.MeetKivo();
        // This visit starts at "intro" again, yet "1 intro" must not be tracked a second time.
        EXPECT_THAT(game.Checkpoints(), ElementsAre("2 townsfolk_introduced"));
    });
    visit("townsfolk_introduced", &FirstVisit::HelpTheNeighbours);
    visit("cafe_revealed", [](FirstVisit& game) {
        // Kivo awaits whoever comes out of a building, and is in his close-up before the town can be seen.
        game.Tap("La cafetería");
        game.Until("greeting-indicator-card");
        game.Wait(1);  // the way out opens when the cover has lifted
        game.Tap("menu-top-bar__back-button");
        game.Until("Overworld");
        while (game.Service<ISceneCompositionManager>().IsTransitioning()) game.Wait(0.1);
        // Checked in the first moment after the scene transition, since any further wait would
        // give a late camera movement time to finish unnoticed.
        EXPECT_EQ(game.Service<ICameraController>().CurrentState(), CameraState::FocusedOnObject);
        EXPECT_FALSE(game.Service<ICameraController>().IsTransitioning());
        game.AdmireTheCafe();
        game.AcceptTheErrand();
    });
    // Takes the silent way of ordering, as the other test speaks.
    visit("mirra_sent", [](FirstVisit& game) {
        game.OrderWithoutSpeaking();
        game.BringTheCoffee();
        game.SayGoodbye();
    });
    // The finished session still has a step key, "complete", but is no longer active.
    visit("complete", [](FirstVisit& game) { EXPECT_FALSE(game.Service<IOnboardingSession>().IsActive()); });
}

}  // namespace
