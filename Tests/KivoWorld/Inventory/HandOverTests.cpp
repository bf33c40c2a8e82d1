/*
 * Plays the two views in which an item changes hands: giving one in answer to dialogue options,
 * and being shown one just received. A test spawns a view, starts its presenter and keeps the
 * returned task, then uses taps, drags or time to see when and with what the task ends. The
 * inventory decides which option fits, so grants come before the offer.
 */
#include "Content/ContentServerResponse.h"
#include "Elements/ImageElement.h"
#include "Inventory/IGetItemPresenter.h"
#include "Inventory/IInventoryArt.h"
#include "Inventory/IInventoryManager.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Scene/SceneObject.h"
#include "UI/Inventory/GetItemView.h"
#include "UI/Inventory/GiveItemView.h"
#include "Widgets/GiveItemTutorialView.h"
#include "Widgets/IScreenVectaPanelProvider.h"

#include <fmt/format.h>

namespace {

using testing::ElementsAre;
using testing::StartsWith;

// The backend serves no pictures here, which must not keep an item from changing hands.
struct HandOverTest : WorldFixture {
    // The catalog is emptied after the launch, and the errors logged so far are dropped so that
    // tests can compare the remaining ones exactly.
    HandOverTest() {
        Launch();
        Get<IInventorySpriteCatalog>().SetEntries({});
        Log.TakeErrors();
    }
    // The name selects both the template and the component, so "GiveItem" must go with
    // GiveItemView or the dereference at the end meets a null. Extra fields are pasted behind the
    // type and have to start with a comma.
    template <class View>
    View& SpawnView(std::string_view name, std::string_view fields = "") {
        auto& object = Spawn(fmt::format(R"({{"name": "View", "components": [
            {{"type": "ScreenDocument", "template": "World/Documents/{0}.xml", "sheets": ["World/Styles/Inventory.css"], "sortingOrder": 110}},
            {{"type": "{0}View"{1}}}]}})",
                                         name, fields));
        Step();
        return *object.Find<View>();
    }
    // Ids count from 1 in the order of the texts, so an expected result is a position in the list.
    // An option whose text is exactly "flower" is offered as unavailable. The two steps let the
    // view appear before a test touches it.
    Task<std::optional<int>> Offer(GiveItemView& view, const std::vector<std::string>& texts, CancelToken token = {}) {
        std::vector<DialogueOption> options;
        for (const auto& text : texts) {
            auto& option = options.emplace_back();
            option.Id = int(options.size());
            option.Text = text;
            option.IsAvailable = text != "flower";
        }
        auto task = Get<IGiveItemPresenter>().RunAsync(Ref<IGiveItemView>(view), options, {}, std::move(token));
        Step(2);
        return task;
    }
    // An element that doesn't exist counts as hidden.
    bool IsShown(std::string_view name) {
        const auto element = FindElement(name);
        return element && element->IsShown();
    }
};

TEST_F(HandOverTest, TheOptionThatFitsTheCarriedItemIsTaken) {
    auto& view = SpawnView<GiveItemView>("GiveItem");
    // With empty hands the first "nothing" is taken without any touch, past the options that need
    // an item.
    EXPECT_EQ(Await(Offer(view, {"bread", "other", "nothing", "nothing"})), 3);

    Get<IInventoryManager>().GrantVariant("flower", {{"color", "blue"}});
    // The player carries a blue flower. An exact item beats an "other" listed earlier; a red
    // flower doesn't fit and "nothing" is passed over, which leaves " OTHER " despite its spaces
    // and capitals.
    const std::pair<std::vector<std::string>, int> cases[] = {{{"other", "Flower | color=blue"}, 2},
                                                              {{"flower|color=red", "nothing", " OTHER ", "other"}, 3},
                                                              {{"flower", "other"}, 2}};  // the first isn't available
    for (const auto& [options, expected] : cases) {
        const auto chosen = Offer(view, options);
        // The choice has to wait for the player, even though only one option can win.
        ASSERT_FALSE(chosen.IsDone());
        Tap(*FindElement("give-item-sprite"));
        EXPECT_EQ(Await(chosen), expected);
    }
    // A flower fits neither bread nor "nothing", so the offer ends by itself without a choice and
    // logs an error.
    EXPECT_EQ(Await(Offer(view, {"bread", "nothing"})), std::nullopt);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith("Give-item interaction on node")));

    CancelSource leaving;
    const auto left = Offer(view, {"other"}, leaving);
    leaving.Cancel();
    Step(3);
    EXPECT_TRUE(left.IsCancelled());
    EXPECT_FALSE(IsShown("give-item-sprite"));
}

