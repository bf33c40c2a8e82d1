/*
 * Checks what a touch does to objects in a scene: which one a ray picks, which behaviours hear of
 * it, and how a tap on a character leads to a focused camera and a queued request to talk. Real
 * taps go through Hand or Tap, while some tests publish signals to skip the finger. Recorder
 * collects both the behaviours' calls and the scene's events, so the order between them can be
 * compared.
 */
#include "Interaction/DialogueBehaviour.h"
#include "Interaction/InteractableObject.h"
#include "KivoWorld/Support/StageFixture.h"
#include "Npc/INpc.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Support/KeptLog.h"

using testing::ElementsAre;

namespace {

// Puts each callback into the same recorder as the events, which shows whether a behaviour ran
// before or after the tap was published.
struct Reporter : Component, IInteractionBehaviour, IPressInteractionBehaviour {
    explicit Reporter(StageFixture::Recorder& heard) : Heard(heard) {}
    void OnInteract() override { Heard.Say("{} tapped", Object().Name); }
    void OnPressDown() override { Heard.Say("down"); }
    void OnPressUp() override { Heard.Say("up"); }
    void OnPressCancel() override { Heard.Say("cancel"); }
    StageFixture::Recorder& Heard;
};
// Has no members; its mere presence on an object gives that object priority.
struct Precious final : Component, ITapPriority {};
struct Broken final : Component, IInteractionBehaviour {
    void OnInteract() override { throw std::runtime_error("snapped"); }
};
struct Baker final : Component, INpc {
    NpcKey GetNpcKey() const override { return NpcKey::Bramwell; }
};

struct InteractionTests : StageFixture {
    NpcDialogueRequestQueue Requests;

    // The scope gets the test's own queue, so a test can consume what the behaviours put in.
    void Configure(Scope& scope) override { scope.RegisterInstance(Requests).As<INpcDialogueRequestQueue>(); }
    SceneObject& Box() {
        return Make(R"({"name": "Box", "components": [{"type": "SphereCollider"}, {"type": "InteractableObject"}]})");
    }
    SceneObject& Character() {
        auto& body = Make(R"({"name": "Bramwell", "components": [{"type": "SphereCollider"},
            {"type": "InteractableObject", "isPersistent": true}, {"type": "DialogueBehaviour"},
            {"type": "CameraFocusBehaviour", "focusCamera": "Close-up"}],
            "children": [{"name": "Close-up", "position": [0, 2, -6], "components": [{"type": "VirtualCamera", "lookAt": ".."}]}]})");
        body.Add<Baker>();
        // Subscribes anew on each call, so a second character in one test would make every cancel
        // request be heard twice.
        On<DialogueCancelRequestedSignal>([this](auto) { Heard.Say("close the dialogue"); });
        return body;
    }
};

TEST_F(InteractionTests, WhatIsInFrontHidesAllButAPreciousThingJustBehindIt) {
    auto& box = Box();
    auto& trunk = Make(R"({"name": "Trunk", "components": [{"type": "SphereCollider"}]})");
    // Both spheres are alike and lie on the ray, so the distance between their centres is also the
    // gap between the two hits. The trunk can't be tapped itself: a plain box 0.9 behind it is
    // lost, a precious one is still found, and at 1.1 even that is lost.
    const auto pickWithTrunkAt = [&](float z) {
        trunk.GetTransform().SetPosition({0, 0, z});
        return InteractableObject::Pick(App.Get<Physics>(), {{0, 0, -50}, Axis::Forward});
    };
    EXPECT_EQ(pickWithTrunkAt(-0.9f), nullptr);
    box.Add<Precious>();
    EXPECT_EQ(pickWithTrunkAt(-0.9f), box.Find<InteractableObject>());
    EXPECT_EQ(pickWithTrunkAt(-1.1f), nullptr);
}

TEST_F(InteractionTests, AHeldThingIsReleasedAfterItsTapOrCancelledByADrag) {
    Box().Add<Reporter>(Heard);
    Tap({0, 0, 0});
    // The release comes after the tap and its event, so a pressed look lasts until the tap has
    // been handled. The flag tells whether the tap met an object; the empty place at x = 3 gives
    // false.
    EXPECT_THAT(Heard.Take(), ElementsAre("down", "Box tapped", "tap Default true", "up"));
    Tap({3, 0, 0});
    EXPECT_THAT(Heard.Take(), ElementsAre("tap Default false"));

    Hand.FingerDown(0, Middle);
    Run(0.01);
    Hand.FingerMove(0, Middle + 20.0f);
    Run(0.01);
    Hand.FingerUp(0, Middle + 20.0f);
    Run(0.01);
    EXPECT_THAT(Heard.Take(), ElementsAre("down", "cancel", testing::StartsWith("drag")));
}

