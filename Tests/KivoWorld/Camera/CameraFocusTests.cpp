/*
 * Builds small stages of subjects, cameras and scenery and checks how the view moves to a close-up
 * and back. Interacting with a subject raises its camera's priority, the mixer blends to it, and
 * blockers in the way fade along with the move. Each focus can be ended by a later one, so many
 * tests check that an older subject's release, hold or fade doesn't disturb the newer view. Times
 * are simulated: a standard move takes 0.75 seconds, and the tests run to just before or after
 * such moments.
 */
#include "Camera/CameraFocusBehaviour.h"
#include "Cameras/CameraMixer.h"
#include "Common/Errors.h"
#include "Display/MeshRenderer.h"
#include "KivoWorld/Support/NoCharacters.h"
#include "KivoWorld/Support/StageFixture.h"
#include "Physics/Collider.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Support/KeptLog.h"

using testing::ElementsAre;

namespace {

// Notes which scenes are asked for and finishes at once, so a door's request can be checked
// without loading a place. IsBusy lets a test pretend that another transition is still under way.
struct RecordedLoads final : ISceneCompositionManager {
    std::optional<SceneId> CurrentSceneId() const override { return {}; }
    bool IsTransitioning() const override { return IsBusy; }
    void SetPersistentScene(Scene&) override {}
    Task<> LoadAsync(SceneId sceneId, Asset<Template>, bool, CancelToken) override {
        Loads.push_back(sceneId);
        return Done();
    }
    Task<bool> NavigateBackAsync(Asset<Template>, CancelToken) override { throw Cancelled(); }
    Task<> UnloadAllAsync() override { return Done(); }
    void DestroyTransitions() override {}
    void AddBeforeRevealStep(BeforeRevealStep) override {}
    void RemoveBeforeRevealStep(const BeforeRevealStep&) override {}
    static Task<> Done() { co_return; }

    std::vector<SceneId> Loads;
    bool IsBusy = false;
};

struct CameraFocusTests : StageFixture {
    RecordedLoads Places;

    void Configure(Scope& scope) override {
        // Registered as an instance, so that the tests can read and change the very object that
        // the doors use.
        scope.RegisterInstance(Places).As<ISceneCompositionManager>();
        scope.Register<NoCharacters>().As<INpcManager>();
    }

    // Two high, with a camera six in front of it that looks at its feet.
    CameraFocusBehaviour& Subject(float x) {
        auto& object = Make(R"({"name": "Subject", "components": [{"type": "BoxCollider", "size": [1, 2, 1], "centre": [0, 1, 0]},
            {"type": "CameraFocusBehaviour", "focusCamera": "Close-up"}],
            "children": [{"name": "Close-up", "position": [0, 2, -6], "components": [{"type": "VirtualCamera", "lookAt": ".."}]},
                         {"name": "Stage", "position": [3, 2, -9], "components": [{"type": "VirtualCamera"}]}]})");
        // The cameras are children, so they move along: the close-up ends at (x, 2, -6).
        object.GetTransform().SetPosition({x, 0, 0});
        return *object.Find<CameraFocusBehaviour>();
    }
    static VirtualCamera& CameraOf(const Component& subject, const char* name = "Close-up") {
        return *subject.Object().Child(name)->Find<VirtualCamera>();
    }
    // Halfway between the subject at that x and its camera.
    NpcOcclusionBlocker& Tree(float x, std::shared_ptr<Material> material) {
        auto& object = App.Get<Scenes>().Create("Tree");
        // The box is three high and its centre is at 1.5, so it stands on the ground.
        object.GetTransform().SetPosition({x, 1.5f, -3});
        auto& renderer = object.Add<MeshRenderer>();
        renderer.SetMesh(std::make_shared<Mesh>(Mesh::Box({1, 3, 1})));
        renderer.SetMaterial(std::move(material));
        return object.Add<NpcOcclusionBlocker>();
    }
    std::shared_ptr<Material> Paint() { return App.Get<Assets>().Load<Material>("World/Materials/Paint.json"); }
};

