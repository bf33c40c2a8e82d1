// The word-sort game as a learner meets it: by invitation, and with nothing but drags.
#include "Player/Playthrough.h"
#include "Server/LocalBackend.h"

#include <set>

#include <gmock/gmock.h>

namespace {

// The invitation is one of his bits of small talk.
void AcceptRusksInvitation(Playthrough& game) {
    for (int talks = 0; talks < 6; ++talks) {
        game.Wait(2);  // the camera goes back
        game.Tap("Rusk");
        game.Until("dialogue-panel");
        game.Wait(2);
        if (std::ranges::any_of(game.Texts(), [](const auto& text) { return text.contains("Mis palabras"); })) break;
        game.LeaveConversation();
    }
    game.Choose("¡Sí, vamos a jugar!");
    game.Tap("dialogue-continue-button");
    game.Until("WordSort");
}

// Drags a word of food that can be reached into the bin. Where all lie beneath others, it moves one of those aside.
void SortOneWord(Playthrough& game) {
    const std::set<std::string> food{"pan", "leche", "queso", "huevo", "sopa", "arroz", "pollo", "manzana", "tomate"};
    const Json look = game.Look();
    for (const Json& thing : look["touchable"].Items())
        if (food.contains(thing["text"].Text()))
            return game.Play(Json(Json::Object{{"drag", thing["id"]}, {"to", "Bin"}}).Print());
    game.Play(R"({"drag": "WordToken", "to": "Bin", "within": 2})");
}

}  // namespace

TEST(WordSortPlayTests, RuskInvitesTheLearnerWhoWinsAndIsBackInTown) {
    Playthrough game("world --from veteran");
    game.BeginDayWith({"bread_for_mirra"});  // his own quests would come before any small talk
    AcceptRusksInvitation(game);
    game.Wait(2);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"La comida", "0 / 9"}));

    while (std::ranges::count(game.Touchable(), "results-dismiss-button") == 0) {
        SortOneWord(game);
        game.Wait(1.5);
    }
    EXPECT_THAT(game.Texts(), testing::Contains("Great job!"));
    game.Tap("results-dismiss-button");
    game.Until("Overworld");
    game.Wait(2);
    game.Tap("Rusk");
    game.Until("dialogue-panel");
}
