/*
 * Checks how a path action turns progress into a place, how a tracker follows its target on the
 * canvas, how a toolkit stores templates and how nested routines are stepped. The path and tracker
 * tests build their objects from JSON through the fixture and read the outcome from Top. A path
 * first caches where the object is, is then performed at some progress, and can be reset to the
 * cached place.
 */
#include "AnimSequencer/Authoring/FlowToolkit.h"
#include "AnimSequencer/Authoring/ManualRoutineRunner.h"
#include "AnimSequencer/Paths/FlowCurveMaths.h"
#include "AnimSequencer/Paths/FlowCustomTransformPathAction.h"
#include "AnimSequencer/Tracking/FlowTransformProxy.h"
#include "AnimSequencer/Tracking/FlowTransformTracker.h"
#include "Packages/AnimSequencer/SequencerFixture.h"

using testing::ElementsAre;

namespace {

struct PathTest : SequencerFixture {
    // Nodes are x values on a line. Top starts at x = -1, which no path here visits, so an
    // untouched object can be told from one moved to 0. The text in more has to bring its own
    // leading comma.
    FlowCustomTransformPathAction& MakePath(const std::vector<int>& nodes, const std::string& settings,
                                            const std::string& more = "") {
        std::string list;
        for (const int x : nodes)
            list += std::string(list.empty() ? "" : ",") + R"({"fallbackPosition": [)" + std::to_string(x) + ", 0, 0]}";
        Make(R"({"components": [{"type": "FlowCustomTransformPathAction", "settings": {)" + settings + R"(}, "pathTargets": [)" +
             list + "]}" + more + "]}");
        Top->GetTransform().SetPosition({-1, 0, 0});
        return The<FlowCustomTransformPathAction>();
    }
    float WorldX() const { return Top->GetTransform().Position().x; }
};

TEST_F(PathTest, ProgressIsSpreadOverTheSegments) {
    // Cheap goes by length: 0.25 of the 40 units is 10. None gives the segments equal shares, so
    // 0.5 is the middle node. The Bezier case is 0.25 * 0 + 0.5 * 40 + 0.25 * 20 = 25.
    const struct {
        std::vector<int> Nodes;
        std::string Settings;
        float Progress, X;
    } cases[] = {
        {{0, 10, 40}, R"("distanceCalc": "Cheap")", 0.25f, 10},
        {{0, 10, 40}, R"("distanceCalc": "None")", 0.5f, 10},
        {{0, 10, 20, 30}, R"("distanceCalc": "None")", 1, 30},
        {{0, 10, 20}, R"("distanceCalc": "Expensive")", 0.5f, 10.4f},
        {{0, 10, 20}, R"("distanceCalc": "Expensive")", 1, 20},
        {{0, 20, 20}, R"("distanceCalc": "Cheap")", 1, 20},
        {{0, 40, 20}, R"("curveType": "Bezier")", 0.5f, 25},
        {{5}, "", 0.7f, 5},
        {{}, "", 0.7f, -1},
    };
    for (const auto& one : cases) {
        auto& path = MakePath(one.Nodes, one.Settings);
        path.CacheValues();
        path.PrepareState();
        path.PerformAction(one.Progress);
        EXPECT_NEAR(WorldX(), one.X, 0.06) << one.Settings << " at " << one.Progress;
        path.ResetToCache();
        EXPECT_NEAR(WorldX(), -1, 1e-4);
    }
}

TEST_F(PathTest, AnEaseThatOvershootsDoesNotBreakABezierPath) {
    EXPECT_THROW(FlowCurveMaths::Bezier(std::vector{Vector3(0)}, 1.01f), std::invalid_argument);
    // This ease takes progress below 0 and above 1 on its way, where the Bezier function throws.
    MakePath({0, 50}, R"("curveType": "Bezier")",
             R"(, {"type": "FlowMotion", "steps": [{"target": ".", "actions": [{"type": "Custom", "ease": "InOutBack"}]}]})");
    Run(1.1);
    EXPECT_NEAR(WorldX(), 50, 1e-3);
}

TEST_F(PathTest, ANodeFindsItsProxyAsSoonAsThatExistsAndTheLatestProxyWins) {
    auto& path = MakePath({0, 10}, "");
    path.SetPathTarget(1, std::string("goal"));
    // No proxy called goal exists yet, so the node has to find it when the action is performed.
    path.CacheValues();
    const auto addProxy = [&](float x) -> SceneObject& {
        SceneObject& object = App.Get<Scenes>().Create("Goal");
        object.GetTransform().SetPosition({x, 0, 0});
        object.Add<FlowTransformProxy>().Set("goal");
        return object;
    };
    addProxy(60);
    SceneObject& later = addProxy(80);
    path.PerformAction(1);
    EXPECT_NEAR(WorldX(), 80, 1e-3);
    later.Destroy();
    Run(0.01);
    path.PerformAction(1);
    EXPECT_NEAR(WorldX(), 60, 1e-3);
}

// The canvas is 400 × 300, and the camera shows one unit of the world as one of its units.
TEST_F(PathTest, ATrackerStaysAtTheEdgeAndComesBackOnlyWellInside) {
    auto& camera = App.Get<Scenes>().Create("Camera").Add<Camera>();
    camera.SetOrthographic(150);
    Make(
        R"({"components": [{"type": "RectTransform"}, {"type": "FlowTransformTracker", "keepOnScreen": true, "pixelPerfect": true,
        "offScreenPadding": {"top": 10}, "onScreenPadding": {"top": 50}, "keepOnScreenBorder": 20}]})");
    Run(0.01);
    SceneObject& target = App.Get<Scenes>().Create("Target");
    auto& tracker = The<FlowTransformTracker>();
    tracker.Track(target, {.World = Vector3(0, 0, 10)});
    std::vector<bool> changes;
    tracker.OnIsOffscreenChanged.Subscribe(Root, [&](bool isOffscreen) { changes.push_back(isOffscreen); });

    // The top edge is at 150. The target counts as off screen above 140 and as back below 100, so
    // 120 changes nothing. While it is off screen the tracker stops at 150 - 50 - 20 = 80: (400,
    // 800) is scaled by 0.1 to (40, 80). Whole pixels turn 30.3 into 30.
    const std::pair<Vector2, Vector2> moves[] = {
        {{30.3f, 135}, {30, 135}}, {{400, 800}, {40, 80}}, {{0, 120}, {0, 80}}, {{-10, 95}, {-10, 95}}};
    for (const auto& [to, shown] : moves) {
        target.GetTransform().SetPosition({to, 0});
        Run(0.02);
        EXPECT_EQ(The<RectTransform>().AnchoredPosition(), shown) << to.y;
    }
    EXPECT_THAT(changes, ElementsAre(true, false));

    camera.SetPerspective(60);
    // A target behind the camera is put at the edge on its side: 200 less the border of 20.
    target.GetTransform().SetPosition({20, 0, -60});
    Run(0.02);
    EXPECT_EQ(The<RectTransform>().AnchoredPosition(), Vector2(180, 0)) << "behind the camera, to its right";

    // Track places the tracker at once, with no frame in between: 20 plus the screen offset of 5.
    tracker.Track(Box("Coin", {-60, 20}, {10, 10}), {.Screen = Vector2(0, 5), .World = Vector3(0)});
    EXPECT_EQ(The<RectTransform>().AnchoredPosition(), Vector2(-60, 25));
}

