/*
 * Checks where a quest sends the learner next, and how the trip there goes. The resolver picks a
 * destination from the quest's state, the journal, the shops and the current scene. The navigator
 * then pans the camera, passes a door if need be and taps its target. A trip is started first,
 * then the test publishes the end of the pan or an interruption, and awaits the task to show that
 * it really ends.
 */
#include "Camera/CameraSignals.h"
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Interaction/InteractionSignals.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Shop/ShopCatalog.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/PoiSignals.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The square has no gliding camera, so the test answers each pan.
struct QuestNavigationTest : QuestFixture {
    void SetUp() override {
        LaunchWithCast();
        // The distances matter: mart at 3 lies nearer than cafe at 9, which settles the choice
        // when both shops sell the same item.
        Get<IPoiManager>().TrySpawnInteractablePoiMarker("cafe", {9, 0, 0});
        Get<IPoiManager>().TrySpawnInteractablePoiMarker("mart", {3, 0, 0});
    }
    std::string Resolve(const std::string& questKey, bool revisits = false) {
        const auto destination = Get<IQuestDestinationResolver>().TryResolve(questKey, revisits);
        return destination ? destination->ToString() : "nowhere";
    }
    Task<> Navigate(QuestDestination destination, QuestNavigationLevel level = QuestNavigationLevel::WalkIn) {
        return Get<IQuestNavigator>().NavigateAsync(std::move(destination), level, {});
    }
    SceneId Place() const { return Get<ISceneCompositionManager>().CurrentSceneId().value(); }

    // A place in another scene, so a trip that starts in the Overworld has to go through the
    // mart's door.
    const QuestDestination Tv = QuestDestination::ForPoi(SceneId::KivoMart, "kivomart");
};

TEST_F(QuestNavigationTest, AQuestLeadsToItsNextStep) {
    auto note = Quest("note", "mirra", QuestType::Read), errand = Quest("errand", "sollo", QuestType::Transactional);
    note.ReadingKey = "sign";
    errand.ItemKeys = {"Milk"};
    // Four givers for four quests, because a character offers one at a time and all of these must
    // be open at once.
    Quests().Initialize({note, errand, Quest("news", "rusk", QuestType::Relay), Quest("notice", "horvik", QuestType::Bulletin)});
    // Until it is accepted, a quest leads to its giver. A key that no quest has leads nowhere.
    EXPECT_EQ(Resolve("news"), "Rusk in Overworld");
    EXPECT_EQ(Resolve("other"), "nowhere");

    for (const auto* key : {"note", "errand", "news", "notice"}) Report(key, "accepted");
    EXPECT_EQ(Resolve("news"), "kivomart in KivoMart");
    EXPECT_EQ(Resolve("notice"), "overworld in Overworld");
    EXPECT_EQ(Resolve("note"), "sign in Overworld");
    Get<IJournalManager>().SetValue("$note_observed", true);
    EXPECT_EQ(Resolve("note"), "Mirra in Overworld");
    // Once the text has been seen the quest leads back to Mirra, but with revisits it still leads
    // to the text.
    EXPECT_EQ(Resolve("note", true), "sign in Overworld");

    // With no shop that sells milk, the errand falls back to its giver.
    Get<ShopCatalog>().Replace({});
    EXPECT_EQ(Resolve("errand"), "Sollo in Overworld");
    Get<ShopCatalog>().Replace({{"cafe", {"milk"}}, {"mart", {"milk"}}});
    Get<IShopkeeperDirectory>().SetShopkeeper("cafe", "cafeshopkeeper");
    Get<IShopkeeperDirectory>().SetShopkeeper("mart", "martshopkeeper");
    EXPECT_EQ(Resolve("errand"), "MartShopkeeper in KivoMart") << "its door is nearer to where the camera looks";
    // From inside the cafe its own shopkeeper wins, although the mart's door was the nearer one
    // outside.
    GoTo(SceneId::Cafe);
    EXPECT_EQ(Resolve("errand"), "CafeShopkeeper in Cafe");
}

TEST_F(QuestNavigationTest, ANewerTripTakesOverAndTalksOnArrival) {
    const auto& pans = Collect<PanToPositionSignal>();
    const auto& taps = Collect<ExternalInteractionRequestedSignal>();
    // The first trip is still in its pan when the second replaces it. Both are awaited, since a
    // replaced trip must finish too and not leave its caller waiting. The single tap is the one
    // that Talk makes on reaching Mirra.
    const auto first = Navigate(Tv);
    const auto second = Navigate(QuestDestination::ForNpc(SceneId::Overworld, NpcKey::Mirra), QuestNavigationLevel::Talk);
    EXPECT_EQ(pans.at(1).Position, PlaceOf(NpcKey::Mirra));
    Publish(CameraPanEndedSignal{true});
    Await(first);
    Await(second);
    EXPECT_EQ(taps.size(), 1u);
    EXPECT_EQ(Place(), SceneId::Overworld);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(QuestNavigationTest, ADoorThatDoesntOpenIsPassedByALoad) {
    const auto& taps = Collect<PoiTappedSignal>();
    // The trip taps the mart's marker, but nothing here answers the tap by opening the door. The
    // navigator then loads the scene itself. No marker named kivomart turns up there, hence the
    // one error.
    const auto trip = Navigate(Tv);
    Publish(CameraPanEndedSignal{true});
    Await(trip);
    EXPECT_EQ(taps.at(0).Id, "mart");
    EXPECT_EQ(Place(), SceneId::KivoMart);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Quest trip to kivomart in KivoMart found nothing to go to"));
}

TEST_F(QuestNavigationTest, ATripThatWaitsForItsTargetEndsWhenTheLearnerGoesElsewhere) {
    // There is no marker "late", so the trip waits for it to appear. Leaving for the cafe ends
    // that wait quietly, without the error of a target that wasn't found.
    const auto trip = Navigate(QuestDestination::ForPoi(SceneId::Overworld, "late"));
    GoTo(SceneId::Cafe);
    Await(trip);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(QuestNavigationTest, ACloseUpDuringThePanToADoorEndsTheTrip) {
    const auto trip = Navigate(Tv);
    // Focusing on a spawned camera counts as the close-up. It comes before the pan's end is
    // published, so the trip stops short of the door and the scene stays the same.
    Get<ICameraController>().FocusOnObject(*Spawn(R"({"components": [{"type": "VirtualCamera"}]})").Find<VirtualCamera>());
    Publish(CameraPanEndedSignal{false});
    Await(trip);
    EXPECT_EQ(Place(), SceneId::Overworld);
}

}  // namespace
