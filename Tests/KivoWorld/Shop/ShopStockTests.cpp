/*
 * Checks what the shops have for sale and what an order spoken at the counter does with it. Offer
 * replaces the catalogue, from which the shop manager draws a stock of at most six things for each
 * shop, and quest requirements then force items and descriptors into that stock. The speaking
 * extension reads the same stock, both to judge an order and to tell the recogniser which words to
 * expect. Expected errors are taken from the log inside a test, because the destructor fails it
 * for any that are left.
 */
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryBank.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Shop/IShopManager.h"
#include "Shop/ShopCatalog.h"
#include "Speaking/ISpeakingExerciseExtension.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

// The world with the bank of its days, and catalogues of the test's own.
struct ShopStockTest : WorldFixture {
    using Keys = std::vector<std::string>;
    const Keys TenThings{"coffee", "tea", "juice", "cake", "bread", "apple", "soup", "flan", "fish", "eggs"};

    ShopStockTest() { Launch(); }
    ~ShopStockTest() override { EXPECT_THAT(Log.TakeErrors(), IsEmpty()); }

    IShopManager& Shops() { return Get<IShopManager>(); }
    // Replaces every shop at once, so a shop that the new catalogue doesn't name has nothing to
    // sell afterwards.
    void Offer(ShopCatalog::ItemMap catalog) { Get<ShopCatalog>().Replace(std::move(catalog)); }
    Keys Stock(const std::string& shop) {
        Keys keys;
        for (const auto& item : Shops().GetItemsForSale(shop)) keys.push_back(item.Key);
        return keys;
    }
    Keys CoffeeDescriptors() {
        Keys keys;
        // Only for use while "coffee" is on sale in "stall", as the item found is read without a
        // check.
        for (const auto& descriptor : Shops().TryGetForSaleItem("stall", "coffee")->Descriptors) keys.push_back(descriptor.Key);
        return keys;
    }
};

TEST_F(ShopStockTest, EachCatalogueDrawsAtMostSixAnewAndSkipsWhatTheBankLacks) {
    std::set<std::string> everSold;
    // If all ten are equally likely, one draw of six misses a given thing with a chance of 0.4,
    // and forty draws all miss it with about 1 in 10^16, so the test does not fail by bad luck.
    for (int draw = 0; draw < 40; ++draw) {
        Offer({{"stall", TenThings}});
        const Keys stock = Stock("stall");
        EXPECT_THAT(std::set(stock.begin(), stock.end()), SizeIs(6));
        everSold.insert(stock.begin(), stock.end());
    }
    EXPECT_THAT(everSold, SizeIs(10));

    // The bank has no "moon", so two things are sold and the third is reported.
    Offer({{"cart", {"tea", "moon", "flan"}}});
    EXPECT_THAT(Stock("cart"), UnorderedElementsAre("tea", "flan"));
    EXPECT_THAT(Stock("stall"), IsEmpty());
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("ShopManager: catalog item 'moon' is not in the inventory bank; skipping"));
}

TEST_F(ShopStockTest, WhatQuestsNeedIsInStockWhereverItIsListedAlsoAfterAReload) {
    const ShopCatalog::ItemMap catalog{{"stall", TenThings}, {"cart", {"pizza"}}};
    Offer(catalog);
    // Exactly six, as many as a shop holds, so chance has no place left in the stock. "flower" is
    // in no catalogue and must be passed over without an error.
    const Keys needed{"coffee", "tea", "juice", "cake", "bread", "apple"};
    for (const auto& key : needed) Shops().EnsureQuestItems({{key, {}}, {"flower", {}}});
    // The catalogue is offered again after each round, so the first round checks the stock as it
    // was changed on the spot and the others check it as drawn anew.
    for (int reload = 0; reload < 5; ++reload, Offer(catalog)) {
        EXPECT_THAT(Stock("stall"), testing::UnorderedElementsAreArray(needed));
        EXPECT_THAT(Stock("cart"), ElementsAre("pizza"));
    }

    // The last item in the stock is the one that has to go when all are required, so it is
    // remembered for the expected message.
    const std::string last = Stock("stall").back();
    Shops().EnsureQuestItems({{"soup", {}}});
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("ShopManager: all items in 'stall' are required; kicking '" + last + "' to make room for 'soup'"));

    Shops().ReleaseQuestItems({{"soup", {}}});
    EXPECT_THAT(Stock("stall"), Contains("soup")) << "until its place is needed";
    // Soup is no longer required, so it gives way without an error and the stock is the needed six
    // again.
    Shops().EnsureQuestItems({{last, {}}});
    EXPECT_THAT(Stock("stall"), testing::UnorderedElementsAreArray(needed));
}

TEST_F(ShopStockTest, AnItemIsSoldWithTheDescriptorsThatItsQuestsCheck) {
    Offer({{"stall", {"coffee"}}});
    // The capitals show that names of descriptors are compared without regard to case.
    const QuestItemRequirement bySize{"coffee", {"SIZE"}}, byMilk{"coffee", {"milk"}}, anyCoffee{"coffee", {}};
    // Equal requirements are counted one by one, so it takes two releases to be rid of them.
    Shops().EnsureQuestItems({byMilk, byMilk});
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("milk"));
    // A requirement that names no descriptor asks for the item as the bank has it, with all of
    // them.
    Shops().EnsureQuestItems({anyCoffee});
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("size", "milk"));
    // bySize was never asked for, and releasing it must not disturb the others. One byMilk
    // remains, so "milk" stays.
    Shops().ReleaseQuestItems({anyCoffee, byMilk, bySize});
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("milk")) << "one of two equal requirements is left";
    Shops().EnsureQuestItems({bySize});
    // The order is the same as when all are sold, although milk was asked for before size.
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("size", "milk"));
    Shops().ReleaseQuestItems({byMilk});
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("size"));

    Shops().ReleaseQuestItems({bySize});
    // The bank knows no colour for coffee, so the item falls back to all its descriptors and the
    // mismatch is logged.
    Shops().EnsureQuestItems({{"coffee", {"color"}}});
    EXPECT_THAT(CoffeeDescriptors(), ElementsAre("size", "milk"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("has none of the descriptors quests check on 'coffee'")));
}