TEST(FlowToolkitTest, StoresWhatACategoryDoesNotHoldYet) {
    auto toolkit = ReadRecord<FlowToolkit>(R"({"storeCategories": [{"name": "Buttons"}]})");
    EXPECT_TRUE(toolkit.HasCategory("buttons"));
    const Asset<Template> old(std::make_shared<Template>()), fresh(std::make_shared<Template>());
    toolkit.CreateCategory();
    toolkit.SetCategory(toolkit.GetCategoryByName("CATEGORY"));
    toolkit.StoreTemplates(std::vector{old, Asset<Template>()}, 0);
    // Repeats within one batch are both stored, and one removal takes both, which is why the count
    // falls from 3 to 1.
    toolkit.StoreTemplates(std::vector{fresh, old, fresh}, 9);
    toolkit.CleanStoredTemplates();
    EXPECT_EQ(toolkit.GetStoredTemplates().size(), 3u);
    toolkit.RemoveTemplate(fresh);
    EXPECT_EQ(toolkit.GetStoredTemplates().size(), 1u);
}

TEST(ManualRoutineTest, ANestedRoutineEndsFirstAndCostsNoStep) {
    using Next = std::variant<bool, ManualRoutine::Enumerator>;
    std::string calls;
    // The first step runs o and i, the second i and o: the outer routine resumes in the step in
    // which the inner one returns false.
    const ManualRoutine::Enumerator inner{[&] -> Next { return (calls += 'i').size() < 3; }};
    ManualRoutineRunner runner;
    runner.Play({[&] { return (calls += 'o') == "o" ? Next(inner) : Next(false); }});
    runner.Step();
    runner.Step();
    EXPECT_EQ(calls, "oiio");
    EXPECT_EQ(runner.ActiveCount(), 0u);
}

}  // namespace
