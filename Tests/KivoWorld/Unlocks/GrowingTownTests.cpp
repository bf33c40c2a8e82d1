// The real town, with the reveals as they are authored.
#include "Camera/ICameraController.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IDialogueManager.h"
#include "Display/Renderer.h"
#include "KivoWorld/Unlocks/UnlockFixture.h"
#include "Npc/INpcUnlocks.h"
#include "Records/EnumNames.h"
#include "Scenes/SceneSignals.h"
#include "Unlocks/Arrivals/NpcUnlockSpot.h"

#include <gmock/gmock.h>

namespace {

struct GrowingTownTest : UnlockFixture {
    GrowingTownTest() { UseRealScenes(); }

    // A lot that isn't in the scene counts as not built, so this can be polled while another place
    // is loaded.
    bool IsBuilt(const std::string& lot) {
        const SceneObject* object = FindObject(lot + "Lot");
        return object && object->Child("UnlockedProps")->IsActive() && !object->Child("Locked")->IsActive();
    }
    // No renderer may keep the glow or be flatter than a tenth of its height, as it would be if a
    // drop stopped half way. The lot has to exist, so the tests ask IsBuilt first.
    bool IsAtRest(const std::string& lot) {
        const SceneObject& props = *FindObject(lot + "Lot")->Child("UnlockedProps");
        return std::ranges::none_of(props.FindAllBelow<Renderer>(), [](const Renderer* renderer) {
            return renderer->GetBlock(0).Has("_UnlockGlow") || renderer->GetTransform().LossyScale().y < 0.1f;
        });
    }
};

TEST_F(GrowingTownTest, LevelsGainedAtOnceShowEverythingOneAfterTheOther) {
    LaunchAtLevel(0);
    std::vector<std::string> seen;
    // Subscribed after the launch, so the first scene isn't among those seen.
    Get<ISubscriber<SceneActivatedSignal>>().Subscribe(World(),
                                                       [&](const auto& place) { seen.emplace_back(EnumName(place.SceneId)); });
    const auto& conversations = Collect<DialogueStartedSignal>();
    // In the order in which the reveal has to build them.
    std::vector<std::string> lots{"Cafe", "KivoMart", "BulletinBoard", "Park", "Restaurant"};
    ReachLevel(6);
    Run(0.5);
    // Reaching the levels builds nothing yet; that is left to the reveal.
    EXPECT_TRUE(std::ranges::none_of(lots, [this](const auto& lot) { return IsBuilt(lot); }));

    const auto reveal = RevealUpTo(6);
    for (const auto& lot : lots) {
        RunUntil([&] { return IsBuilt(lot); });
        // The index plus one is the number of lots that may stand by now. When Park comes, at
        // index 3, there must be exactly four, so a lot built too early fails here.
        EXPECT_EQ(std::ranges::count_if(lots, [this](const auto& one) { return IsBuilt(one); }), &lot - lots.data() + 1);
    }
    RunUntil([&] { return FindObject("Television"); });
    for (const NpcKey newcomer : {NpcKey::Yarro, NpcKey::Tamsel, NpcKey::Tobbin}) {
        // The reveal waits for each introduction, so every conversation has to be ended before the
        // next newcomer can come. The collection grows as signals arrive, and its last entry is
        // the newest.
        RunUntil([&] { return !conversations.empty() && conversations.back().NpcKey == newcomer; });
        Run(0.5);
        Publish(DialogueCancelRequestedSignal{});
    }
    Await(reveal);

    // The television takes one trip to KivoMart and back, and nothing else changes the scene.
    EXPECT_THAT(seen, testing::ElementsAre("KivoMart", "Overworld"));
    for (const auto& lot : lots) EXPECT_TRUE(IsBuilt(lot) && IsAtRest(lot)) << lot;
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
}

TEST_F(GrowingTownTest, ARevealThatIsCancelledAtAnyStepLeavesTheBuildingStanding) {
    LaunchAtLevel(0);
    // During the camera's flight, the plot's build-in and the drop.
    for (int level = 1; const auto& [lot, seconds] : {std::pair{"Cafe", 0.4}, {"KivoMart", 1.4}, {"BulletinBoard", 2.8}}) {
        ReachLevel(level);
        CancelSource stage;
        // Raises the level only after it was reached and passed on, so each round reveals just the
        // next building in the same world.
        const auto reveal = RevealUpTo(level++, stage);
        Run(seconds);
        stage.Cancel();
        Await(reveal);
        Run(1);
        EXPECT_TRUE(IsBuilt(lot) && IsAtRest(lot)) << lot;
        EXPECT_EQ(Get<ICameraController>().CurrentState(), CameraState::Default) << lot;
    }
}

TEST_F(GrowingTownTest, ARevealThatFailsLeavesTheBuildingStandingToo) {
    LaunchAtLevel(0);
    // The reveal fails without the grass. That has to cost one logged error and the show, but not
    // the building.
    FindObject("CafeGrass")->Destroy();  // which the tiles cover
    ReachLevel(1);
    Await(RevealUpTo(1));
    Run(1);
    EXPECT_THAT(Log.TakeErrors(), testing::ElementsAre(testing::StartsWith("Unlock presentation queue failed: ")));
    EXPECT_TRUE(IsBuilt("Cafe") && IsAtRest("Cafe"));
    EXPECT_EQ(Get<ICameraController>().CurrentState(), CameraState::Default);
}

TEST_F(GrowingTownTest, AFailedTripLeavesTheTvToTheNextVisit) {
    LaunchAtLevel(5);
    GoTo(SceneId::KivoMart);
    EXPECT_FALSE(FindObject("Television"));
    GoTo(SceneId::Overworld);

    // Without its door the trip can't be completed.
    FindObject("KivoMartLot")->Child("Door")->SetActive(false);
    // The cast to a reference throws if the world has another kind of hold, so the test can't go
    // on without it.
    dynamic_cast<Hold&>(Get<IUnlockPresentationHold>()).HeldId = "character_tobbin";
    ReachLevel(6);
    const auto reveal = RevealUpTo(6);
    // Long enough for the reveal to give up waiting for the trip and finish by itself.
    Run(20.5);
    EXPECT_TRUE(reveal.IsDone());
    EXPECT_THAT(Log.TakeErrors(),
                testing::ElementsAre("TV unlock: KivoMart round trip never completed; deferring the reveal to the next entry"));

    // This visit makes up for the deferred reveal and leads back to the Overworld without being
    // asked. The transition has to be over before the next trip starts.
    GoTo(SceneId::KivoMart);
    RunUntil([&] { return Place() == SceneId::Overworld && !Get<ISceneCompositionManager>().IsTransitioning(); });
    GoTo(SceneId::KivoMart);
    EXPECT_TRUE(FindObject("Television"));
    EXPECT_EQ(Get<ICameraController>().CurrentState(), CameraState::Default);
}

// Goes through every level above the first launch's, so an unlock added later without a dialogue
// node or a spot fails here rather than in play.
TEST_F(GrowingTownTest, EverybodyWhoArrivesLaterHasASpotAndAnIntroduction) {
    LaunchAtLevel(0);
    const auto& levels = Get<IWorldLevelDefinitions>();
    std::size_t newcomers = 0;
    for (int level = 1; level <= levels.MaxLevel(); ++level) {
        for (const auto& unlock : levels.GetUnlocksAtLevel(level)) {
            const auto npcKey = Get<INpcUnlocks>().TryGetNpcKeyForUnlockId(unlock.UnlockId);
            // Unlocks that aren't a neighbour have no key and need neither.
            if (!npcKey) continue;
            ++newcomers;
            EXPECT_TRUE(Get<IDialogueManager>().HasNode(NpcHelper::GetIntroNodeName(*npcKey))) << unlock.UnlockId;
        }
    }
    // Every newcomer keeps a spot, so there must be at least as many as newcomers, not just one
    // free at a time.
    EXPECT_GE(FindObject("Town")->FindAllBelow<NpcUnlockSpot>().size(), newcomers);
}

}  // namespace
