/*
 * Plays gem boxes from the learner's state to the ground and back: boxes are placed on the scene's
 * spots, a tap bursts one into gems, and a tap on a gem collects it. Boxes and gems come from a
 * pool, so the tests look only at active ones. The cases centre on what must survive leaving the
 * scene, refreshing the state or restarting, and on what is reported to the backend. State, scene
 * and registry have to be set before the launch.
 */
#include "Camera/ICameraOccluderFader.h"
#include "Camera/NpcOcclusionBlocker.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Gems/GemBoxLocatorCollection.h"
#include "Gems/GemCollectStreak.h"
#include "Gems/Objects/CollectGemBehaviour.h"
#include "Gems/Objects/GemScatterMovement.h"
#include "Gems/Objects/RewardBoxBehaviour.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Maths/Random.h"
#include "Physics/Collider.h"
#include "PlayerState/PlayerStateService.h"

#include <mutex>

#include <gmock/gmock.h>

namespace {

struct GemTest : WorldFixture {
    // Written by the backend's route and read by the test, each under the lock.
    struct Reports {
        std::mutex Lock;
        std::vector<Json> Bodies;
    };

    // The seed makes the scatter repeatable. The list needs at least one unopened box, because the
    // launch is followed by a wait for a box to appear.
    void LaunchWith(const std::string& boxes) {
        Random::Shared().Seed(1);
        UseScene(SceneId::Overworld, "Gems/ThreeSpots");
        ChangePlayerState([boxes](Json& state) { state.Set("gemState", Json::Object{{"gemBoxes", Json::Parse(boxes)}}); });
        Launch();
        RunUntil([&] { return !All<RewardBoxBehaviour>().empty(); });
    }
    // Those that are out of the pool.
    template <class T>
    std::vector<T*> All() {
        auto found = FindObject("[PrefabPool]")->FindAllBelow<T>();
        std::erase_if(found, [](const T* one) { return !one->Object().IsActive(); });
        return found;
    }
    template <class T>
    std::vector<Vector3> PlacesOf() {
        std::vector<Vector3> places;
        // The height is flattened away, so places can be compared with the spots on the ground.
        for (const T* one : All<T>()) places.push_back(one->GetTransform().Position() * Vector3(1, 0, 1));
        return places;
    }
    // Goes through the screen at the collider's centre, so the tap has to find its target as a
    // finger would.
    void TapOn(const Component& thing) { Tap(OnScreen(thing.Object().Find<Collider>()->WorldCentre())); }
    // Returns when the first gem is out. Gems may still be flying then, so tests that need them at
    // rest run on for a while.
    void OpenTheBox() {
        TapOn(*All<RewardBoxBehaviour>().at(0));
        RunUntil([&] { return !All<CollectGemBehaviour>().empty(); });
    }
    void LeaveAndReturn() {
        GoTo(SceneId::Cafe);
        EXPECT_TRUE(All<CollectGemBehaviour>().empty() && All<RewardBoxBehaviour>().empty());
        GoTo(SceneId::Overworld);
    }
};

// Of six rows, the acquired one is dropped and the second "a" overrides the first, which leaves
// four boxes with a count of 2 for "a". The scene has three spots, so one box goes without.
TEST_F(GemTest, UnopenedBoxesTakeFreeSpotsAndKeepThem) {
    LaunchWith(R"([{"gemBoxId": "old", "state": "acquired"}, {"gemBoxId": "a", "gemCount": 1}, {"gemBoxId": "b"},
                   {"gemBoxId": "a", "gemCount": 2}, {"gemBoxId": "c"}, {"gemBoxId": "d"}])");
    const auto listed = Collect<GemBoxesChangedSignal>().back().GemBoxes;
    ASSERT_EQ(listed.size(), 4u);
    EXPECT_EQ(listed[0].GemCount, 2);
    EXPECT_THAT(PlacesOf<RewardBoxBehaviour>(), testing::UnorderedElementsAre(Vector3(0), Vector3(0, 0, 4), Vector3(0, 0, -4)));

