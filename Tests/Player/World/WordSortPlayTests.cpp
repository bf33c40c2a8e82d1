// The word-sort game as a learner meets it: by invitation, and with nothing but drags.
#include "Maths/Random.h"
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

// Drags a word of food into the bin. One that is missed lies mostly beneath others, so then any word is cleared away.
void SortOneWord(Playthrough& game) {
    const std::set<std::string> food{"pan", "leche", "queso", "huevo", "sopa", "arroz", "pollo", "manzana", "tomate"};
    const auto isFood = [&](const Json& token) { return food.contains(token["text"].Text()); };
    const auto tokensInSight = [&] {
        Json::List tokens = game.Look()["touchable"].Items();
        std::erase_if(tokens, [](const Json& thing) { return thing["name"].Text() != "WordToken"; });
        return tokens;
    };
    const auto sort = [&](const Json& token) {
        game.Play(Json(Json::Object{{"drag", token["id"]}, {"to", "Bin"}, {"seconds", 0.1}}).Print());
        game.Wait(0.8);
    };

    Json::List tokens = tokensInSight();
    if (const auto word = std::ranges::find_if(tokens, isFood); word != tokens.end()) {
        const Json id = (*word)["id"];
        sort(*word);
        tokens = tokensInSight();
        if (std::ranges::none_of(tokens, [&](const Json& token) { return token["id"] == id; })) return;
    }
    if (tokens.empty()) return game.Wait(0.5);
    sort(tokens[std::size_t(Random::Shared().Below(int(tokens.size())))]);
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
