/*
 * Checks what a character's body shows in answer to signals: its animation, the item in its hands
 * and the tile of its face. Most tests talk to Mirra, whose conversation is opened in SetUp
 * because the signals about items name no character. They then let frames or seconds pass and read
 * the animation state the animator is heading for, so a blend already counts as its target.
 * Several expectations depend on how far a hand-over has got, which ties them to the length of the
 * animations.
 */
#include "CastFixture.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueMetadata.h"
#include "Display/SpriteRenderer.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "Inventory/InventorySignals.h"
#include "Loop/Waits.h"
#include "Models/ModelNodes.h"
#include "Npc/EmoteTags.h"
#include "Npc/INpcItemHandoffManager.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Records/EnumNames.h"

namespace {

using testing::ElementsAre;

// Has a picture for every item, which arrives when the test says so.
struct SlowSprites final : Living, IInventorySpriteRegistry {
    // Gives the same picture for any item. It looks at IsSlow once a frame, so a request made
    // while it is set stays open until the test clears it.
    Task<InventorySpriteHandle> ResolveSpriteAsync(std::string, OwnedItemVariant::DescriptorMap, CancelToken token) override {
        while (IsSlow) co_await NextFrame(token);
        co_return Picture;
    }
    InventorySpriteHandle Picture;
    bool IsSlow = false;
};

struct NpcBodyTest : CastFixture {
    void SetUp() override {
        // Has to come before the launch, which builds the world with this registry in it.
        Overrides = [](Scope& world) { world.Register<SlowSprites>().As<IInventorySpriteRegistry>(); };
        LaunchWithCast();
        Get<SlowSprites>().Picture = App.Get<Assets>().Load<Sprite>("World/Pictures/Unlocks/Gems.png");
        Publish(DialogueStartedSignal{NpcKey::Mirra});
    }
    std::string_view State() const { return StateOf(NpcKey::Mirra); }
    SceneObject& Node(std::string_view name) const { return *FindNode(Find(NpcKey::Mirra)->Object(), name); }
    bool ShowsItem() const { return Node("HeldItem").Find<SpriteRenderer>()->IsActive(); }
};

TEST_F(NpcBodyTest, EveryEmotePlaysOnItsCharacterAloneAndEndsInTalk) {
    // She goes on talking throughout, so an emote that has run out falls back to Talk and not to
    // Idle.
    Publish(NpcTalkingChangedSignal{NpcKey::Mirra, true});
    for (const auto& [tag, emote] : EmoteTags::All) {
        Publish(NpcEmoteSignal{NpcKey::Mirra, emote});
        Step(2);
        EXPECT_EQ(State(), EnumName(emote));
        EXPECT_NE(StateOf(NpcKey::Bramwell), EnumName(emote));
    }
    Run(2);
    EXPECT_EQ(State(), "Talk");
}

TEST_F(NpcBodyTest, WhoeverIsHeldUpOnTheWayDoesNotTwitch) {
    // The same 0.15 leaves her standing when she stands and walking when she walks. With a single
    // threshold, a character slowed down by others would flicker between the two.
    constexpr std::pair<float, std::string_view> speeds[] = {{0.15f, "Idle"}, {1, "Walk"}, {0.15f, "Walk"}, {0, "Idle"}};
    for (const auto& [speed, state] : speeds) {
        Find(NpcKey::Mirra)->SetAnimationSpeed(speed);
        Step(2);
        EXPECT_EQ(State(), state) << speed;
    }
}

TEST_F(NpcBodyTest, AReceivedItemIsShownHeldAndPutAway) {
    // Signals speak from the learner's side: what is revoked from the learner is received by
    // Mirra, and what is granted is given by her.
    Publish(ItemRevokedSignal{{"bread", {}}});
    Run(0.3);
    EXPECT_FALSE(ShowsItem());
    // Comes in the middle of the hand-over and has to wait. She holds the item at 1.8 seconds,
    // puts it away at 2.8 and is happy at 3.8.
    Publish(NpcEmoteSignal{NpcKey::Mirra, CharacterEmote::Happy});
    Run(1.5);
    EXPECT_EQ(State(), "Item_Hold");
    EXPECT_TRUE(ShowsItem());
    Run(1);
    EXPECT_EQ(State(), "Item Put Away");
    EXPECT_FALSE(ShowsItem());
    Run(1);
    EXPECT_EQ(State(), "Happy") << "the emote has waited for her hands";
}

TEST_F(NpcBodyTest, AGivenItemIsHeldOutUntilItIsTaken) {
    Publish(ItemGrantedSignal{{"bread", {}}});
    Run(5);
    EXPECT_EQ(State(), "Item_Give_Hold");

    // Shrinks the item over a short time: it is still visible after 0.2 seconds and gone after
    // 0.3. The end of the conversation lowers her arm meanwhile and mustn't hide it early.
    const auto taken = Get<INpcItemHandoffManager>().ScaleOutHeldItemAsync(Uncancellable);
    Publish(DialogueCompletedSignal{NpcKey::Mirra});
    Run(0.2);
    EXPECT_TRUE(ShowsItem()) << "although her arm is sinking";
    Run(0.1);
    EXPECT_TRUE(taken.IsDone());
    EXPECT_FALSE(ShowsItem());
    EXPECT_EQ(State(), "Idle");
}

TEST_F(NpcBodyTest, ItemsThatComeTooQuicklyAreHandedOverOneAfterTheOther) {
    // The pauses let the second item arrive at different points of the first hand-over, from its
    // very start to about the time the item is put away.
    for (const double pause : {0.0, 0.5, 1.5, 2.3, 3.0}) {
        Publish(ItemRevokedSignal{{"bread", {}}});
        Run(pause);
        Publish(ItemRevokedSignal{{"bread", {}}});
        RunUntil([this] { return State() == "Item Put Away"; });
        // A second hold after the first item was put away proves that the two weren't merged into
        // one.
        RunUntil([this] { return State() == "Item_Hold"; });
        EXPECT_TRUE(ShowsItem()) << pause;
        Publish(ItemGrantedSignal{{"bread", {}}});
        Run(5);
        EXPECT_EQ(State(), "Item_Give_Hold") << pause;
        Publish(DialogueCompletedSignal{NpcKey::Mirra});
        Run(1);
        EXPECT_EQ(State(), "Idle") << pause;
        EXPECT_FALSE(ShowsItem()) << pause;
        // The round has ended the conversation, and the next one needs a partner again.
        Publish(DialogueStartedSignal{NpcKey::Mirra});
    }
}

TEST_F(NpcBodyTest, APictureThatArrivesTooLateIsNeverShown) {
    Get<SlowSprites>().IsSlow = true;
    Publish(ItemGrantedSignal{{"bread", {}}});
    // Takes the item away before its picture is there. When the picture does arrive, it must not
    // bring the item back.
    Get<INpcItemHandoffManager>().ScaleOutHeldItemAsync(Uncancellable).Forget();
    Get<SlowSprites>().IsSlow = false;
    Run(1);
    EXPECT_FALSE(ShowsItem());
}

TEST_F(NpcBodyTest, ACelebrationCutsWhateverEverybodyDoes) {
    Publish(ItemGrantedSignal{{"bread", {}}});
    // Far enough into the giving for the celebration to have something to interrupt.
    Run(1.2);
    Publish(NpcCelebrationChangedSignal{true});
    Step(2);
    EXPECT_FALSE(ShowsItem());
    EXPECT_EQ(State(), "Celebrating");
    EXPECT_EQ(StateOf(NpcKey::Bramwell), "Celebrating");
    Publish(NpcCelebrationChangedSignal{false});
    Step(2);
    // The interrupted giving is not taken up again.
    EXPECT_EQ(State(), "Idle");
}

TEST_F(NpcBodyTest, AnArrivalThatEndsWhileItBlendsInReturnsToIdle) {
    Find(NpcKey::Mirra)->PlayUnlockPhase(CharacterUnlockPhase::BuildIn);
    Step(2);
    Find(NpcKey::Mirra)->EndUnlock();
    // Checked without another frame, so the way back has to be chosen within EndUnlock, although
    // the arrival is still blending in.
    EXPECT_EQ(State(), "Idle");
}

TEST_F(NpcBodyTest, TheFaceChangesTileOnlyWhereItsBoneArrivesOrRests) {
    // A running animator would overwrite the position that the test gives the bone.
    Node("Model").Find<Animator>()->SetEnabled(false);
    const auto& face = *Node("Face").Find<Renderer>();
    // Moves the bone by a number of tiles, 0.002 units each, lets one frame pass and reads the
    // column back from the texture offset: 0.4 / 0.2 is column 2.
    const auto columnWithBoneAt = [&](float tiles) {
        Node("EyesBone").GetTransform().SetLocalPosition({tiles * 0.002f, 0, 0});
        Step();
        return std::lround(face.GetBlock(0).GetVector("_MainTex_ST").z / 0.2f);
    };
    // On the way, at 0.7 and 1.4, the old column stays. 1.9 is close enough to a whole tile to
    // count as 2, and for -3 the sign doesn't matter. 0.6 changes nothing when the bone has just
    // come there, but when it is still there a frame later it is at rest and rounds to 1.
    const std::pair<float, int> steps[] = {{0, 0}, {0.7f, 0}, {1.4f, 0}, {1.9f, 2}, {-3, 3}, {0.6f, 3}, {0.6f, 1}};
    for (const auto& [tiles, column] : steps) EXPECT_EQ(columnWithBoneAt(tiles), column) << "at " << tiles;

    const long revision = face.GetBlock(0).Revision();
    columnWithBoneAt(1.1f);
    // 1.1 means column 1, which is showing already, so the block is not written again.
    EXPECT_EQ(face.GetBlock(0).Revision(), revision);
}

TEST_F(CastFixture, ATapBoopsStopsAndFramesACharacter) {
    LaunchWithCast();
    // Aims above the feet, which is where a character's position lies, so as to hit the body.
    Tap(OnScreen(PlaceOf(NpcKey::Bramwell) + Axis::Up));
    Step(2);
    EXPECT_EQ(StateOf(NpcKey::Bramwell), "Boop");
    EXPECT_NE(StateOf(NpcKey::Mirra), "Boop");
    EXPECT_TRUE(Find(NpcKey::Bramwell)->Navigation()->IsPosted());

    const auto settled = Find(NpcKey::Bramwell)->WaitForCameraFocusAsync(Uncancellable);
    EXPECT_FALSE(settled.IsDone());
    Await(settled);
    Run(0.3);
    // As fractions of the screen: the feet end up in the middle, 0.37 of the way along the height.
    const Vector2 feet = OnScreen(PlaceOf(NpcKey::Bramwell)) / ScreenSize;
    EXPECT_LT(Distance(feet, Vector2(0.5f, 0.37f)), 0.03f) << "the conversation's box needs the room below";
}

TEST_F(CastFixture, AFaceMappingWithoutATileSizeIsSkipped) {
    Launch();
    const auto& head = Spawn(R"({"components": [{"type": "MeshRenderer"}, {"type": "Animator"},
        {"type": "CharacterAnimationDriver", "faceRenderer": ".", "faceMappings": [{"bone": ".", "uvOffsetStep": 0}]}]})");
    Step(3);
    EXPECT_TRUE(head.Find<Renderer>()->GetBlock(0).IsEmpty());
}

TEST(EmoteTagsTest, TheTablesOrderDecidesAndOnlyUnknownTagsAloneAreLogged) {
    KeptLog log;
    const auto resolve = [](std::vector<std::string> tags) { return EmoteTags::TryResolveEmote({.Tags = std::move(tags)}); };
    // Happy comes before sad in the table and wins, although the tags name sad first.
    EXPECT_EQ(resolve({"emote:sad", "emote:happy"}), CharacterEmote::Happy);
    EXPECT_EQ(resolve({"emote:glum", "emote:wave"}), CharacterEmote::Wave);
    EXPECT_EQ(resolve({"emote:none", "line:1"}), std::nullopt);
    EXPECT_THAT(log.TakeErrors(), ElementsAre());
    EXPECT_EQ(resolve({"emote:none", "emote:Wave", "emote:glum"}), std::nullopt);
    // One message for the first unknown tag; "glum" after it goes unmentioned. Case matters, so
    // "Wave" is unknown, while "none" is a known way of asking for nothing.
    EXPECT_THAT(log.TakeErrors(), ElementsAre("Unknown emote tag #emote:Wave"));
}

}  // namespace
