// The prop drop, the glow, the plot and its tiles, each on a bare stage.
#include "Display/DisplayComponents.h"
#include "Display/MeshRenderer.h"
#include "KivoWorld/Support/StageFixture.h"
#include "Timeline/TimelineComponents.h"
#include "Timeline/TimelineDirector.h"
#include "Unlocks/Buildings/BuildingPlot.h"
#include "Unlocks/Buildings/PlinthTileMesh.h"
#include "Unlocks/Buildings/PlinthTileReveal.h"
#include "Unlocks/Buildings/StaggeredPropDrop.h"

// Declared outside the unnamed namespace on purpose: inside it this would be another function, and
// the program wouldn't link.
void AddUnlockComponents(ComponentTypes& types);

namespace {

struct RevealPiecesTest : StageFixture {
    // The types have to be known before a test makes an object from JSON that names them.
    RevealPiecesTest() {
        AddTimelineComponents(App.Get<ComponentTypes>());
        AddUnlockComponents(App.Get<ComponentTypes>());
    }

    // A prop with a renderer at x, on top of whatever else the test says of it.
    static std::string Prop(const std::string& name, float x, const std::string& member = "") {
        // The text in member is put straight after the component's type, so it has to begin with a
        // comma or be empty. Doubled braces are plain braces to fmt.
        return fmt::format(R"({{"name": "{}", "position": [{}, 0, 0], "components": [{{"type": "UnlockRevealMember"{}}},
            {{"type": "MeshRenderer", "mesh": "World/Meshes/Disc.json", "materials": ["World/Materials/Paint.json"]}}]}})",
                           name, x, member);
    }
    // Settings follow the same rule as a prop's member: a leading comma or nothing. The props go
    // under "UnlockedProps", where the helpers below look for them, and both events are noted in
    // the order they come.
    StaggeredPropDrop& MakeDrop(const std::string& settings, const std::vector<std::string>& props) {
        Lot = &Make(fmt::format(R"({{"components": [{{"type": "StaggeredPropDrop"{}}}], "children": [
            {{"name": "UnlockedProps", "components": [{{"type": "UnlockGlowTarget"}}], "children": [{}]}}]}})",
                                settings, fmt::join(props, ",")));
        auto& drop = *Lot->Find<StaggeredPropDrop>();
        drop.HeroLanded.Subscribe(drop, [this] { Events.emplace_back("landed"); });
        drop.Completed.Subscribe(drop, [this] { Events.emplace_back("completed"); });
        return drop;
    }
    SceneObject& PropNamed(const std::string& name) const { return *Lot->Child("UnlockedProps/" + name); }
    float HeightOf(const std::string& name) const { return PropNamed(name).GetTransform().LocalPosition().y; }
    Vector3 ScaleOf(const std::string& name) const { return PropNamed(name).GetTransform().LocalScale(); }
    // Height, scale, rotation and overrides are all checked, since a drop changes each of them on
    // its way.
    void ExpectAllAtRest() const {
        for (const SceneObject* prop : Lot->Child("UnlockedProps")->Children()) {
            EXPECT_EQ(HeightOf(prop->Name), 0) << prop->Name;
            EXPECT_EQ(ScaleOf(prop->Name), Vector3(1)) << prop->Name;
            EXPECT_EQ(prop->GetTransform().LocalRotation(), NoRotation) << prop->Name;
            EXPECT_FALSE(prop->Find<Renderer>()->HasOverrides()) << prop->Name;
        }
    }

    // Its grass is 2 m square, which makes four columns and rows.
    BuildingPlot& MakePlot() {
        // Four columns over 2 m are 0.5 m each, so the first tile's centre is at -1 + 0.25 =
        // -0.75. The corner where the wave starts lies right there.
        Lot = &Make(fmt::format(R"({{"components": [
            {{"type": "BuildingPlot", "lockedStage": "Locked", "tileReveal": ".", "buildingStartDelay": 0.5}},
            {{"type": "PlinthTileReveal", "grass": "Locked/Lawn/Grass", "grassRevealMaterial": "World/Materials/GrassReveal.json",
              "tileGlowMaterial": "World/Materials/TileGlow.json", "waveOrigin": "Corner", "waveSpeed": 2}}],
            "children": [{{"name": "Corner", "position": [-0.75, 0, -0.75]}}, 
                {{"name": "Locked", "children": [{{"name": "Lawn", "children": [{}]}}, {}, {}]}}]}})",
                                Prop("Grass", 0), Prop("Far", 3), Prop("Near", 1)));
        return *Lot->Find<BuildingPlot>();
    }

    // The object of the last MakeDrop or MakePlot. The helpers above follow it without a check, so
    // one of these has to come first.
    SceneObject* Lot = nullptr;
    std::vector<std::string> Events;
};

