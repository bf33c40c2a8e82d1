/*
 * Checks the shop menu from the request to the closed screen. A request goes into
 * IShopMenuRequestQueue, the menu picks it up in a later frame, and its opening and closing are
 * announced as the start and the end of a dialogue. Announced records these as brackets, so a
 * string such as "()(" gives the whole history and says that one menu is open now.
 */
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Elements/LabelElement.h"
#include "Elements/ScrollViewElement.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Shop/ShopModalView.h"

namespace {

struct ShopMenuTest : WorldFixture {
    std::string Announced;  // "(" for each start and ")" for each end

    ShopMenuTest() {
        // Comes before Launch, so that the interface is there when the world starts.
        UseInterface();
        Launch();
        Get<ISubscriber<DialogueStartedSignal>>().Subscribe(World(), [this](const auto&) { Announced += '('; });
        Get<ISubscriber<DialogueCanceledSignal>>().Subscribe(World(), [this](const auto&) { Announced += ')'; });
    }
    ~ShopMenuTest() override { EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty()); }

    void Request(const char* shopKey) { Get<IShopMenuRequestQueue>().Request(shopKey); }
    Element& Root() { return FindObject("ShopMenu")->Find<Document>()->Root(); }
    // Empty while no menu shows.
    std::string Title() {
        // A request is not shown at once, so some frames pass before the screen is read.
        Step(3);
        return Root().Resolved().Display == DisplayStyle::None ? "" : Root().Find<LabelElement>("shop-title")->Text();
    }
};

TEST_F(ShopMenuTest, TheLatestRequestReplacesTheMenuAndEitherButtonClosesIt) {
    Request("cafe");
    // An empty key is ignored and does not replace the request that waits.
    Request("");
    EXPECT_EQ(Title(), "La cafetería");
    Request("restaurant");
    // Both requests come before the next frame, so the restaurant is never opened: the cafe ends,
    // the mart starts, and "()(" has no pair for it.
    Request("mart");
    EXPECT_EQ(Title(), "El mercado");
    EXPECT_EQ(Announced, "()(");

    // Each button adds the missing ")" and each new request another "(", which takes "()(" to
    // "()()(" and then to "()()()(".
    for (const char* button : {"shop-back-button", "shop-continue-button"}) {
        Tap(*FindElement(button));
        EXPECT_EQ(Title(), "") << button;
        Request("cafe");
        EXPECT_EQ(Title(), "La cafetería");
    }
    EXPECT_EQ(Announced, "()()()(");
    EXPECT_EQ(Root().Find<ScrollViewElement>("shop-list")->Content().InnerChildren().size(), 6u);
}

TEST_F(ShopMenuTest, AMenuThatIsCalledOffIsAnnouncedAndDropsTheOneThatWaits) {
    const std::function<void()> endings[] = {[&] { Publish(DialogueCancelRequestedSignal{}); },
                                             [&] { Publish(NarrelProjectRegistryChangedSignal{}); }};
    for (const auto& end : endings) {
        Request("cafe");
        Step(3);
        // Waits behind the open cafe menu. The ending must both close the cafe and drop this one,
        // so the queue is empty afterwards.
        Request("mart");
        end();
        Step(3);
        // Emptied while it is compared, so each ending is judged by its own brackets.
        EXPECT_EQ(std::exchange(Announced, ""), "()");
        EXPECT_FALSE(Get<IShopMenuRequestQueue>().TryConsume());
    }

    Request("cafe");
    // Nobody pressed a button here, but the start still needs its end, or the rest of the world
    // would go on believing in a conversation.
    FindObject("ShopMenu")->Destroy();
    Step(3);
    EXPECT_EQ(Announced, "()") << "also when the screen goes";
}

TEST_F(ShopMenuTest, AHintClosesOnAScrollOrAPressAndTextWithoutHintsIsPlain) {
    // Every row has a name with a hint and a description of two tokens without one. Thirty of them
    // give the list something to scroll.
    std::vector<ShopItemData> rows(30, {{{.Token = "Pan", .HintText = "bread"}}, {{.Token = "Muy "}, {.Token = "rico"}}});
    // A row without a description must have the name as its only child and no empty second part.
    rows[1].DescriptionText.clear();
    FindObject("ShopMenu")->Find<ShopModalView>()->Show("Menú", "Go", rows);
    Step(3);
    const auto list = Root().Find<ScrollViewElement>("shop-list");
    const auto& shown = list->Content().InnerChildren();
    EXPECT_EQ(shown[1]->InnerChildren().size(), 1u);
    // Tokens without hints are joined into one label, "Muy " and "rico" becoming "Muy rico",
    // instead of one element for each token.
    const auto& plain = dynamic_cast<LabelElement&>(*shown[0]->InnerChildren()[1]->InnerChildren().at(0));
    EXPECT_EQ(plain.Text(), "Muy rico");
    EXPECT_TRUE(plain.HasClass("shop-item__plain"));

    const auto hint = Root().Find<HintPopup>("hint-popup");
    // The two ways to close a hint: scrolling the list under it, and pressing somewhere else.
    const std::function<void()> closings[] = {[&] { list->SetOffset(20); }, [&] { Tap(*FindElement("shop-title")); }};
    for (const auto& close : closings) {
        Tap(*shown[2]->InnerChildren()[0]->InnerChildren().at(0));
        EXPECT_TRUE(hint->IsShowing());
        close();
        Step(2);
        EXPECT_FALSE(hint->IsShowing());
    }
}

}  // namespace