    const auto& opened = Collect<GemBoxAcquiredSignal>();
    Tap(OnScreen({0, 0.5f, 0}));
    Run(3);
    Await(Get<IPlayerStateService>().Refresh()->WhenComplete());  // which doesn't know of the opened box
    LeaveAndReturn();
    EXPECT_EQ(opened.size(), 1u);
    // The opened box stays away though the refreshed state still lists it, and the box without a
    // spot does not move into the free place.
    EXPECT_THAT(PlacesOf<RewardBoxBehaviour>(), testing::UnorderedElementsAre(Vector3(0, 0, 4), Vector3(0, 0, -4)));
}

TEST_F(GemTest, AStateWithoutAListOfBoxesChangesNothing) {
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 1}])");
    ChangePlayerState([](Json& state) { state.Set("gemState", Json::Object()); });
    const auto& published = Collect<GemBoxesChangedSignal>();
    // The launch has already published a list, so the count before the refresh is what must not
    // grow.
    const auto before = published.size();
    Await(Get<IPlayerStateService>().Refresh()->WhenComplete());
    EXPECT_EQ(published.size(), before);
}

TEST_F(GemTest, ABoxThatHidesTheSubjectOfACloseUpFadesAway) {
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 1}])");
    const Vector3 box = PlacesOf<RewardBoxBehaviour>().at(0) + Axis::Up;
    SceneObject& speaker = Spawn(R"({"name": "Speaker"})");
    // The camera stands three units to one side of the box and the subject three units to the
    // other, so the box lies right between them.
    Get<ICameraOccluderFader>().FadeOut(speaker, box - Vector3(3, 0, 0), Bounds::Around(box + Vector3(3, 0, 0), Vector3(1)),
                                        0.5f);
    Run(1);
    EXPECT_THAT(All<NpcOcclusionBlocker>(), testing::Contains(testing::Property(&NpcOcclusionBlocker::Fade, 1)));
}

TEST_F(GemTest, ABoxBurstsOnceAndEachStepIsReported) {
    const auto reports = std::make_shared<Reports>();
    BackendCall asked{.Verb = "PUT", .Path = "/v1/kivoworld/users/7/actions/any"};
    bool isKnown = false;
    // Finds the existing route through a sample call, so that the recording one can take over its
    // verb, path and access.
    const auto row = *Backend.Routes().Find(asked, isKnown);
    Backend.Routes().Add(row.Verb, row.Path, row.By, [reports](const BackendCall& call) -> BackendAnswer {
        const std::scoped_lock lock(reports->Lock);
        if (Json::Parse(call.Body)["type"].Text().starts_with("gem")) reports->Bodies.push_back(Json::Parse(call.Body));
        return Json(Json::Object{});
    });
    const auto reported = [&] {
        const std::scoped_lock lock(reports->Lock);
        return reports->Bodies;
    };
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 5}])");
    auto& box = *All<RewardBoxBehaviour>().at(0);
    const Vector3 centre = box.GetTransform().Position();
    // A press that is cancelled must not open the box, even after being held for a while.
    box.OnPressDown();
    Run(0.3);
    box.OnPressCancel();
    Run(1);
    EXPECT_TRUE(All<CollectGemBehaviour>().empty());

    OpenTheBox();
    // A second tap while the box bursts must not bring more gems: there are still five below.
    TapOn(box);
    Run(3);
    EXPECT_TRUE(All<RewardBoxBehaviour>().empty());
    EXPECT_EQ(box.Object().Child("Model")->Children().size(), 6u);
    ASSERT_EQ(All<CollectGemBehaviour>().size(), 5u);
    // Gems land in a ring around the box, between about 1.5 and 2.1 units from its centre.
    for (const Vector3& place : PlacesOf<CollectGemBehaviour>()) EXPECT_NEAR(Distance(place, centre), 1.8, 0.31);

    // Waits for the box's report before a gem is tapped, so the order of the two bodies is
    // certain.
    RunUntil([&] { return reported().size() == 1; });
    TapOn(*All<CollectGemBehaviour>().at(0));
    EXPECT_EQ(All<CollectGemBehaviour>().size(), 4u);
    RunUntil([&] { return reported().size() == 2; });
    const auto bodies = reported();
    EXPECT_EQ(bodies[0]["type"].Text(), "gem_box_acquired");
    // gemId carries the box's id in both reports. Opening reports no obtained gems; each collected
    // gem reports one.
    EXPECT_EQ(bodies[0]["payload"]["gemsActionPayload"], Json::Parse(R"({"gemId": "a", "obtainedGems": null})"));
    EXPECT_EQ(bodies[1]["type"].Text(), "gems_acquired");
    EXPECT_EQ(bodies[1]["payload"]["gemsActionPayload"], Json::Parse(R"({"gemId": "a", "obtainedGems": 1})"));
    EXPECT_EQ(bodies[1]["payload"]["courseId"].Text(), "es-en");
}