TEST_F(CameraFocusTests, TheViewArcsInWithoutAJumpAndComesBackCentredOnTheSubject) {
    auto& subject = Subject(5);
    subject.OnInteract();
    EXPECT_TRUE(Controller->IsTransitioning());
    Run(0.01);
    EXPECT_THAT(EyePosition(), IsNear(Vector3(0, 30, -30), 0.1));
    // After one frame of 0.01 there is 0.74 left of the 0.75 that the move takes.
    EXPECT_NEAR(Controller->TransitionSecondsRemaining(), 0.74, 1e-4);
    Run(0.365);
    // Halfway the distance is the geometric mean, which a straight blend's 24 is far from.
    EXPECT_NEAR(Distance(EyePosition(), {5, 0, 0}), 16.4, 0.8);
    Run(0.4);
    EXPECT_FALSE(Controller->IsTransitioning());
    EXPECT_THAT(EyePosition(), IsNear(Vector3(5, 2, -6), 1e-3));

    EXPECT_TRUE(subject.OnDeinteract());
    // On the way back the subject must stay within half a pixel of the middle in every frame, not
    // just at the end.
    for (int frame = 0; frame < 80; ++frame) {
        Run(0.01);
        EXPECT_LT(Distance(OnScreen({5, 0, 0}), Middle), 0.5);
    }
    // The overview has moved to x = 5, over the subject, instead of returning to 0.
    EXPECT_THAT(EyePosition(), IsNear(Vector3(5, 30, -30), 1e-3));
    // The focus is already given back, so there is nothing left to release.
    EXPECT_FALSE(subject.OnDeinteract());
}

TEST_F(CameraFocusTests, ItIsSettledJustBeforeTheCameraArrives) {
    // A blend of two seconds makes the moment of settling visible: it falls between 1.77 and 1.82,
    // before the camera has fully arrived.
    Eye->Find<CameraMixer>()->AddCustomBlend({"Overview", "Close-up", 2});
    auto& subject = Subject(0);
    subject.OnInteract();
    Run(1.77);
    EXPECT_FALSE(subject.IsSettled());
    Run(0.05);
    EXPECT_TRUE(subject.IsSettled());
}

TEST_F(CameraFocusTests, ASecondFocusLowersTheFirstAndLeavesTheOverviewWhereItIs) {
    auto &first = Subject(5), &second = Subject(-5);
    const auto view = Controller->FocusOnObject(CameraOf(first));
    const auto waiting = Controller->WaitForBlendAsync(view, first.Ended());
    Run(0.3);
    EXPECT_FALSE(waiting.IsDone());
    const auto arriving = Controller->WaitForBlendAsync(Controller->FocusOnObject(CameraOf(second)), second.Ended());
    // The second focus ends the first one's use of the view immediately, before any frame has run.
    EXPECT_FALSE(view.Lasts());
    Run(0.7);
    // At 0.7 the second move is still short of its 0.75 seconds, while the wait for the first view
    // has ended with that view.
    EXPECT_TRUE(waiting.IsDone() && !arriving.IsDone());
    Run(0.1);
    EXPECT_TRUE(arriving.IsDone());
    // The overtaken camera goes to 9 and the focused one to 11, on either side of the 10 that a
    // default camera such as the room below has.
    EXPECT_EQ(CameraOf(first).Priority(), 9);
    EXPECT_EQ(CameraOf(second).Priority(), 11);
    // Only the first focus centred the overview. Doing it again for the second would have put it
    // at -5.
    EXPECT_NEAR(Overview->GetTransform().Position().x, 5, 1e-3);
}

TEST_F(CameraFocusTests, WithoutADefaultCameraAFocusFailsAndChangesNothing) {
    Overview->Destroy();
    Run(0.01);
    auto& camera = CameraOf(Subject(0));
    // The failure must come before anything is changed, so the camera's priority and the
    // controller's state stay as they were.
    EXPECT_THROW(Controller->FocusOnObject(camera), InvalidOperation);
    EXPECT_EQ(camera.Priority(), 0);
    EXPECT_EQ(Controller->CurrentState(), CameraState::Default);
}

TEST_F(CameraFocusTests, ACameraThatWasInFocusAtASceneChangeDoesNotTakeTheViewLater) {
    auto& pooled = Subject(0);
    pooled.OnInteract();
    Run(1);
    // Switched off while in focus, with its camera's priority raised. If that were kept, the
    // camera would beat the new room's 10 as soon as it is switched on again.
    pooled.Object().SetActive(false);
    auto& room = *Make(R"({"name": "Room", "components": [{"type": "VirtualCamera", "priority": 10}]})").Find<VirtualCamera>();
    Controller->SetDefaultCamera(room);
    pooled.Object().SetActive(true);
    Run(1);
    EXPECT_TRUE(room.IsLive());
}