TEST_F(ShopStockTest, ASpokenNameFindsItsItemAndAnExactKeyWins) {
    // Emptied first, so that no catalogue names things that the next bank lacks.
    Offer({});
    Get<InventoryBank>().Replace({{"ice_cream", {"ice_cream", {}}}, {"pea", {"pea", {}}}, {"peas", {"peas", {}}}});
    Offer({{"stall", {"ice_cream", "pea", "peas"}}});
    // Spaces around the name are dropped, those inside match the underscore, case is ignored and
    // one final "s" may go. "PEAS" still finds "peas", because the exact key is tried before the
    // singular, while "ice" is only a part of a name and "ice_creamss" has one "s" too many.
    const std::pair<const char*, const char*> cases[] = {
        {" Ice Creams ", "ice_cream"}, {"PEAS", "peas"}, {"Pea", "pea"}, {"ice", ""}, {"ice_creamss", ""}, {"", ""}};
    for (const auto& [name, key] : cases) {
        const auto* item = Shops().TryGetForSaleItem("stall", name);
        EXPECT_EQ(item ? item->Key : "", key) << name;
    }
}

TEST_F(ShopStockTest, AnOrderIsGrantedOnlyIfItFitsTheStock) {
    Offer({{"stall", {"coffee", "bread"}}, {"cart", {"flan"}}});
    // Coffee is now sold by size alone. An order must therefore give the size, and milk is not on
    // the menu.
    Shops().EnsureQuestItems({{"coffee", {"size"}}});
    auto& orders = Get<ISpeakingExerciseExtension>();
    auto& inventory = Get<IInventoryManager>();
    const NodeMetadata counter{.NodeName = "order", .Headers = {{"shop", {"stall"}}}};

    const std::pair<const char*, const char*> rejected[] = {
        {"|size=large", "concluded success but its payload '|size=large' could not be parsed"},
        {"flan", "chose 'flan', which is not for sale in 'stall'"},
        {"coffee|milk=with", "for 'coffee' had invalid descriptors 'coffee|milk=with' (missing descriptor (size))"},
        {"coffee|size=large,hat=red",
         "for 'coffee' had invalid descriptors 'coffee|size=large,hat=red' (unknown descriptor (hat))"}};
    for (const auto& [payload, reason] : rejected) {
        // False sends the dialogue down its fallback branch, and the log gives the reason.
        EXPECT_FALSE(orders.OnConcluded(counter, {.ConclusionIndex = 0, .ConclusionPayload = payload}));
        EXPECT_THAT(Log.TakeErrors(),
                    ElementsAre("Shop order on node 'order' " + std::string(reason) + "; taking the fallback branch"));
    }
    // Neither of these is judged as an order: the first did not conclude with success and the
    // second has no shop in its headers. Both pass, but nothing is granted.
    EXPECT_TRUE(orders.OnConcluded(counter, {.ConclusionIndex = -1, .ConclusionPayload = "bread"}));
    EXPECT_TRUE(orders.OnConcluded({}, {.ConclusionIndex = 0, .ConclusionPayload = "bread"}));
    EXPECT_EQ(inventory.OwnedVariantCount(), 0);

    // The plural finds "coffee". The milk is known to the bank but not sold today, so it is left
    // out of what is granted, unlike "hat", which is unknown and spoils the whole order.
    EXPECT_TRUE(orders.OnConcluded(counter, {.ConclusionIndex = 0, .ConclusionPayload = "Coffees|size=large,milk=with"}));
    EXPECT_TRUE(inventory.HasOwnedVariant("coffee", {{"size", "large"}}));
    EXPECT_FALSE(inventory.HasOwnedVariant("coffee", {{"milk", "with"}})) << "milk isn't on today's menu";
}

TEST_F(ShopStockTest, TheRecogniserExpectsTheWordsOfTodaysMenu) {
    Offer({});
    auto bank = Get<InventoryBank>().Items();
    // Put into the bank without a line of text for its name, so that it can be sold but gives no
    // word to expect.
    bank["moon"] = {"moon", {}};
    Get<InventoryBank>().Replace(bank);
    Offer({{"stall", {"coffee", "moon"}}});
    Shops().EnsureQuestItems({{"coffee", {"size"}}});

    std::set<std::string> hints;
    // A node without a shop adds no hints.
    Get<ISpeakingExerciseExtension>().AddRecognitionHints({}, hints);
    EXPECT_THAT(hints, IsEmpty());
    Get<ISpeakingExerciseExtension>().AddRecognitionHints({.NodeName = "order", .Headers = {{"shop", {"stall"}}}}, hints);
    // The name of the coffee and the values of its size. Words for milk are absent because it is
    // not on the menu, and the moon is left out with an error.
    EXPECT_THAT(hints, UnorderedElementsAre("Café", "grande", "pequeño"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("no line 'item_name_moon' for a recognition hint on node 'order'")));
}

}  // namespace