TEST_F(GemTest, AGemLandsClearOfWhatIsTall) {
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 6}])");
    // The tall block is 8 wide around x = 5.5, so it begins at 1.5, inside the ring where gems
    // land. They must stay below 1.15, which keeps them 0.35 clear of it.
    Spawn(R"({"position": [5.5, 0, 0], "components": [{"type": "BoxCollider", "size": [8, 4, 30]}]})");
    // The paving lies under the whole ring. It is low, so it must not count as an obstacle, or no
    // landing place would be left.
    Spawn(R"({"name": "Paving", "components": [{"type": "BoxCollider", "size": [30, 1, 30]}]})");
    OpenTheBox();
    Run(2);
    for (const Vector3& place : PlacesOf<CollectGemBehaviour>()) EXPECT_LT(place.x, 1.15f);
}

TEST_F(GemTest, LooseGemsComeBackWhereTheyLayEvenIfOneWasHeld) {
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 3}])");
    OpenTheBox();
    Run(2);
    TapOn(*All<CollectGemBehaviour>().at(0));
    const auto places = PlacesOf<CollectGemBehaviour>();
    auto& held = *All<CollectGemBehaviour>().at(0);
    const Vector3 scale = held.GetTransform().LocalScale();
    held.OnPressDown();
    EXPECT_NEAR(held.GetTransform().LocalScale().x / scale.x, 1.525, 0.001);

    // The second visit shows that putting the gems back also keeps them on record for the next
    // time.
    for (int visit = 0; visit < 2; ++visit) {
        LeaveAndReturn();
        EXPECT_THAT(PlacesOf<CollectGemBehaviour>(), testing::UnorderedElementsAreArray(places));
    }
    // The pooled object was left while enlarged by the press, so its size has to be restored
    // before it is used again.
    EXPECT_EQ(held.GetTransform().LocalScale(), scale);
}

TEST_F(GemTest, AllGemsOfAnOpenedBoxAreTheLearners) {
    // What the backend answers to gems is its own business.
    Backend.Routes().Amend("PUT", "/v1/kivoworld/users/{0}/actions/{1}", [](Json answer, const BackendCall& call) {
        return Json::Parse(call.Body)["type"].Text().starts_with("gem") ? Json(Json::Object()) : answer;
    });
    LaunchWith(R"([{"gemBoxId": "day-1-box-1", "gemCount": 3}])");
    // Looks the reader up at each call, because the world is ended and launched again in between.
    const auto gems = [&] { return Get<IPlayerStateReader>().Current()->LearnerState->Gems; };
    const int before = gems();
    OpenTheBox();
    Run(2);
    // A collected gem leaves the list, so the first entry is a different gem each time.
    for (int gem = 0; gem < 2; ++gem) TapOn(*All<CollectGemBehaviour>().at(0));
    Step(2);
    EXPECT_EQ(gems(), before + 2) << "each place's counter begins from it";
    End();
    Launch();
    EXPECT_EQ(gems(), before + 3) << "the last one still lay on the ground";
}

