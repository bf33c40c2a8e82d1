// Rusk's coffee, from the errand to the thanks.
#include "Player/Playthrough.h"
#include "Quest/IQuestManager.h"
#include "Shop/IShopManager.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::Not;

// The constructor plays the errand's offer, so a test starts in the town with the quest accepted
// and no dialogue open. The helpers follow on from one another: Fetch begins in the town and ends
// in the café, BringToRusk needs the café and the ordered item, and BeThanked needs the right
// coffee handed over.
struct CoffeeErrand : Playthrough {
    CoffeeErrand() : Playthrough("world --from regular") {
        BeginDayWith({"coffee_for_rusk"});
        Tap("Rusk");
        Choose("¡Claro! Voy a la cafetería.");
        HearLastLine("¡Gracias! Grande*");
    }

    // Waits until the panel is gone as well, so that the next tap meets the town or the shop and
    // not the closing dialogue.
    void HearLastLine(const std::string& line) {
        Until(line);
        Continue();
        UntilGone("dialogue-panel");
    }
    // Takes one spoken turn per entry, so an order that leaves something open needs a further
    // entry to answer the question.
    void Order(std::initializer_list<const char*> turns) {
        for (const char* words : turns) SayInTalk(words);
        Choose("¡Gracias!");
        HearLastLine("¡De nada!*");
    }
    void Fetch(std::initializer_list<const char*> turns) {
        Tap("La cafetería");
        Tap("CafeShopkeeper");
        Choose("Sí, quiero pedir.");
        Order(turns);
    }
    void BringToRusk() {
        Tap("menu-top-bar__back-button");
        Tap("Rusk");
        Continue();
        GiveItem();
    }
    void BeThanked() {
        Choose("¡Buen provecho!");
        HearLastLine("¡Mil gracias!*");
        Wait(0.5);
        // The day holds this one quest, so a count of 1 means that it is done. The item button
        // must be gone too, as the coffee now belongs to Rusk.
        EXPECT_EQ(Service<IQuestManager>().GetQuestCount(QuestState::Completed), 1);
        EXPECT_THAT(Touchable(), Not(Contains("item-sprite-button")));
    }
};

TEST(ErrandTests, TheMenuIsReadTheCoffeeOrderedAloudCarriedOutAndGiven) {
    CoffeeErrand game;
    game.Tap("La cafetería");
    game.Until("¡Hola! ¿Te ayudo?");
    game.Tap("Menu");
    game.Tap("Café");
    game.Until("coffee");
    game.Tap("shop-back-button");

    game.Tap("greeting-indicator-card");
    game.Choose("¿Puedo ver la carta?");
    game.Continue();
    game.Until("Grande o pequeño, con leche o sin leche.");
    game.Tap("shop-continue-button");
    // The first sentence names the milk but no size, which takes a second turn. The other tests
    // say both at once.
    game.Order({"Un café con leche, por favor", "Grande"});
    game.Until("item-sprite-button");
    game.BringToRusk();
    game.BeThanked();
}

TEST(ErrandTests, WhoLeavesBeforeTheThanksNeedNotFetchAnotherCoffee) {
    CoffeeErrand game;
    game.Fetch({"Un café grande con leche"});
    game.BringToRusk();
    game.Until("¡Buen provecho!");
    // The learner walks out with the answer still on offer, after the coffee was given, and the
    // quest completes all the same.
    game.Tap("menu-top-bar__back-button");
    game.Until("TASK COMPLETED");
}

TEST(ErrandTests, TheWrongCoffeeMeansASecondTrip) {
    CoffeeErrand game;
    game.Fetch({"Un café grande sin leche"});
    game.BringToRusk();
    game.Choose("¡Perdón!");
    game.HearLastLine("No pasa nada.*");
    // The wrong coffee is used up but the quest stays accepted, which is why the same two steps
    // can simply be played again.
    EXPECT_EQ(game.Service<IQuestManager>().GetQuestCount(QuestState::Accepted), 1);

    game.Fetch({"Un café grande con leche"});
    game.BringToRusk();
    game.BeThanked();
}

TEST(ErrandTests, AnotherItemIsRefusedAndStaysWithTheLearner) {
    CoffeeErrand game;
    // Five of the cafe's nine other items are in stock, so one of these is.
    const std::pair<const char*, const char*> orders[] = {{"croissant", "Un cruasán"},
                                                          {"sandwich", "Un sándwich"},
                                                          {"churros", "Unos churros"},
                                                          {"cookie", "Una galleta"},
                                                          {"tea", "Un té con limón"}};
    // Takes the first of the five that the shop sells today. At most four of the nine items can be
    // out of stock, so the five listed here cannot all be missing.
    const auto* order = std::ranges::find_if(
        orders, [&](const auto& order) { return game.Service<IShopManager>().TryGetForSaleItem("cafe", order.first); });
    ASSERT_NE(order, std::end(orders));
    game.Fetch({order->second});
    game.BringToRusk();
    game.HearLastLine("Gracias, pero eso no es café.*");
    // The item button is still there after the refusal, unlike after the thanks.
    game.Until("item-sprite-button");
    EXPECT_EQ(game.Service<IQuestManager>().GetQuestCount(QuestState::Accepted), 1);
}

TEST(ErrandTests, WhoCannotSpeakOrdersWithCards) {
    CoffeeErrand game;
    game.Tap("La cafetería");
    game.Tap("CafeShopkeeper");
    for (const char* answer : {"No puedo hablar*", "Un café con leche grande*", "¡Gracias!"}) game.Choose(answer);
    game.HearLastLine("¡De nada!*");
    game.BringToRusk();
    game.BeThanked();
}

TEST(ErrandTests, WithoutPicturesTheCoffeeCanStillBeGiven) {
    CoffeeErrand game;
    game.Play(R"({"backend": {"status": 404, "path": "/pictures"}})");
    game.Fetch({"Un café grande con leche"});
    game.BringToRusk();
    game.BeThanked();
    // Each alone would also hold for an empty list, so the errors must first be shown to exist.
    EXPECT_THAT(game.TakeErrors(), testing::AllOf(Not(testing::IsEmpty()), testing::Each(testing::HasSubstr("sprite"))));
}

}  // namespace
