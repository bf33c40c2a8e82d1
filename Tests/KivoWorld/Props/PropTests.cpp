/*
 * Taps props and checks how they bounce, hop, swing, ripple, launch what stands on them, switch,
 * shed leaves and flicker. A prop is written as JSON with the components under test, tapped
 * through its interactable or by a tap on the stage, and measured after a set time. Those times
 * are chosen to fall before, during and after a movement. Leaves come from a pool whose parent
 * object the fixture keeps, so a test can look for them there.
 */
#include "Display/Light.h"
#include "Display/MeshRenderer.h"
#include "Interaction/InteractableObject.h"
#include "KivoWorld/Support/StageFixture.h"
#include "Pooling/PrefabPool.h"
#include "Props/BoopBehaviour.h"
#include "Props/BoopLeaf.h"
#include "Support/KeptLog.h"

using testing::ElementsAre;

namespace {

struct PropTests : StageFixture {
    SceneObject& Pool = App.Get<Scenes>().Create("Pool");

    void Configure(Scope& scope) override {
        scope.Register<PrefabPool>(Named<"parent", Ref<SceneObject>>{Pool}, PrefabPoolConfig{}).As<IPrefabPool>();
    }

    SceneObject& Prop(const std::string& components, const std::string& children = "") {
        // Doubled braces are fmt's way of writing single ones. At least one component has to be
        // given, since a comma stands before it, while children may be empty.
        return Make(fmt::format(R"({{"name": "Prop", "components": [{{"type": "InteractableObject"}}, {}], "children": [{}]}})",
                                components, children));
    }
    static void Boop(SceneObject& prop) { prop.Find<InteractableObject>()->Interact(); }
    static Vector3 ScaleOf(const SceneObject* object) { return object->GetTransform().LocalScale(); }
    // Leaves that are back in the pool remain below it but inactive, so only the active ones count
    // as flying.
    std::vector<BoopLeaf*> FlyingLeaves() {
        auto leaves = Pool.FindAllBelow<BoopLeaf>();
        std::erase_if(leaves, [](const BoopLeaf* leaf) { return !leaf->IsActive(); });
        return leaves;
    }
};

TEST_F(PropTests, ABounceKeepsItsVolumeAndNeverAddsUp) {
    auto& prop = Prop(R"({"type": "BoopBehaviour", "duration": 1})");
    prop.Find<BoopBehaviour>()->SetStrength(0.5f);
    for (int tap = 0; tap < 2; ++tap) {
        Boop(prop);
        Run(0.12);
        // The height 0.86 is matched by a width and depth of about 1.078, and the product of the
        // three is 1. The second tap lands in the middle of a bounce and must give the same shape,
        // so a bounce starts from the resting scale and not from the current one.
        EXPECT_THAT(ScaleOf(&prop), IsNear(Vector3(1 / std::sqrt(0.86f), 0.86f, 1 / std::sqrt(0.86f)), 1e-3));
    }
    Run(1);
    EXPECT_EQ(ScaleOf(&prop), Vector3(1));
}

TEST_F(PropTests, AHopLiftsItsTargetWhichIsPutBackWhenThePropIsHidden) {
    auto& prop = Prop(R"({"type": "BoopHopBehaviour", "target": "Body"})",
                      R"({"name": "Body", "position": [0, 1, 0], "scale": [2, 2, 2]})");
    const Transform& body = prop.Child("Body")->GetTransform();
    Boop(prop);
    Run(0.18);
    // The body has risen by 0.75 from its authored height of 1, so the hop is added to the place
    // it was given.
    EXPECT_NEAR(body.LocalPosition().y, 1.75, 0.01);
    EXPECT_NEAR(ToEuler(body.LocalRotation()).y, 4, 0.05);
    // Hiding the prop in mid-hop has to restore position, rotation and scale exactly, or it would
    // come back crooked when shown again.
    prop.SetActive(false);
    Run(0.1);
    EXPECT_EQ(body.ToWorld(), Placed({0, 1, 0}, NoRotation, Vector3(2)));
}

TEST_F(PropTests, ASwingSwingsAtEachTapAndComesToRest) {
    auto& swing = Prop(R"({"type": "PlayAnimationBehaviour"}, {"type": "Animator", "graph": "World/Animators/Swing.json"})",
                       R"({"name": "Model", "children": [{"name": "Seat1"}, {"name": "Seat2"}]})");
    const Transform& seat = swing.Child("Model")->Child("Seat1")->GetTransform();
    for (int tap = 0; tap < 2; ++tap) {
        Boop(swing);
        Run(0.4);
        EXPECT_NEAR(ToEuler(seat.LocalRotation()).x, 42, 2);
        // Three seconds let the swing come to rest, so the second round proves that a tap restarts
        // the animation and does not add to a running one.
        Run(3);
        EXPECT_THAT(seat.Forward(), IsNear(Axis::Forward, 1e-3));
    }
}

TEST_F(PropTests, ARippleRunsThroughItsPartsAndSkipsThoseThatAreGone) {
    auto& fence = Prop(R"({"type": "BoopRippleBehaviour", "parts": ["A", "B", "C"]})",
                       R"({"name": "A", "components": [{"type": "BoopBehaviour"}]}, {"name": "B"},
                          {"name": "C", "components": [{"type": "BoopBehaviour"}]})");
    // One part is removed before the tap, so the ripple meets a gap on its way from A to C.
    fence.Child("B")->Destroy();
    Run(0.01);
    Boop(fence);
    // At 0.15 seconds A is moving and C is not, and by 0.18 C has begun. The parts therefore start
    // one after another, and the gap does not end the ripple.
    Run(0.15);
    EXPECT_NE(ScaleOf(fence.Child("A")), Vector3(1));
    EXPECT_EQ(ScaleOf(fence.Child("C")), Vector3(1));
    Run(0.03);
    EXPECT_LT(ScaleOf(fence.Child("C")).y, 1);
}

TEST_F(PropTests, ATableLaunchesItsCupAndPassesOnATapThatIsAimedAtTheCup) {
    auto& table = Prop(R"({"type": "BoxCollider", "size": [8, 4, 8]}, {"type": "BoopLaunchRidersBehaviour", "riders": ["Cup"]},
                          {"type": "BoopVocabularyBehaviour", "propKey": "table"}, {"type": "PlaySoundBehaviour"})",
                       R"({"name": "Cup", "components": [{"type": "SphereCollider"}, {"type": "InteractableObject"},
                          {"type": "BoopBehaviour"}, {"type": "BoopVocabularyBehaviour", "propKey": "cup", "labelAnchor": "."}]})");
    // The box is 8 wide, so this point is on the table but clear of the cup in the middle.
    Tap({2, 0, 0});
    EXPECT_THAT(Heard.Take(), ElementsAre("label prop_name_table Prop 2", "prop table", "tap Default true"));
    // The launch comes late: after 0.05 seconds the cup is untouched, and after 0.1 it is
    // squashed.
    Run(0.05);
    EXPECT_EQ(ScaleOf(table.Child("Cup")), Vector3(1));
    Run(0.05);
    EXPECT_LT(ScaleOf(table.Child("Cup")).y, 1);

    // The cup's sphere lies inside the table's box, so the tap is meant for the cup even though
    // the table surrounds it. Only the cup may be heard, or one tap would teach two words.
    Tap({0, 0, 0});
    EXPECT_THAT(Heard.Take(), ElementsAre("label prop_name_cup Cup 0", "prop cup", "tap Default true"));
}