TEST_F(CameraFocusTests, TheLongestHoldDelaysTheRelease) {
    auto& subject = Subject(0);
    subject.OnInteract();
    subject.RequestDeinteractHold(1.5f);
    // A shorter hold neither replaces the longer one nor adds to it. The release is due 1.5
    // seconds after the requests: not yet at 0.5 + 0.95 = 1.45, but done at 1.55.
    subject.RequestDeinteractHold(0.2f);
    Run(0.5);
    subject.OnDeinteract();
    Run(0.95);
    EXPECT_EQ(Controller->CurrentState(), CameraState::FocusedOnObject);
    Run(0.1);
    EXPECT_EQ(Controller->CurrentState(), CameraState::Default);
}

TEST_F(CameraFocusTests, ADelayedReleaseDoesNotEndALaterFocus) {
    auto &first = Subject(5), &second = Subject(-5);
    // The later focus is first the same subject again and then another one. The held release falls
    // due within the two seconds and must leave both alone.
    for (auto* next : {&first, &second}) {
        first.OnInteract();
        first.RequestDeinteractHold(1);
        first.OnDeinteract();
        next->OnInteract();
        Run(2);
        EXPECT_EQ(CameraOf(*next).Priority(), 11);
    }
}

TEST_F(CameraFocusTests, AnAnchoredCameraTurnsWithItsAnchorAndGoesHomeAfterwards) {
    auto& subject = Subject(0);
    auto& anchor = App.Get<Scenes>().Create("Facing");
    subject.SetPoseAnchor(anchor);
    subject.OnInteract();
    Run(1);
    anchor.GetTransform().SetRotation(Euler({0, 90, 0}));
    Run(0.01);
    // A quarter turn of the anchor carries the camera's offset (0, 2, -6) round to (-6, 2, 0),
    // although the subject itself hasn't turned.
    EXPECT_THAT(EyePosition(), IsNear(Vector3(-6, 2, 0), 1e-3));

    subject.FocusAlternate(CameraOf(subject, "Stage"));
    Run(1);
    // The alternate camera follows the anchor as well: (3, 2, -9) becomes (-9, 2, -3).
    EXPECT_THAT(EyePosition(), IsNear(Vector3(-9, 2, -3), 1e-3));
    subject.RestoreFocus();
    EXPECT_EQ(CameraOf(subject).Priority(), 11);
    subject.OnDeinteract();
    Run(0.1);
    // After the release both cameras are exactly at the local positions they were made with, so
    // the next focus starts from a clean pose.
    EXPECT_EQ(CameraOf(subject).GetTransform().LocalPosition(), Vector3(0, 2, -6));
    EXPECT_EQ(CameraOf(subject, "Stage").GetTransform().LocalPosition(), Vector3(3, 2, -9));
}

TEST_F(CameraFocusTests, WhatStandsInTheWayDissolvesWithTheMoveAndComesBack) {
    auto &first = Subject(5), &second = Subject(-5);
    auto &tree = Tree(5, Paint()), &other = Tree(-5, Paint());
    const auto& renderer = *tree.Object().Find<MeshRenderer>();
    first.OnInteract();
    Run(0.6);
    EXPECT_THAT(tree.Fade(), testing::AllOf(testing::Gt(0.5f), testing::Lt(1))) << "it takes as long as the camera";
    // The fade lives in the renderer's overrides. The loaded Paint asset must not get the keyword,
    // since other objects use it too.
    EXPECT_TRUE(renderer.HasOverrides() && !Paint()->IsEnabled("_OCCLUSION_FADE_ON"));
    Run(0.2);
    EXPECT_EQ(renderer.GetBlock(0).GetFloat("_OcclusionFade"), 1);
    EXPECT_FALSE(renderer.CastsShadow());
    // The other tree hides only the second subject, so it must not fade yet.
    EXPECT_EQ(other.Fade(), 0);

    second.OnInteract();
    // Zero seconds brings the first subject's scenery back at once instead of over the length of
    // the move.
    World->Get<ICameraOccluderFader>().FadeIn(first.Object(), 0);
    Run(0.8);
    EXPECT_EQ(other.Fade(), 1);
    EXPECT_FALSE(renderer.HasOverrides());
    EXPECT_TRUE(renderer.CastsShadow());
    // Ending the world in the middle of a close-up must also bring back what is still faded.
    World->End();
    EXPECT_EQ(other.Fade(), 0);
}

