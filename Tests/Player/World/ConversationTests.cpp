/*
 * Plays conversations through the whole game with a scripted learner and reads the result off the
 * screen texts, the touchable names and the services. One test follows a talk from the first tap
 * to the town's return, the other switches the theme from the host while a panel is open.
 */
#include "Audio/Voices/ITtsService.h"
#include "Elements/Documents.h"
#include "Player/Playthrough.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::Not;

TEST(ConversationTests, ATappedCharacterSpeaksAndEveryWordAndAnswerCanBeTapped) {
    Playthrough game("world --from veteran");
    game.LeaveConversation();
    game.Tap("Copwell");
    game.Until("dialogue-option__button");
    game.Wait(0.5);
    EXPECT_GT(game.Service<ITtsService>().PlaybackTimeSeconds(), 0);

    // Copwell may open with either of two talks, so the hint, the answer and the last line are all
    // picked by the one on screen.
    const bool isAboutTheThief = testing::Value(game.Texts(), Contains("¿Es un pato?"));
    const std::string meaning = isAboutTheThief ? "I'm looking for" : "hello";
    game.Tap("hintable-text");
    game.Until(meaning);
    game.Choose(isAboutTheThief ? "¡No soy yo!" : "Sí, tengo hambre.");
    EXPECT_THAT(game.Texts(), Not(Contains(meaning)));
    game.Until(isAboutTheThief ? "*plumas." : "*Bramwell.");

    game.Continue();
    game.Wait(2);
    EXPECT_THAT(game.Touchable(), Contains("Copwell"));
}

TEST(ConversationTests, TheScreenFollowsTheHostsTheme) {
    Playthrough game("world --from veteran --dark");
    game.Until("dialogue-panel");
    EXPECT_TRUE(game.Service<Documents>().IsDark());
    game.Play(R"({"host": "light"})");
    EXPECT_FALSE(game.Service<Documents>().IsDark());
}

}  // namespace