TEST_F(PropTests, AToggleSwitchesObjectsAndAMaterial) {
    auto& lamp = Prop(R"({"type": "MeshRenderer", "materials": ["World/Materials/Paint.json", "World/Materials/Paint.json"]},
        {"type": "BoopToggleBehaviour", "stateA": ["Lit"], "stateB": ["Dark"], "startInStateB": true, "materialTarget": ".",
         "materialSlot": 1, "stateAMaterial": "World/Materials/Bulb.json", "stateBMaterial": "World/Materials/Paint.json"})",
                      R"({"name": "Lit"}, {"name": "Dark"})");
    const auto& renderer = *lamp.Find<MeshRenderer>();
    // Begins unlit because the prop starts in state B. Each round checks before it taps, so the
    // three values cover the start, one switch and the switch back.
    for (const bool isLit : {false, true, false}) {
        EXPECT_EQ(lamp.Child("Lit")->IsActive(), isLit);
        EXPECT_EQ(lamp.Child("Dark")->IsActive(), !isLit);
        // Slot 0 keeps the paint throughout, so a difference between the slots means that slot 1
        // holds the bulb, and that only the chosen slot was changed.
        EXPECT_EQ(renderer.GetMaterial(1) != renderer.GetMaterial(0), isLit);
        Boop(lamp);
    }
}