TEST_F(CameraFocusTests, ALampThatIsSwitchedDuringAFadeStaysSwitched) {
    auto& lamp = Tree(0, Paint());
    auto& renderer = *lamp.Object().Find<MeshRenderer>();
    const auto off = App.Get<Assets>().Load<Material>("World/Materials/Cloth.json");
    const auto copy = [](const auto& source) { return std::make_shared<Material>(*source); };
    lamp.SetFade(0.5f, copy);
    // The material changes while the fade's copy is showing. When the fade returns to 0, the
    // renderer must have this new material itself, neither the one from before the fade nor a
    // copy.
    renderer.SetMaterial(off);
    lamp.SetFade(0.2f, copy);
    lamp.SetFade(0, copy);
    EXPECT_EQ(renderer.GetMaterial(), off);
    EXPECT_FALSE(renderer.HasOverrides());
}

TEST_F(CameraFocusTests, APartThatCannotDissolveSwitchesOffHalfway) {
    KeptLog log;
    auto& subject = Subject(0);
    auto& tree = Tree(0, std::make_shared<Material>(std::make_shared<Shader>("Plain", "")));
    const auto& renderer = *tree.Object().Find<MeshRenderer>();
    // Without a dissolve the part is shown up to 0.49 and gone from 0.5 on.
    tree.SetFade(0.49f, {});
    EXPECT_TRUE(renderer.IsEnabled());
    tree.SetFade(0.5f, {});
    EXPECT_FALSE(renderer.IsEnabled());
    // It still counts as being in the way while its renderer is off. Otherwise it would come back
    // and vanish by turns.
    EXPECT_TRUE(tree.Hides({0, 2, -6}, subject.Object().Find<Collider>()->WorldBounds()));
    EXPECT_THAT(log.TakeErrors(), ElementsAre(testing::StartsWith("1 part(s) of 'Tree' can't dissolve")));
    // Switching the blocker off must not leave its part invisible.
    tree.SetEnabled(false);
    EXPECT_TRUE(renderer.IsEnabled());
}

TEST_F(CameraFocusTests, WhatCoversOnlyACheekIsInTheWayToo) {
    const Bounds subject = Subject(0).Object().Find<Collider>()->WorldBounds();
    // The subject is 0.5 wide to each side, and at the tree's depth the sight line to its edge
    // passes x = 0.27 to 0.32. A tree at 0.7 begins at 0.2 and covers that edge, while one at -0.9
    // ends at -0.4 and leaves it free.
    EXPECT_TRUE(Tree(0.7f, Paint()).Hides({0, 2, -6}, subject));
    EXPECT_FALSE(Tree(-0.9f, Paint()).Hides({0, 2, -6}, subject));
}

TEST_F(CameraFocusTests, GiantsInTheForegroundAndWhatIsFlownThroughFadeToo) {
    struct Thing {
        const char* What;
        Vector3 Place, Size;
        bool Fades;
    };
    // The close-up camera is at z = -6. The trees at -9.5 are behind it, so they matter only for
    // the flight from the overview at z = -30. Size alone doesn't decide: the house is the largest
    // and stays.
    const Thing things[] = {{"a mushroom before the camera", {0.8f, 0.2f, -4}, Vector3(0.4f), true},
                            {"a mushroom beside the subject", {1.2f, 0.2f, -1}, Vector3(0.4f), false},
                            {"a house whose wall reaches into the foreground", {7, 3, 0}, {9, 6, 12}, false},
                            {"a tree on the way there", {0, 3, -9.5f}, {1, 6, 1}, true},
                            {"a tree beside the way", {4, 3, -9.5f}, {1, 6, 1}, false}};
    std::vector<NpcOcclusionBlocker*> blockers;
    for (const Thing& thing : things) {
        blockers.push_back(&Tree(0, Paint()));
        blockers.back()->GetTransform().SetPosition(thing.Place);
        blockers.back()->Object().Find<MeshRenderer>()->SetMesh(std::make_shared<Mesh>(Mesh::Box(thing.Size)));
    }
    Subject(0).OnInteract();
    Run(1);
    // The flag compares as 1 or 0, so each thing must be either fully faded or untouched.
    for (std::size_t i = 0; i < blockers.size(); ++i) EXPECT_EQ(blockers[i]->Fade(), things[i].Fades) << things[i].What;
}