TEST_F(HandOverTest, OnlyATapOrALongDragUpwardsGives) {
    auto& view = SpawnView<GiveItemView>("GiveItem");
    Get<IInventoryManager>().GrantVariant("bread", {});
    const Vector2 item{200, 140};
    // Ten pixels still make a tap. Of the drags, 130 upwards is enough and 100 is not, while 125
    // downwards shows that direction counts as well as length.
    for (const auto& [travel, gives] :
         {std::pair(Vector2(10, 0), true), {{60, 130}, true}, {{30, 100}, false}, {{0, -125}, false}}) {
        CancelSource leaving;
        const auto chosen = Offer(view, {"bread"}, leaving);
        Drag(item, item + travel);
        Run(0.5);
        EXPECT_EQ(chosen.IsDone(), gives) << travel.y;
        // A refused item is back in its place within half a second. Pointer positions grow upwards
        // and element bounds grow downwards, hence the subtraction.
        if (!gives) EXPECT_NEAR(FindElement("give-item-sprite")->WorldBounds().Centre().y, ScreenSize.y - item.y, 1);
        // Ends the offers that were refused, so the next case doesn't meet one still waiting.
        leaving.Cancel();
        Step(2);
    }
}

TEST_F(HandOverTest, TheGestureIsShownAfterThreeIdleSecondsAndAgainAfterAFailedAttempt) {
    auto& view = SpawnView<GiveItemView>("GiveItem");
    auto* hand = Get<IScreenVectaPanelProvider>().TryAcquireWidget<GiveItemTutorialView>();
    view.SetTutorial(hand);
    const auto isPlayingAfter = [&](float seconds) {
        Run(seconds);
        return hand->GetBool(GiveItemTutorialView::TutorialBoolName)->Get();
    };
    Get<IInventoryManager>().GrantVariant("bread", {});
    const auto chosen = Offer(view, {"bread"});
    // 2.5 seconds stay below the three, and one more passes them. The short drag below starts the
    // count again, so the same two checks hold after it.
    EXPECT_FALSE(isPlayingAfter(2.5));
    EXPECT_TRUE(isPlayingAfter(1));

    Drag({200, 140}, {200, 200});
    EXPECT_FALSE(isPlayingAfter(2.5));
    EXPECT_TRUE(isPlayingAfter(1));

    Tap(*FindElement("give-item-sprite"));
    // Four seconds would be long enough for the gesture, but once the item is given it must not
    // return.
    EXPECT_FALSE(isPlayingAfter(4));
    EXPECT_TRUE(chosen.IsDone());
}

TEST_F(HandOverTest, AGrantedItemSlidesIntoPlaceEachTime) {
    auto& view = SpawnView<GetItemView>("GetItem", R"(, "getAnimationLength": 1)");
    // The second round grants the same item to the same view, so anything left over from the first
    // slide would show.
    for (int round = 0; round < 2; ++round) {
        Get<IInventoryManager>().GrantVariant("bread", {});
        const auto shown = Get<IGetItemPresenter>().RunAsync(Ref<IGetItemView>(view), {}, {});
        Run(0.1);
        EXPECT_LT(FindElement("get-item-sprite")->WorldBounds().Centre().y, 680);
        Run(1);
        EXPECT_TRUE(shown.IsDone());
        Step();
        EXPECT_FALSE(IsShown("get-item-sprite") || Get<IInventoryManager>().HasRecentlyAcquiredVariant());
    }
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
}

TEST_F(HandOverTest, ASlideThatNeverEndsDoesNotFailTheConversation) {
    // With a threshold of 0 the slide never counts as arrived. The view has to give up on its own
    // within 2.2 seconds for a slide of 1, and the task ends normally with just a log entry.
    auto& view = SpawnView<GetItemView>("GetItem", R"(, "getAnimationLength": 1, "getThresholdPx": 0)");
    Get<IInventoryManager>().GrantVariant("bread", {});
    const auto shown = Get<IGetItemPresenter>().RunAsync(Ref<IGetItemView>(view), {}, {});
    Run(2.2);
    EXPECT_TRUE(shown.IsDone() && !shown.HasFailed());
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith("The get-item slide")));
}

}  // namespace