TEST_F(RevealPiecesTest, PropsDropInAWaveFromNearToFar) {
    // The props are listed out of order, so the wave can only come from their distances. Near
    // falls from its own height of 1 and Far from the usual 3; Rug only grows, and Fixed takes no
    // part.
    auto& drop = MakeDrop(R"(, "staggerStep": 0.5)",
                          {Prop("Far", 5), Prop("Near", 1, R"(, "travelDistanceOverride": 1)"),
                           Prop("Fixed", 0, R"(, "motion": "None")"), Prop("Rug", 9, R"(, "motion": "ScaleOnly")")});
    // Arming hides what will drop by scaling it to nothing, and leaves a prop without motion in
    // sight.
    drop.Arm();
    EXPECT_EQ(ScaleOf("Near"), Vector3(0));
    EXPECT_EQ(ScaleOf("Fixed"), Vector3(1));
    const auto play = drop.PlayAsync(Uncancellable);
    // A second call while the drop plays ends at once and doesn't start it again.
    EXPECT_TRUE(drop.PlayAsync(Uncancellable).IsDone());

    Run(0.6);
    EXPECT_GT(ScaleOf("Near").y, 0.5f);
    EXPECT_EQ(HeightOf("Near"), 1);
    EXPECT_EQ(ScaleOf("Far"), Vector3(0));
    EXPECT_EQ(HeightOf("Far"), 3);
    Run(1);
    EXPECT_GT(ScaleOf("Rug").y, 0.5f);
    EXPECT_EQ(HeightOf("Rug"), 0);
    EXPECT_THAT(Events, testing::IsEmpty());
    Run(0.3);
    // No prop is a hero here, but the landing is still announced, ahead of the completion.
    EXPECT_THAT(Events, testing::ElementsAre("landed", "completed"));
    ExpectAllAtRest();
}

// The hero is nearest and would lead the wave, but it waits at height 3 until the last chair has
// appeared. It lands between 1.63 and 1.73 seconds, while Chair5 is still above 2, and everything
// is down by 2.06.
TEST_F(RevealPiecesTest, TheHeroHangsUntilAllHaveAppearedAndLandsFirst) {
    std::vector props{Prop("House", 0, R"(, "role": "Hero")")};
    for (int i = 1; i <= 5; ++i) props.push_back(Prop(fmt::format("Chair{}", i), float(i)));
    const auto play = MakeDrop("", props).PlayAsync(Uncancellable);

    Run(1.3);
    EXPECT_EQ(HeightOf("House"), 3);
    EXPECT_NEAR(ScaleOf("Chair5").x, 1, 0.1);
    Run(0.33);
    EXPECT_THAT(Events, testing::IsEmpty());
    Run(0.1);
    EXPECT_THAT(Events, testing::ElementsAre("landed"));
    EXPECT_GT(HeightOf("Chair5"), 2);
    Run(0.33);
    EXPECT_TRUE(play.IsDone());
    ExpectAllAtRest();
}

TEST_F(RevealPiecesTest, ACancelledDropPutsEverythingAtRest) {
    auto& drop = MakeDrop(R"(, "autoDetectHero": true, "glowTarget": "UnlockedProps")", {Prop("House", 0), Prop("Chair", 2)});
    CancelSource cancel;
    const auto play = drop.PlayAsync(cancel);
    Run(1);
    // Shows that the drop is really under way, with a turn and a glow to undo. Otherwise the check
    // for rest at the end would prove little.
    EXPECT_NE(PropNamed("House").GetTransform().LocalRotation(), NoRotation);
    EXPECT_TRUE(PropNamed("Chair").Find<Renderer>()->HasOverrides());

    cancel.Cancel();
    Run(0.5);
    EXPECT_TRUE(play.IsCancelled());
    // A cancelled drop announces neither the landing nor the completion, so listeners can't take
    // it for a finished one.
    EXPECT_THAT(Events, testing::IsEmpty());
    ExpectAllAtRest();
}

TEST_F(RevealPiecesTest, GlowClipsAddUpAndLeaveOnlyOtherOverridesBehind) {
    auto& object = Make(fmt::format(R"({{"components": [{{"type": "TimelineDirector"}}, {{"type": "UnlockGlowTarget"}},
        {{"type": "UnlockGlowTrack", "binding": ".", "clips": [{{"duration": 2}}, {{"duration": 1}}]}}], "children": [{}, {}, {}]}})",
                                    Prop("Face", 0), Prop("BurnHalo", 0), Prop("BurnShell", 0)));
    auto& face = *object.Child("Face")->Find<Renderer>();
    const auto& halo = *object.Child("BurnHalo")->Find<Renderer>();
    PropertyBlock smile;
    // An override that isn't the glow's. It has to come through the glow unchanged.
    smile.SetFloat("_Tile", 3);
    face.SetBlock(0, smile);

    object.Find<TimelineDirector>()->Play();
    Run(0.5);
    // Both clips start at 0 and run at 0.5, so their glows of 1 each add up to 2. Face has a block
    // on slot 0 and gets the glow there; the halo has none and gets it for the whole renderer.
    EXPECT_EQ(face.GetBlock(0).GetFloat("_UnlockGlow"), 2);
    EXPECT_EQ(halo.GetBlock().GetFloat("_UnlockGlow"), 2);
    EXPECT_FALSE(object.Child("BurnShell")->Find<Renderer>()->HasOverrides());

    object.Find<TimelineDirector>()->Stop();
    // Only the glow is taken out of the block, so it equals the one set before. The halo isn't
    // drawn once its glow is over.
    EXPECT_EQ(face.GetBlock(0), smile);
    EXPECT_FALSE(halo.IsEnabled());
}

