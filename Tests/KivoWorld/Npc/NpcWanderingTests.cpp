/*
 * Runs a launched world and checks which characters stand still, which ones walk and where they
 * end up. The tests publish posting, talking and dialogue signals by hand, then run frames so that
 * the navigation controllers can react, and read positions back from the bodies. Those on the
 * small cast use short, fixed dwells to keep the waits brief. The last test plays ten minutes in
 * the real scenes instead and checks the whole cast for obstacles and neighbours after each frame.
 */
#include "CastFixture.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/ConversationSignals.h"
#include "Maths/Turning.h"
#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshes.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Physics/Collider.h"
#include "Physics/Physics.h"
#include "Quest/IQuestManager.h"
#include "Records/EnumNames.h"
#include "Unlocks/INpcUnlockPresenter.h"

#include <array>

namespace {

struct NpcWanderingTest : CastFixture {
    NpcWanderingTest() {
        // Equal bounds fix each dwell at half a second, and a chance of zero keeps looking around
        // out of the tests that do not ask for it.
        Settings().NpcWanderConfig.DwellSecondsMin = Settings().NpcWanderConfig.DwellSecondsMax = 0.5f;
        Settings().NpcWanderConfig.LookAroundChance = 0;
    }
    NpcNavigationController& Stroll(NpcKey npcKey) const { return *Find(npcKey)->Navigation(); }
};

TEST_F(NpcWanderingTest, ATappedCharacterFacesTheLearnerUntilEveryReasonHasGone) {
    LaunchWithCast();
    RunUntil([&] { return StateOf(NpcKey::Bramwell) == "Walk"; });
    Run(0.4);
    Publish(NpcPostedSignal{NpcKey::Bramwell, true});
    Publish(DialogueStartedSignal{NpcKey::Bramwell});
    // No frame runs between the signals and this reading, so the exact comparison below fails even
    // if he takes one more step after the tap.
    const Vector3 place = PlaceOf(NpcKey::Bramwell);
    Publish(DialogueCompletedSignal{NpcKey::Bramwell});
    // The dialogue is over but he is still posted, so one reason to stand remains for these three
    // seconds.
    Run(3);
    EXPECT_EQ(PlaceOf(NpcKey::Bramwell), place);
    EXPECT_NEAR(Find(NpcKey::Bramwell)->GetTransform().Forward().z, -1, 1e-4);
    EXPECT_EQ(StateOf(NpcKey::Bramwell), "Idle");

    Publish(NpcPostedSignal{NpcKey::Bramwell, false});
    Run(3);
    EXPECT_NE(PlaceOf(NpcKey::Bramwell), place);
}

TEST_F(NpcWanderingTest, WhoeverSpeaksInTheWelcomeStandsStillUntilItEnds) {
    LaunchWithCast();
    const auto bramwellTalks = [this](bool isTalking) {
        Publish(NpcTalkingChangedSignal{NpcKey::Bramwell, isTalking});
        return Stroll(NpcKey::Bramwell).IsPosted();
    };
    // Talking outside a dialogue posts nobody. The same signal counts only after a dialogue has
    // started.
    EXPECT_FALSE(bramwellTalks(true));
    Publish(DialogueStartedSignal{});
    EXPECT_TRUE(bramwellTalks(true));
    // Falling silent does not release him: once he has spoken he stays posted until the dialogue
    // completes, so he does not walk off between two of his lines.
    EXPECT_TRUE(bramwellTalks(false));
    Publish(DialogueCompletedSignal{});
    EXPECT_FALSE(bramwellTalks(true));
}

TEST_F(NpcWanderingTest, OthersLeaveTheViewOfAConversationAndChooseNoPlaceInIt) {
    LaunchWithCast();
    const auto blocksView = [&](Vector3 point) { return Stroll(NpcKey::Bramwell).BlocksFocusView(point, 8, 1.5f); };
    Publish(DialogueStartedSignal{NpcKey::Bramwell});
    // Mirra has to begin inside the view, or the checks below would pass without her having moved.
    ASSERT_TRUE(blocksView(PlaceOf(NpcKey::Mirra)));
    Run(1);
    for (int second = 0; second < 40; ++second) {
        // OccupiedPosition may be where a walk will end and not where the body is now, so this
        // also catches a badly chosen goal before she gets there.
        EXPECT_FALSE(blocksView(Stroll(NpcKey::Mirra).OccupiedPosition()));
        Run(1);
    }
}

TEST_F(NpcWanderingTest, EvenWhoWouldRatherLookAroundStepsOutOfTheViewAtOnce) {
    // Replaces the zero from the constructor. With certainty of looking around, only the blocked
    // view can make her walk within two seconds.
    Settings().NpcWanderConfig.LookAroundChance = 1;
    LaunchWithCast();
    Publish(DialogueStartedSignal{NpcKey::Bramwell});
    const auto isInView = [&] { return Stroll(NpcKey::Bramwell).BlocksFocusView(PlaceOf(NpcKey::Mirra), 8, 1.5f); };
    ASSERT_TRUE(isInView());
    Run(2);
    EXPECT_FALSE(isInView());
}

TEST_F(NpcWanderingTest, NobodyStaysRightBehindASpeaker) {
    LaunchWithCast();
    // Bramwell's home is the origin and he turns towards negative z in a dialogue, so this spot is
    // right behind him, a little off the middle.
    Find(NpcKey::Mirra)->Object().Find<NavMeshAgent>()->Warp({0.2f, 0, 2.5f});
    Publish(DialogueStartedSignal{NpcKey::Bramwell});
    Run(3);
    EXPECT_GT(std::abs(PlaceOf(NpcKey::Mirra).x), 2);
}

TEST_F(NpcWanderingTest, EvenTheWayHomeLeadsNobodyThroughTheViewOfAConversation) {
    LaunchWithCast();
    Publish(DialogueStartedSignal{NpcKey::Bramwell});
    Run(3);
    Stroll(NpcKey::Mirra).SetWanderRadius(1);  // her home lies in the view
    // Sampling ten times a second tests the path and not just its end, since a short cut through
    // the view would be over before a single late check.
    for (int tenth = 0; tenth < 100; ++tenth) {
        Run(0.1);
        ASSERT_FALSE(Stroll(NpcKey::Bramwell).BlocksFocusView(PlaceOf(NpcKey::Mirra), 8, 1.5f));
    }
}

TEST_F(NpcWanderingTest, WhoeverIsOutsideAShrunkenRadiusGoesHome) {
    LaunchWithCast();
    Get<IQuestManager>().Initialize({});  // with a quest to offer he would stay near his home
    RunUntil([&] { return Length(PlaceOf(NpcKey::Bramwell)) > 3; });
    Stroll(NpcKey::Bramwell).SetWanderRadius(2.5f);
    // Three frames are too few to walk more than 3 units. They only let him choose a new goal,
    // which is his home at the origin.
    Step(3);
    EXPECT_LT(Length(Stroll(NpcKey::Bramwell).OccupiedPosition()), 0.01f);
}

// Reports one chosen character as arriving. Newcomer can be changed while the world runs, which is
// how the test ends the arrival.
struct Arrivals final : INpcUnlockPresenter {
    void RegisterSpot(NpcUnlockSpot&) override {}
    void UnregisterSpot(NpcUnlockSpot&) override {}
    bool IsArriving(NpcKey npcKey) const override { return npcKey == Newcomer; }
    NpcKey Newcomer = NpcKey::Mirra;
};

TEST_F(NpcWanderingTest, ANewcomerIsLeftToItsArrivalAndGoesOnFromWhereThatEnds) {
    Overrides = [](Scope& world) { world.Register<Arrivals>().As<INpcUnlockPresenter>(); };
    LaunchWithCast();
    // Half a unit above the ground, so that any correction of the position by the navigation would
    // show in the exact comparison.
    Find(NpcKey::Mirra)->GetTransform().SetPosition({6, 0.5f, -6});
    Run(2);
    EXPECT_EQ(PlaceOf(NpcKey::Mirra), Vector3(6, 0.5f, -6));

    Get<Arrivals>().Newcomer = NpcKey::None;
    Step(2);
    EXPECT_FALSE(Stroll(NpcKey::Mirra).IsPosted());
    // Once released she is put on the ground below the same point: y goes from 0.5 to 0 while x
    // and z stay, so she neither jumps home nor back to where she spawned.
    EXPECT_LT(Distance(PlaceOf(NpcKey::Mirra), {6, 0, -6}), 0.01f);
}

struct TownStrollTest : WorldFixture {
    struct Stroller {
        NpcController* Body;
        Vector3 LastPlace;
        float Walked = 0, SecondsStill = 0;