TEST_F(PropTests, LeavesFallAndGoBackToThePoolAndStopWhenTakenBackEarly) {
    // Equal bounds and no jitter make the number of leaves and the time of their fall predictable.
    auto& tree = Prop(
        R"({"type": "BoopLeafDropBehaviour", "leafPrefab": "World/Templates/Leaves/Leaf.json", "minLeaves": 4, "maxLeaves": 4,
                          "fallDurationJitter": 0})");
    for (int tap = 0; tap < 2; ++tap) {
        Boop(tree);
        // After 2 seconds the leaves are low but still in the air and visible, and 0.7 seconds
        // later they are all back. The second round shows that a tree can shed again after that.
        Run(2);
        ASSERT_EQ(FlyingLeaves().size(), 4u);
        for (const BoopLeaf* leaf : FlyingLeaves()) {
            EXPECT_NEAR(leaf->GetTransform().Position().y, 0.4, 0.2);
            EXPECT_GT(leaf->GetTransform().LocalScale().x, 0);
        }
        Run(0.7);
        EXPECT_THAT(FlyingLeaves(), ElementsAre());
    }
    Boop(tree);
    Run(1);
    // Found before the release, because an inactive leaf would no longer be listed. The reference
    // stays usable, as the pool keeps its objects.
    const Transform& leaf = FlyingLeaves().front()->GetTransform();
    World->Get<IPrefabPool>().ReleaseAll();
    const Vector3 stopped = leaf.Position();
    // A fall that went on after the release would move a leaf that the pool may already have lent
    // to someone else.
    Run(1);
    EXPECT_EQ(leaf.Position(), stopped);
}

TEST_F(PropTests, WhatWasNotAuthoredIsLogged) {
    KeptLog log;
    // The log has to exist before the prop is made, so that it catches the errors whether they
    // come on creation or on the tap.
    Boop(Prop(R"({"type": "BoopLeafDropBehaviour"}, {"type": "BoopVocabularyBehaviour"})"));
    EXPECT_THAT(log.TakeErrors(), ElementsAre("Prop has a BoopLeafDropBehaviour with no leaf prefab",
                                              "Prop has a BoopVocabularyBehaviour with no prop key"));
}

TEST_F(PropTests, ALampFlickersAfterItsPauseAndIsAsBeforeAfterwards) {
    auto& lamp = Prop(R"({"type": "MeshRenderer", "materials": ["World/Materials/Bulb.json"]}, {"type": "Light", "intensity": 2},
        {"type": "LampFlicker", "bulbRenderer": ".", "light": ".", "minPause": 1, "maxPause": 1, "minBrightness": 0.3})");
    const auto& bulb = *lamp.Find<MeshRenderer>();
    const auto& light = *lamp.Find<Light>();
    // The pause is exactly 1 second, so this stops just short of the first flicker.
    Run(0.95);
    EXPECT_EQ(light.Intensity(), 2);
    float dimmest = 2;
    for (int frame = 0; frame < 60; ++frame) {
        // Small steps are needed to meet the lowest point, which a longer run could jump over.
        Run(0.01);
        dimmest = std::min(dimmest, light.Intensity());
    }
    // The authored intensity 2 times the least brightness 0.3 gives 0.6, so brightness is a share
    // of the lamp's own light and not a fixed value.
    EXPECT_FLOAT_EQ(dimmest, 0.6f);
    // The bulb dims by the same share as the light, here its current intensity over 2. The value
    // is set on the renderer's block, so other lamps with this material keep theirs.
    EXPECT_FLOAT_EQ(bulb.GetBlock(0).GetFloat("_Intensity"), bulb.GetMaterial()->GetFloat("_Intensity") * light.Intensity() / 2);
    Run(0.1);
    EXPECT_EQ(light.Intensity(), 2);
    // The block is emptied and not filled with the old value, so the bulb follows its material
    // again.
    EXPECT_TRUE(bulb.GetBlock(0).IsEmpty());
}

}  // namespace