TEST_F(RevealPiecesTest, ThePlotLetsTheBuildingComeWhileTheTilesRunOn) {
    auto& plot = MakePlot();
    const auto& grass = *Lot->Child("Locked/Lawn/Grass")->Find<Renderer>();
    // Kept to prove later that the grass gets its own material back.
    const auto restMaterial = grass.GetMaterial();
    const auto buildIn = plot.PlayBuildInAsync(Uncancellable);

    Run(0.38);
    EXPECT_FALSE(Lot->Child("Locked/Near")->IsActive());
    EXPECT_TRUE(Lot->Child("Locked/Far")->IsActive());
    EXPECT_EQ(grass.GetBlock().GetVector("_PlinthRevealCells"), Vector4(4, 4, 0, 0));
    // A reference to the live list, so the check at the end sees whether the tiles were cleared.
    const auto& tiles = Lot->Find<InstancedRenderer>()->Instances;
    ASSERT_EQ(tiles.size(), 1u);
    // Column 3 of the matrix is the tile's position. The one tile so far is that of the corner
    // where the wave starts.
    EXPECT_THAT(Vector3(tiles[0][3]), IsNear(Vector3(-0.75, 1.05, -0.75), 1e-4));

    Run(0.2);
    // At 0.58 seconds the building's delay of 0.5 is over, so the build-in returns although the
    // wave isn't finished.
    EXPECT_TRUE(buildIn.IsDone());
    // Unlocking hides the locked stage, but the grass has to stay until the tiles have covered it.
    plot.SetUnlocked(true);
    EXPECT_TRUE(grass.IsActive());
    EXPECT_NE(grass.GetMaterial(), restMaterial);

    Run(2);
    EXPECT_FALSE(grass.IsActive());
    EXPECT_EQ(grass.GetMaterial(), restMaterial);
    EXPECT_TRUE(grass.CastsShadow() && !grass.HasOverrides() && tiles.empty());
}

// Near is already hidden at 0.38 seconds, so locking has to bring it back. The three seconds after
// it show that no leftover of the wave hides or shrinks the dressing again.
TEST_F(RevealPiecesTest, LockingAPlotInItsBuildInDressesItForGood) {
    auto& plot = MakePlot();
    const auto buildIn = plot.PlayBuildInAsync(Uncancellable);
    Run(0.38);
    plot.SetUnlocked(false);
    Run(3);
    for (const SceneObject* dressing : Lot->Child("Locked")->Children()) {
        EXPECT_TRUE(dressing->IsActive());
        EXPECT_EQ(dressing->GetTransform().LocalScale(), Vector3(1));
        // The lawn's renderer is on its child, so the search has to go below the dressing itself.
        EXPECT_FALSE(dressing->FindBelow<Renderer>()->HasOverrides());
    }
}

TEST(PlinthTileMesh, FacesOutwardsWhateverItsCorners) {
    // A radius of 9 is far too big for a tile of size 1. It gives the same counts and bounds as a
    // fitting one, so it is limited; a radius of 0 gives the plain, smaller mesh.
    for (const auto& [radius, vertices, triangles] : {std::tuple{0.1f, 146u, 96u}, {0, 26, 16}, {9, 146, 96}}) {
        const auto mesh = BuildTileMesh(1, 0.5f, radius);
        EXPECT_EQ(mesh->Positions.size(), vertices);
        ASSERT_EQ(mesh->Indices.size(), triangles * 3);
        EXPECT_THAT(mesh->GetBounds().Size(), IsNear(Vector3(1, 1, 0.5), 1e-5));
        for (std::size_t i = 0; i < mesh->Indices.size(); i += 3) {
            const auto corner = [&](int k) { return mesh->Positions[mesh->Indices[i + k]]; };
            // The origin lies within the tile, so the normal of a face that looks outwards can't
            // point back towards it. The small negative limit allows for rounding.
            EXPECT_GE(Dot(Cross(corner(1) - corner(0), corner(2) - corner(0)), corner(0)), -1e-6);
        }
    }
}

}  // namespace
