// The word-sort game as a learner meets it: by invitation, and with nothing but drags.
#include "Player/Playthrough.h"
#include "Server/LocalBackend.h"

#include <set>

#include <gmock/gmock.h>

namespace {

// He invites the learner before any other small talk.
void AcceptRusksInvitation(Playthrough& game) {
    game.Tap("Rusk");
    game.Choose("¡Sí, vamos a jugar!");
    game.Tap("dialogue-continue-button");
    game.Until("WordSort");
}

// Drags a word of food into the bin.
void SortOneWord(Playthrough& game) {
    static const std::set<std::string> Food{"pan", "leche", "queso", "huevo", "sopa", "arroz", "pollo", "pasta", "pera"};
    const Json::List things = game.Look()["touchable"].Items();
    const auto word = std::ranges::find_if(things, [](const Json& thing) { return Food.contains(thing["text"].Text()); });
    if (word != things.end()) game.Play(Json(Json::Object{{"drag", (*word)["id"]}, {"to", "Bin"}, {"seconds", 0.1}}).Print());
    game.Wait(0.8);
}

}  // namespace

TEST(WordSortPlayTests, RuskInvitesTheLearnerWhoWinsAndIsBackInTown) {
    Playthrough game("world --from veteran");
    game.BeginDayWith({"bread_for_mirra"});  // his own quests would come before any small talk
    AcceptRusksInvitation(game);
    game.Wait(2);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"La comida", "0 / 9"}));

    while (std::ranges::count(game.Touchable(), "results-dismiss-button") == 0) SortOneWord(game);
    EXPECT_THAT(game.Texts(), testing::Contains("Great job!"));
    game.Tap("results-dismiss-button");
    game.Until("Overworld");
    game.Wait(2);
    game.Tap("Rusk");
    game.Until("dialogue-panel");
}