// After 0.3 seconds the gem is still in the air. On return it lies at resting height, about 0.65,
// not where the flight broke off, and it still knows its box.
TEST_F(GemTest, AGemThatWasLeftInFlightLiesWhereItWouldHaveLanded) {
    LaunchWith(R"([{"gemBoxId": "a", "gemCount": 1}])");
    OpenTheBox();
    Run(0.3);
    ASSERT_TRUE(All<GemScatterMovement>().at(0)->IsScattering());
    LeaveAndReturn();
    EXPECT_NEAR(All<CollectGemBehaviour>().at(0)->GetTransform().Position().y, 0.65, 0.11);
    const auto& collected = Collect<GemsAcquiredSignal>();
    TapOn(*All<CollectGemBehaviour>().at(0));
    ASSERT_EQ(collected.size(), 1u);
    EXPECT_EQ(collected[0].GemBoxId, "a");
}

TEST_F(GemTest, ReconcilesThatWaitForTheSameLoadPutAGemBackOnce) {
    // Nothing has loaded the gem's template yet.
    Settings().GemBoxRegistry = std::make_shared<GemBoxRegistry>(
        std::vector<GemBoxRegistry::Entry>{{GemBoxType::Gem, AssetReference<Template>("World/Templates/Gems/Gem.json")}});
    UseScene(SceneId::Overworld, "Gems/ThreeSpots");
    Launch();
    auto& placement = Get<IGemBoxPlacementManager>();
    placement.RegisterPersistentGemPlacement(SceneId::Overworld, {1, 0, 1}, "a");
    // Both calls come before the template has loaded, so both find the gem missing and wait for
    // the same load.
    for (int i = 0; i < 2; ++i) placement.ReconcileGemBoxesForLocators(*FindObject("Spots")->Find<GemBoxLocatorCollection>(), {});
    ASSERT_TRUE(All<CollectGemBehaviour>().empty());
    RunUntil([&] { return !All<CollectGemBehaviour>().empty(); });
    // Leaves time for a second copy to turn up before the gems are counted.
    Run(0.2);
    EXPECT_EQ(All<CollectGemBehaviour>().size(), 1u);
}

TEST_F(GemTest, BrokenRowsOfTheRegistryAreLogged) {
    Settings().GemBoxRegistry = std::make_shared<GemBoxRegistry>(
        std::vector<GemBoxRegistry::Entry>{{GemBoxType::Box, AssetReference<Template>("Missing.json")}, {GemBoxType::Box, {}}});
    UseScene(SceneId::Overworld, "Gems/ThreeSpots");
    Launch();
    // The duplicate row and the failed load are separate errors, and loading takes time, so the
    // test waits until both are in.
    RunUntil([&] { return Log.Messages(LogLevel::Error).size() >= 2; });
    EXPECT_THAT(Log.TakeErrors(), testing::ElementsAre("Encountered a duplicate gem box type Box",
                                                       testing::StartsWith("Failed to load prefab for gembox type (Box): ")));
}

// Three steps and a pause of 2.5 seconds: the streak climbs 0, 1, 2 and stays at 2. The gap from
// 2.0 to 4.5 is exactly 2.5 and still counts; the one from 5.0 to 7.6 is longer and starts again
// at 0.
TEST(GemCollectStreak, RisesToTheLastChimeUntilAPause) {
    const Clocks clocks;
    GemCollectStreak streak(clocks);
    std::vector<int> steps;
    for (const double now : {0.0, 1.0, 2.0, 4.5, 5.0, 7.6}) steps.push_back(streak.NextStep(3, 2.5f, now));
    EXPECT_THAT(steps, testing::ElementsAre(0, 1, 2, 2, 2, 0));
}

}  // namespace