        Vector3 Place() const { return Body->GetTransform().Position(); }
    };

    // Around its knees, where a wall, a bench or a trunk would be.
    const Collider* ObstacleAt(const Vector3& place) {
        std::array<Collider*, 8> found;
        // The sphere reaches from 0.13 to 0.57 above the place, which keeps it clear of flat
        // ground. Colliders that belong to a character are passed over, because the body would
        // otherwise find itself.
        for (const Collider* collider :
             App.Get<Physics>().OverlapSphere(place + Axis::Up * 0.35f, 0.22f, found, {Layers::All, false}))
            if (!collider->Object().FindAbove<NpcController>()) return collider;
        return nullptr;
    }
};

TEST_F(TownStrollTest, InTenMinutesNobodyIsStuckOrWalksThroughAnythingOrAnybody) {
    constexpr float FrameSeconds = 0.1f;
    // A fixed seed makes the run repeatable, so a failure can be played again. It has to come
    // before the launch, which may already draw numbers.
    Random::Shared().Seed(3);
    UseRealScenes();
    ChangePlayerState([](Json& state) { state.Set("worldScore", 1000).Set("onboardingStep", "complete"); });
    Launch();
    Await(Get<INpcManager>().WaitForPendingSpawnsAsync(SceneId::Overworld, 1000, Uncancellable));

    std::vector<Stroller> cast;
    for (const auto& entry : Settings().NpcRegistry->NpcEntries)
        if (auto* body = Get<INpcManager>().TryGetNpcControllerForKey(entry.NpcKey))
            cast.push_back({body, body->GetTransform().Position()});
    // Guards against an empty or half-spawned cast, with which the loop below would have little to
    // check.
    ASSERT_GE(cast.size(), 12u);

    for (float time = 0; time < 600; time += FrameSeconds) {
        App.Step(FrameSeconds);
        for (auto& one : cast) {
            const std::string& name = one.Body->Object().Name;
            // The exchange stores the new place and returns the old one, so the distance is what
            // this frame alone has added.
            const float step = Distance(std::exchange(one.LastPlace, one.Place()), one.Place());
            one.Walked += step;
            // At ten frames a second, 0.05 a frame is half a unit per second. Anything slower
            // counts as still, so a body that trembles against a wall is found too.
            one.SecondsStill = step > 0.05f ? 0 : one.SecondsStill + FrameSeconds;
            ASSERT_LT(one.SecondsStill, 90) << name;
            const Collider* obstacle = ObstacleAt(one.Place());
            ASSERT_FALSE(obstacle) << name << " is inside " << obstacle->Object().Name;
            // The span ends just before this stroller, so each pair is measured once a frame and
            // nobody is compared with themselves.
            for (const auto& other : std::span(cast.data(), &one)) ASSERT_GT(Distance(one.Place(), other.Place()), 0.75f) << name;
        }
    }
    for (const auto& one : cast) EXPECT_GT(one.Walked, 60) << one.Body->Object().Name;
}

}  // namespace
