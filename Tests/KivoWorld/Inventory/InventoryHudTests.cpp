/*
 * Checks the carried item on the main screen: when its picture is shown, which picture wins when
 * loading is slow, and how its label opens and closes. Grants, dialogue signals and the visibility
 * switch drive the picture, and taps drive the label.
 */
#include "Dialogue/ConversationSignals.h"
#include "Display/Sprite.h"
#include "Elements/Document.h"
#include "Elements/ImageElement.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Scene/SceneObject.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

namespace {

struct InventoryHudTest : WorldFixture {
    InventoryHudTest() {
        UseInterface();
        Launch();
        Step(2);
        // Looked up only after the launch and two frames, and kept for the whole test, so the
        // document must not rebuild this element.
        Picture = Find<ImageElement>("item-sprite");
    }
    template <class T = Element>
    std::shared_ptr<T> Find(std::string_view name) {
        return FindObject("Inventory")->Find<Document>()->Root().Find<T>(name);
    }
    void Grant(const std::string& item) const { Get<IInventoryManager>().GrantVariant(item, {}); }

    std::shared_ptr<ImageElement> Picture;
};

TEST_F(InventoryHudTest, ShowsTheLatestItemOutsideConversations) {
    const auto flower = Await(Get<IInventorySpriteRegistry>().ResolveSpriteAsync("flower", {}));
    Grant("bread");  // its picture comes last
    Grant("flower");
    // The flower's picture was already resolved above, so bread's arrives after the newer grant
    // and must not replace it.
    Await(Get<IInventorySpriteRegistry>().ResolveSpriteAsync("bread", {}));
    Step(2);
    EXPECT_TRUE(Picture->IsShown());
    EXPECT_EQ(Picture->Image(), flower->Texture());

    Publish(DialogueStartedSignal{});
    // Granted during a conversation, so the picture stays hidden and changes only once the talk is
    // over.
    Grant("bread");
    Run(0.2);
    EXPECT_FALSE(Picture->IsShown());
    Publish(DialogueCanceledSignal{});
    RunUntil([&] { return Picture->IsShown() && Picture->Image() != flower->Texture(); });

    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::Hud, false);
    Step(2);
    EXPECT_FALSE(Picture->IsShown());
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::Hud, true);

    Publish(DialogueStartedSignal{});
    Get<IInventoryManager>().RevokeVariant("bread", {});
    Publish(DialogueCompletedSignal{});
    Step(2);
    EXPECT_FALSE(Picture->IsShown());
    // The picture is cleared as well as hidden, so the lost item can't flash up before the next
    // one.
    EXPECT_EQ(Picture->Image(), nullptr);
}

TEST_F(InventoryHudTest, TheLabelStaysForItsHintAndClosesOnATapElsewhere) {
    Grant("bread");
    RunUntil([&] { return Picture->IsShown(); });
    const auto label = Find("item-label");
    // Waits 0.4 seconds after the tap before it reads the class.
    const auto isOpenAfterTap = [&](const auto& target) {
        Tap(target);
        Run(0.4);
        return !label->HasClass("item-label--hidden");
    };
    EXPECT_TRUE(isOpenAfterTap(*Picture));
    EXPECT_FALSE(isOpenAfterTap(*Picture));
    EXPECT_TRUE(isOpenAfterTap(*Picture));
    // The hint word lies inside the label, so this tap opens the hint without counting as a tap
    // elsewhere. The tap at (200, 400) then closes both.
    EXPECT_TRUE(isOpenAfterTap(*label->Find<HintableText>()));
    EXPECT_TRUE(Find<HintPopup>("hint-popup")->IsShowing());
    EXPECT_FALSE(isOpenAfterTap(Vector2(200, 400)));
    EXPECT_FALSE(Find<HintPopup>("hint-popup")->IsShowing());
}

}  // namespace
