/*
 * Shows a bubble at points in and around its container and checks which side its tip takes, where
 * its body lands and what it hands to the shader. The placement moves the rectangle and sets the
 * tip of the bubble on the same object, so the tests steer through the one and read from the
 * other. Expected positions are relative to the container's middle.
 */
#include "Display/Material.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "UI/SpeechBubblePlacement.h"

namespace {

// A container from (-500, -300) to (500, 300) around the middle of the screen, with a new bubble of 200 × 100 in it.
struct SpeechBubbleTest : CanvasFixture {
    // Members are built in this order: the bubble's box needs its container, and the placement is
    // added to an object that already has its bubble.
    SceneObject& Container = Box("Container", {0, 0}, {1000, 600});
    SceneObject& Object = Box("Bubble", {0, 0}, {200, 100}, &Container);
    SdfSpeechBubble& Bubble = Object.Add<SdfSpeechBubble>();
    SpeechBubblePlacement& Placement = Object.Add<SpeechBubblePlacement>();

    // The container's middle lies at (200, 150) in the world, so the target can be given in the
    // coordinates that Centre() returns.
    void ShowAt(Vector2 target) { Placement.ShowAtWorldPosition({Vector2(200, 150) + target, 0}); }
    Vector2 Centre() { return Bubble.GetRectTransform().AnchoredPosition(); }
    void ExpectNear(Vector2 value, Vector2 expected) {
        EXPECT_LT(Distance(value, expected), 0.01f) << value.x << ", " << value.y;
    }
};

TEST_F(SpeechBubbleTest, TheTipHasRoundCornersAndReachesIntoTheBody) {
    App.Step();
    DrawList list;
    Root.Show(list, Root.GetView());
    const DrawItem& item = list.Items().front();
    EXPECT_EQ(item.Material->Name, "SpeechBubble (Bubble)");
    // The apex is the centre of the round corner: with the roundness of 4 the tip ends at -71.12 -
    // 4 = -75.12, which is also the lower edge of the mesh. The base lies at -49, one unit inside
    // the body's edge at -50, so no gap shows between them.
    ExpectNear(Vector2(item.Material->GetVector("_TipApex")), {0, -71.12f});
    ExpectNear(Vector2(item.Material->GetVector("_TipBaseA")), {-15.80f, -49});
    ExpectNear(Vector2(item.Material->GetVector("_TipBaseB")), {15.80f, -49});
    EXPECT_EQ(item.Material->GetFloat("_TipRoundness"), 4);
    ExpectNear(Vector2(item.Mesh->Positions[0]), {-100, -75.12f});
    ExpectNear(Vector2(item.Mesh->Positions[2]), {100, 50});

    // The room along a side grows with its length: the bottom is 200 long and the left side 100,
    // and half of the difference is the 50 between 52 and 2.
    EXPECT_FLOAT_EQ(Bubble.GetTipTravel(SdfSpeechBubbleTipSide::Bottom), 52);
    EXPECT_FLOAT_EQ(Bubble.GetTipTravel(SdfSpeechBubbleTipSide::Left), 2);
    // Angles are limited to 80.
    Bubble.SetTipAngle(120);
    EXPECT_EQ(Bubble.TipAngle(), 80);
}

TEST_F(SpeechBubbleTest, PicksTheSideThatFits) {
    struct Case {
        Vector2 Target;
        SdfSpeechBubbleTipSide Side;
        Vector2 Centre;
        float TipPosition;
    };
    // The body's edge stays 28 from the target, so below the tip's side the centre is 50 + 28 = 78
    // away, and 100 + 28 = 128 sideways. At (0, 250) a bubble above the target would reach up to
    // 378, past the container's 300, so it hangs below. The last target is outside: the tip stops
    // at -356 - 128 = -484, 16 inside the container's edge.
    for (const Case& c : {Case{{0, 0}, SdfSpeechBubbleTipSide::Bottom, {0, 78}, 0.5f},
                          Case{{450, 0}, SdfSpeechBubbleTipSide::Right, {322, 0}, 0.5f},
                          Case{{-420, 0}, SdfSpeechBubbleTipSide::Left, {-292, 0}, 0.5f},
                          Case{{0, 250}, SdfSpeechBubbleTipSide::Top, {0, 172}, 0.5f},
                          Case{{-600, -20}, SdfSpeechBubbleTipSide::Left, {-356, -20}, 0.5f}}) {
        ShowAt(c.Target);
        EXPECT_EQ(Bubble.TipSide(), c.Side) << c.Target.x << ", " << c.Target.y;
        ExpectNear(Centre(), c.Centre);
        EXPECT_NEAR(Bubble.TipPosition(), c.TipPosition, 0.001f);
        ExpectNear(Placement.TargetOffsetToFit(), {0, 0});
    }
}

TEST_F(SpeechBubbleTest, FollowsAndKeepsItsSideUntilAnotherTargetComes) {
    SceneObject& target = Box("Target", {0, 250}, {1, 1});
    Placement.SetTrackedTarget(&target.GetTransform());
    EXPECT_EQ(Bubble.TipSide(), SdfSpeechBubbleTipSide::Top);
    // For a new target here the tip would be at the bottom, as ShowAt shows below. Following only
    // moves the bubble, so it doesn't flip from side to side while its target wanders.
    RectTransform::Of(target).SetAnchoredPosition({10, 0});
    App.Step();
    EXPECT_EQ(Bubble.TipSide(), SdfSpeechBubbleTipSide::Top);
    ExpectNear(Centre(), {10, -78});
    ShowAt({10, 0});
    EXPECT_EQ(Bubble.TipSide(), SdfSpeechBubbleTipSide::Bottom);
    Placement.Hide();
    EXPECT_FALSE(Object.IsActive());
}

}  // namespace