TEST_F(InteractionTests, ATapGoesToWhatWasUnderTheFingerAsItCameDown) {
    auto& box = Box();
    box.Add<Reporter>(Heard);
    Hand.FingerDown(0, Middle);
    Run(0.02);
    // Moves the box away while the finger is down. A pick made at the lift would find nothing
    // there.
    box.GetTransform().SetPosition({5, 0, 0});
    Hand.FingerUp(0, Middle);
    Run(0.02);
    EXPECT_THAT(Heard.Take(), testing::Contains("Box tapped"));
}

TEST_F(InteractionTests, NothingAnswersATapBehindAConversation) {
    Box().Add<Reporter>(Heard);
    Publish(DialogueStartedSignal{});
    Tap({0, 0, 0});
    EXPECT_THAT(Heard.Take(), testing::Not(testing::Contains("Box tapped")));
    Publish(DialogueCanceledSignal{});
    Tap({0, 0, 0});
    EXPECT_THAT(Heard.Take(), testing::Contains("Box tapped"));
}

TEST_F(InteractionTests, AFailingBehaviourDoesNotStopTheNext) {
    KeptLog log;
    auto& box = Box();
    // Added before the reporter, so the exception comes first and the reporter runs only if it is
    // caught for each behaviour separately.
    box.Add<Broken>();
    box.Add<Reporter>(Heard);
    Publish(ExternalInteractionRequestedSignal{box.Find<InteractableObject>()});
    EXPECT_THAT(Heard.Take(), ElementsAre("Box tapped"));
    EXPECT_THAT(log.TakeErrors(), ElementsAre("OnInteract failed on Box (Broken): snapped"));
}

TEST_F(InteractionTests, ATapOnACharacterAsksToTalkAndTheNextTapAnywhereOnlyCallsThatOff) {
    Character();
    auto& box = Box();
    box.GetTransform().SetPosition({2, 0, 0});
    box.Add<Reporter>(Heard);
    int requests = 0;
    // Counts the requests as they are queued, without consuming them, so the one still waiting can
    // be withdrawn by the second tap.
    Requests.RequestQueued().Subscribe(box, [&] { ++requests; });

    Tap({0, 0, 0});
    EXPECT_THAT(Heard.Take(), ElementsAre("character Bramwell Default", "tap FocusedOnObject true"));
    EXPECT_EQ(requests, 1);
    Tap({2, 0, 0});
    // The second tap lands on the box, but "Box tapped" is missing: this tap is used up by leaving
    // the conversation. It also takes back the request, so nothing is left to consume.
    EXPECT_THAT(Heard.Take(), ElementsAre("close the dialogue", "tap Default true"));
    EXPECT_FALSE(Requests.TryConsume());
}

TEST_F(InteractionTests, TalkingFromCodeWaitsForTheFocusToBeFreeAndUsesItsNodesOnce) {
    auto& dialogue = *Character().Find<DialogueBehaviour>();
    EXPECT_TRUE(dialogue.TryTalk({"Intro"}));
    EXPECT_EQ(Requests.TryConsume(), NpcDialogueRequest::ForNodes(NpcKey::Bramwell, {"Intro"}));
    // The focus is still held by the first talk, so this one is refused and its nodes must not
    // linger.
    EXPECT_FALSE(dialogue.TryTalk({"Refused"}));

    Publish(DialogueCanceledSignal{NpcKey::Mirra});
    EXPECT_EQ(Controller->CurrentState(), CameraState::FocusedOnObject) << "his own conversation is yet to come";
    Publish(DialogueCompletedSignal{NpcKey::Bramwell});
    EXPECT_EQ(Controller->CurrentState(), CameraState::Default);
    // A tap after the scripted talk makes a request without nodes, so neither "Intro" nor
    // "Refused" was kept.
    Tap({0, 0, 0});
    EXPECT_EQ(Requests.TryConsume(), NpcDialogueRequest{NpcKey::Bramwell});
}

}  // namespace
