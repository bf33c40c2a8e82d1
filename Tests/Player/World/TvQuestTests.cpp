#include "Player/Playthrough.h"
#include "Server/LocalBackend.h"

#include <gmock/gmock.h>

TEST(TvQuestTests, TheRightShowIsFoundAmongDistractorsAndItsNewsFinishesTheQuest) {
    Playthrough game("world --from veteran");
    game.Host.Backend().Local()->ServeOnlyQuests({"ducks_for_tobbin"});
    game.LeaveConversation();
    game.Tap("Tobbin");
    game.Choose("No lo sé*");
    game.Tap("dialogue-continue-button");
    game.Until("TASK ACCEPTED");

    game.Tap("quest-toast");  // leads to the mart
    game.Tap("Television");
    game.Until("Canal Cocina");
    game.Tap("pagination-controls__button-left");
    game.Until("Pero el sábado hace sol*");  // the show of another day's quest
    game.Tap("pagination-controls__button-right");
    game.Until("Canal Cocina");
    game.Tap("pagination-controls__button-right");
    game.Until("Y los patos comen maíz*");
    game.Tap("menu-top-bar__back-button--exit");
    game.Play(R"({"gone": "tv-backdrop"})");

    game.Tap("menu-top-bar__back-button");
    game.Until("Overworld");
    game.Tap("Tobbin");
    game.Choose("Comen maíz.");
    game.Tap("dialogue-continue-button");
    game.Until("session-completion-title");
    EXPECT_THAT(game.Tracked("kivoworld_quest_complete"), testing::SizeIs(1));
}