TEST_F(CameraFocusTests, WhoeverWalksIntoTheForegroundFadesUntilTheyHaveLeftIt) {
    auto& walker = Make(R"({"name": "Walker", "position": [8, 1, -3], "components": [{"type": "MeshRenderer"},
        {"type": "NpcOcclusionBlocker", "isWanderer": true}]})");
    walker.Find<MeshRenderer>()->SetMesh(std::make_shared<Mesh>(Mesh::Box({1, 2, 1})));
    walker.Find<MeshRenderer>()->SetMaterial(Paint());
    const auto& blocker = *walker.Find<NpcOcclusionBlocker>();
    auto& tree = Tree(0, Paint());
    Subject(0).OnInteract();
    Run(1);
    // The walker starts outside the view, steps into it and leaves again, all after the camera has
    // arrived. So wanderers must be checked during the close-up, while the tree stays faded
    // throughout.
    for (const auto& [x, fade] : {std::pair(8, 0), {1, 1}, {8, 0}}) {
        walker.GetTransform().SetPosition({float(x), 1, -3});
        Run(0.5);
        EXPECT_EQ(blocker.Fade(), fade) << x;
        EXPECT_EQ(tree.Fade(), 1);
    }
}

TEST_F(CameraFocusTests, WhoeverTakesTheViewEndsTheCloseUpBeforeAndMendsTheScenery) {
    auto &first = Subject(5), &second = Subject(-5);
    auto& tree = Tree(5, Paint());
    first.OnInteract();
    Run(1);
    // Asks the controller directly, so the first subject isn't told by any interaction that its
    // close-up is over.
    Controller->FocusOnObject(CameraOf(second));
    Run(1);
    EXPECT_EQ(tree.Fade(), 0);
    first.OnDeinteract();
    EXPECT_EQ(CameraOf(second).Priority(), 11) << "the view isn't the first one's to give back";
}

TEST_F(CameraFocusTests, ADoorStaysShutIfTheLearnerTurnsToSomethingElseOnTheWay) {
    auto& door = *Make(R"({"name": "Door", "position": [0, 2, -6], "components": [{"type": "VirtualCamera"},
        {"type": "CameraSceneTransitionTrigger", "triggerCamera": ".", "targetSceneId": "Cafe"}]})")
                      .Find<VirtualCamera>();
    auto& somebody = Subject(5);
    // The learner turns away before the move starts, in the middle of it, and after its 0.75
    // seconds but before the door's delay is over.
    for (const double seconds : {0.0, 0.3, 1.0}) {
        Controller->FocusOnObject(door);
        Run(seconds);
        somebody.OnInteract();
        Run(2);
        EXPECT_THAT(Places.Loads, testing::IsEmpty()) << seconds;
    }
    Controller->FocusOnObject(door);
    Run(2);
    EXPECT_THAT(Places.Loads, ElementsAre(SceneId::Cafe)) << "it opens for those who come back";
}

TEST_F(CameraFocusTests, ADoorOpensItsPlaceOnceAfterTheMoveItsDelayAndAnyFade) {
    for (const bool isBusy : {true, false}) {
        Places.IsBusy = isBusy;
        Places.Loads.clear();
        auto& door = *Make(R"({"name": "Door", "position": [0, 2, -6], "components": [{"type": "VirtualCamera"},
            {"type": "CameraSceneTransitionTrigger", "triggerCamera": ".", "targetSceneId": "Cafe"}]})")
                          .Find<VirtualCamera>();
        for (const int visit : {1, 2}) {
            Controller->FocusOnObject(door);
            Run(1.2);
            // At 1.2 the move is over but the delay isn't, so nothing has loaded on the first
            // visit. On the second the count is still the one from before.
            EXPECT_EQ(Places.Loads.size(), visit == 2);
            Run(0.2);
            // By 1.4 the door has opened, unless another transition holds it back. Then it opens
            // within the 0.02 after that one ends.
            EXPECT_EQ(Places.Loads.size(), !isBusy || visit == 2);
            Places.IsBusy = false;
            Run(0.02);
            Controller->ResetToDefault();
            Run(1);
        }
        EXPECT_THAT(Places.Loads, ElementsAre(SceneId::Cafe));
        // One sound for two visits, so the second visit triggers nothing at all.
        EXPECT_THAT(Heard.Take(), ElementsAre("sound"));
    }
}

}  // namespace
