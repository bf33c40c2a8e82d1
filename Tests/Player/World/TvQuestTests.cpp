/*
 * Plays one quest from its acceptance to its completion. The question comes up in a talk with
 * Tobbin, the answer is found in a television show, and a second talk takes it.
 */
#include "Player/Playthrough.h"

#include <gmock/gmock.h>

TEST(TvQuestTests, TheRightShowIsFoundAmongDistractorsAndItsNewsFinishesTheQuest) {
    Playthrough game("world --from veteran");
    game.BeginDayWith({"ducks_for_tobbin"});
    game.Tap("Tobbin");
    game.Choose("No lo sé*");
    game.Continue();
    game.Until("TASK ACCEPTED");

    game.Tap("quest-toast");  // leads to the mart
    game.Tap("Television");
    game.Until("Canal Cocina");
    // The first page to the left holds other news, so the right show is then two pages to the
    // right.
    game.Tap("pagination-controls__button-left");
    game.Until("Pero el sábado hace sol*");  // the show of another day's quest
    game.Tap("pagination-controls__button-right");
    game.Until("Canal Cocina");
    game.Tap("pagination-controls__button-right");
    game.Until("Y los patos comen maíz*");
    game.Tap("menu-top-bar__back-button--exit");
    game.UntilGone("tv-backdrop");

    game.Tap("menu-top-bar__back-button");
    game.Until("Overworld");
    game.Tap("Tobbin");
    game.Choose("Comen maíz.");
    game.Continue();
    game.Until("session-completion-title");
    EXPECT_THAT(game.Tracked("kivoworld_quest_complete"), testing::SizeIs(1));
}
