/*
 * Checks when the barista's greeting marker appears over her and what takes it away. The
 * constructor brings her into the square after the launch, so each test decides when the scene is
 * activated. Activate publishes that signal, and Greets runs a few frames before reading the
 * marker from the interface.
 */
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Dialogue/ConversationSignals.h"
#include "Elements/Element.h"
#include "Interaction/InteractableObject.h"
#include "Interaction/InteractionSignals.h"
#include "KivoWorld/Npc/CastFixture.h"
#include "Npc/NpcLocator.h"
#include "Pooling/IPrefabPool.h"
#include "Scenes/SceneSignals.h"

namespace {

// The barista stands in the square, and the scene has not been activated since she came.
struct GreetingTest : CastFixture {
    GreetingTest() {
        LaunchWithCast();
        const auto spot = FindObject("Balcony")->Find<NpcLocator>();
        spot->GetTransform().SetPosition({2, 0, 2});
        EXPECT_TRUE(Await(Get<INpcManager>().SpawnNpcAtLocatorAsync(NpcKey::CafeShopkeeper, spot)));
    }

    void Activate() { Publish(SceneActivatedSignal{SceneId::Overworld}); }
    // An object in the world is not enough: the marker's element must also be displayed and carry
    // the class that shows it.
    bool Greets() {
        Step(5);
        if (!FindObject("GreetingIndicator")) return false;
        const auto marker = FindElement("greeting-indicator");
        return marker && marker->Resolved().Display != DisplayStyle::None && marker->HasClass("greeting-indicator--shown");
    }
};

TEST_F(GreetingTest, ItStaysFromTheScenesActivationUntilTheirOwnConversation) {
    EXPECT_FALSE(Greets());
    Activate();
    // A conversation with nobody in particular, begun and cancelled, must leave the greeting in
    // place.
    Publish(DialogueStartedSignal{NpcKey::None});
    Publish(DialogueCanceledSignal{NpcKey::None});
    EXPECT_TRUE(Greets());

    const auto& requests = Collect<ExternalInteractionRequestedSignal>();
    Run(0.5);
    Tap(*FindElement("greeting-indicator-card"));
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].InteractableObject.Lock().get(), Find(NpcKey::CafeShopkeeper)->GetInteractableObject());

    Publish(DialogueStartedSignal{NpcKey::CafeShopkeeper});
    // After her own conversation, even a new activation does not bring the marker back.
    Activate();
    EXPECT_FALSE(FindObject("GreetingIndicator"));
}

TEST_F(GreetingTest, AConversationBeforeTheActivationCallsItOff) {
    Publish(DialogueStartedSignal{NpcKey::CafeShopkeeper});
    Activate();
    EXPECT_FALSE(FindObject("GreetingIndicator"));
}

TEST_F(GreetingTest, ItPopsUpOnlyInTheOverviewAndGoesWithTheBody) {
    // With the camera on somebody else the marker stays hidden, but it is only held back and pops
    // up once the camera returns.
    Get<ICameraController>().FocusOnObject(*Find(NpcKey::Bramwell)->Object().FindBelow<VirtualCamera>());
    Activate();
    EXPECT_FALSE(Greets());
    Get<ICameraController>().ResetToDefault();
    RunUntil([&] { return Greets(); });

    // Her body goes back to the pool, and the marker must not outlive it.
    Get<IPrefabPool>().Release(&Find(NpcKey::CafeShopkeeper)->Object());
    EXPECT_FALSE(FindObject("GreetingIndicator"));
}

}  // namespace
