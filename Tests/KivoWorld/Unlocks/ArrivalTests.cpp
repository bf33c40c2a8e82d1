/*
 * The arrival of new neighbours is played in a scene with a single arrival spot, from the first
 * motion to the introduction, and then again with a cancel, a bystander and a conversation in its
 * way. A test first reaches a level, which by itself shows nobody, and then starts the reveal,
 * whose progress it follows by the name of the newcomer's motion.
 */
#include "Animation/Animator.h"
#include "Camera/ICameraController.h"
#include "Dialogue/ConversationSignals.h"
#include "Display/Renderer.h"
#include "KivoWorld/Unlocks/UnlockFixture.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Unlocks/INpcUnlockPresenter.h"

#include <gmock/gmock.h>

namespace {

// Level 3 brings Yarro, and level 4 Tamsel.
struct ArrivalTest : UnlockFixture {
    // Level 2 is just below the first newcomer. Errors from the launch are dropped, so that a test
    // reads only those of the arrival.
    void SetUp() override {
        UseScene(SceneId::Overworld, "Unlocks/OneArrivalSpot");
        LaunchAtLevel(2);
        Log.TakeErrors();
    }
    NpcController* Find(NpcKey npcKey) const { return Get<INpcManager>().TryGetNpcControllerForKey(npcKey); }
    NpcController* Yarro() const { return Find(NpcKey::Yarro); }
    // Empty while Yarro isn't there, so RunUntil can wait on it before the newcomer has spawned.
    std::string_view Motion() const { return Yarro() ? Yarro()->Object().FindBelow<Animator>()->NextState().Text() : ""; }
    // Needs Yarro to be present, as it has no check of its own.
    const std::string& Spot() const { return Yarro()->Object().Parent()->Name; }
};

TEST_F(ArrivalTest, ANewcomerWaitsForItsTurnArrivesIntroducesItselfAndKeepsTheSpot) {
    ReachLevel(4);
    Run(1);
    EXPECT_FALSE(Yarro());

    const auto reveal = RevealUpTo(4);
    for (const std::string_view motion : {"UnlockBuildIn", "UnlockDrop", "UnlockLand"})
        RunUntil([&] { return Motion() == motion; });
    // The landing alone doesn't end the arrival. It goes on until the introduction is completed
    // below.
    Run(4);
    EXPECT_TRUE(Get<INpcUnlockPresenter>().IsArriving(NpcKey::Yarro));
    EXPECT_TRUE(Get<INpcManager>().IsQuestIndicatorSuppressed(NpcKey::Yarro));

    Publish(DialogueCompletedSignal{NpcKey::Yarro});
    Await(reveal);
    EXPECT_FALSE(Get<INpcManager>().IsQuestIndicatorSuppressed(NpcKey::Yarro));
    // Yarro has taken the only spot, so Tamsel gets none and the reveal still finishes.
    EXPECT_THAT(Log.TakeErrors(),
                testing::ElementsAre("No free NPC unlock spot for Tamsel; it will not spawn until the next launch"));

    GoTo(SceneId::Cafe);
    GoTo(SceneId::Overworld);
    RunUntil([&] { return Yarro(); });
    EXPECT_EQ(Spot(), "Stand");
}

TEST_F(ArrivalTest, ACancelledArrivalLeavesAnOrdinaryNeighbourAndTheOverview) {
    ReachLevel(3);
    CancelSource stage;
    const auto reveal = RevealUpTo(3, stage);
    RunUntil([&] { return Motion() == "UnlockBuildIn"; });
    stage.Cancel();
    Await(reveal);
    Run(1);

    // The cancel comes in the middle of the build-in, so the motion, the scale, the glow and the
    // camera all have to be put back.
    EXPECT_THAT(Motion(), testing::Not(testing::StartsWith("Unlock")));
    EXPECT_NEAR(Yarro()->GetTransform().LossyScale().y, 1, 1e-3);
    for (const auto* part : Yarro()->Object().FindAllBelow<Renderer>()) EXPECT_FALSE(part->GetBlock(0).Has("_UnlockGlow"));
    EXPECT_FALSE(Get<INpcUnlockPresenter>().IsArriving(NpcKey::Yarro));
    EXPECT_EQ(Get<ICameraController>().CurrentState(), CameraState::Default);
}

TEST_F(ArrivalTest, ANeighbourLeavesTheGroundBehindTheNewcomer) {
    RunUntil([&] { return Find(NpcKey::Mirra); });
    const Transform& neighbour = Find(NpcKey::Mirra)->GetTransform();
    ReachLevel(3);
    const auto reveal = RevealUpTo(3);
    // The neighbour has to start on the spot, or finding it elsewhere later would prove nothing.
    ASSERT_LT(std::abs(neighbour.Position().x), 1);
    RunUntil([&] { return Motion() == "UnlockDrop"; });
    EXPECT_GT(std::abs(neighbour.Position().x), 1.5f);
}

TEST_F(ArrivalTest, AConversationStopsTheNewcomersMotions) {
    ReachLevel(3);
    const auto reveal = RevealUpTo(3);
    RunUntil([&] { return Motion() == "UnlockBuildIn"; });
    Publish(DialogueStartedSignal{});
    Publish(DialogueCompletedSignal{});
    Run(2.2);
    // The build-in is stopped where it was and doesn't go on to the drop. Only later does the
    // newcomer turn to an ordinary motion.
    EXPECT_EQ(Motion(), "UnlockBuildIn");
    Run(2);
    EXPECT_THAT(Motion(), testing::Not(testing::StartsWith("Unlock")));
}

}  // namespace
