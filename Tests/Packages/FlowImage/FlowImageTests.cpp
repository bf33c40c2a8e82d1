/*
 * Builds the meshes of images from JSON components and checks them by geometry rather than by
 * stored pictures. A test makes an image with a core, which shapes it, or with mutators, which
 * change the finished mesh. It sets a size, sprite or fill and has the image populate the shared
 * Builder. Vertex counts, covered area, positions and texture coordinates are then read back from
 * there. Some tests step the engine instead, to see what is drawn, rebuilt or hit by a press.
 * Random cases use a fixed seed, so a failure comes back on the next run.
 */
#include "Canvas/CanvasComponents.h"
#include "Display/Texture.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "FlowImage/Bevel/BevelCore.h"
#include "FlowImage/Cores/AudioEqualizerCore.h"
#include "FlowImage/Cores/LineCore.h"
#include "FlowImage/Cores/OutlineCore.h"
#include "FlowImage/FlowImage.h"
#include "FlowImage/FlowImageComponents.h"
#include "FlowImage/Geometry/CircularBuffer.h"
#include "FlowImage/Geometry/CurveMaths.h"
#include "FlowImage/Mutators/AnimatedExtension.h"
#include "FlowImage/Mutators/TintExtension.h"
#include "FlowImage/SpriteMeshRaycastFilter.h"
#include "Maths/Random.h"
#include "Scene/ComponentTypes.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// None means an image without a sprite. It is still of the simple type, so None and Simple differ
// just in having a texture to map.
enum class Look { None, Simple, Sliced, Tiled };

// Images of 100 × 50 around the origin. The sprite is 32 pixels wide and high; sliced, it has a border of 8.
struct FlowImageTest : CanvasFixture {
    FlowImageTest() {
        AddCanvasComponents(App.Get<ComponentTypes>());
        AddFlowImageComponents(App.Get<ComponentTypes>());
    }

    static std::shared_ptr<Sprite> NewSprite(float border = 0, int pixels = 32) {
        // With the border of 8 on 32 pixels, the inner lines of a sliced sprite lie at texture
        // coordinates 0.25 and 0.75.
        return std::make_shared<Sprite>(std::make_shared<Texture>(Picture(pixels, pixels)),
                                        Sprite::Settings{.Border = {border, border, border, border}});
    }
    // The image refers to its core as \".\", a component on the same object, so the first entry in
    // components is normally the core under test. Tests of mutators pass other image fields
    // instead.
    FlowImage& Make(const std::string& components, Look look = Look::None,
                    const std::string& imageFields = R"("flowImageCore": ".")") {
        Template file;
        file.Content =
            Json::Parse(R"({"components": [{"type": "RectTransform", "sizeDelta": [100, 50]}, {"type": "FlowImage", )" +
                        imageFields + "}, " + components + "]}");
        auto& image = *App.Get<Scenes>().Instantiate(file, &Root.Object()).Find<FlowImage>();
        if (look != Look::None) image.SetSprite(NewSprite(look == Look::Sliced ? 8 : 0));
        image.SetType(look == Look::Sliced ? ImageType::Sliced : look == Look::Tiled ? ImageType::Tiled : ImageType::Simple);
        return image;
    }
    // On a builder that another graphic has left its mesh in.
    const std::vector<CanvasVertex>& Build(FlowImage& image) {
        // The leftover quad lies far outside any image here. A core that forgets to clear the
        // builder therefore fails on its vertex count, its area or its bounds. The returned list
        // belongs to Builder, so the next Build changes it.
        Builder.AddQuad({900, 900, 1, 1}, {}, {});
        image.OnPopulateMesh(Builder);
        return Builder.Vertices();
    }
    float CoveredArea() const {
        float area = 0;
        for (std::size_t i = 0; i < Builder.Indices().size(); i += 3) {
            const auto at = [&](int corner) { return Builder.Vertices().at(Builder.Indices()[i + corner]).Position; };
            // Half the length of the cross product is a triangle's area. The absolute value makes
            // the winding irrelevant, but triangles that overlap are counted twice, so a sum that
            // is right doesn't prove that nothing overlaps; ExpectSound checks that.
            area += std::abs(Cross(at(1) - at(0), at(2) - at(0)).z) / 2;
        }
        return area;
    }
    // Whether nothing is drawn twice, leaves the area, or isn't a number.
    void ExpectSound(const Rect& area) const {
        for (const CanvasVertex& vertex : Builder.Vertices()) {
            // Clamping leaves a point inside the area where it is, so the distance is how far a
            // vertex sticks out. A coordinate that isn't a number gives a distance that isn't one
            // either, and the comparison fails for it too.
            const Vector2 inside = glm::clamp(Vector2(vertex.Position), area.Min(), area.Max());
            ASSERT_LT(Distance(Vector2(vertex.Position), inside), 0.01f) << "not a number, or outside";
        }
        std::vector<CanvasVertex> corners;
        Builder.ExportTriangles(corners);
        const auto triangles = corners.size() / 3;
        const auto covers = [&](std::size_t triangle, Vector2 point) {
            const auto at = [&](std::size_t i) { return Vector2(corners[triangle * 3 + i % 3].Position); };
            float least = INFINITY, most = -INFINITY;
            for (std::size_t i = 0; i < 3; ++i) {
                const Vector2 edge = at(i + 1) - at(i), toPoint = point - at(i);
                // The signed distance of the point from the line through this edge; its sign tells
                // the side. The lower limit on the length avoids a division by zero when two
                // corners coincide.
                const float side = (edge.x * toPoint.y - edge.y * toPoint.x) / std::max(Length(edge), 1e-6f);
                least = std::min(least, side);
                most = std::max(most, side);
            }
            // Inside means on the same side of the three edges, whichever way the triangle winds.
            // Points within 0.02 of an edge count as outside, so neighbours that share an edge
            // aren't taken for an overlap, and flat triangles cover nothing.
            return least > 0.02f || most < -0.02f;
        };
        // On an area of 100 × 50 this gives 43 × 23 sample points. A point that no triangle covers
        // is accepted: gaps are left to the comparisons of the area.
        for (float x = area.X + 0.77f; x < area.Max().x; x += 2.31f)
            for (float y = area.Y + 0.57f; y < area.Max().y; y += 2.17f) {
                int layers = 0;
                for (std::size_t triangle = 0; triangle < triangles; ++triangle) layers += covers(triangle, {x, y});
                // A fatal assertion leaves just this method, not the test that called it. A caller
                // that loops has to ask HasFatalFailure to stop.
                ASSERT_LE(layers, 1) << "drawn twice at " << x << ", " << y;
            }
    }
    bool HasVertex(Vector2 position, std::optional<Vector2> uv = {}) const {
        return std::ranges::any_of(Builder.Vertices(), [&](const CanvasVertex& vertex) {
            // Positions may be off by 0.02 and texture coordinates by 0.001. Without a uv the
            // position alone decides.
            return Distance(Vector2(vertex.Position), position) < 0.02f && (!uv || Distance(Vector2(vertex.Uvs[0]), *uv) < 1e-3f);
        });
    }

    MeshBuilder Builder;
};

TEST_F(FlowImageTest, EachCoreBuildsItsShape) {
    // Marks a count or an area that a case leaves unchecked. No real value can be negative, so -1
    // is free for this.
    constexpr int Any = -1;
    // Closes the corner's braces but not those of the component, so a case can append further
    // fields such as symmetric or lockAll.
    const auto bevel = [](const std::string& corner) { return R"("BevelCore", "bottomLeft": {)" + corner + "}"; };
    const struct {
        std::string Core;
        ::Look Look;
        // The progress bars show it directly: 0.25 of a width of 100 puts the end at x = -25 and
        // covers 1250. With a minSize of 10, a fill of 0 still covers 10 * 50 = 500.
        float Fill;
        int Vertices;
        // Derived from the full 100 * 50 = 5000. A straight bevel of 10 by 20 takes off half of
        // 200 and leaves 4900; a square one takes all 200. Four insets of 80 by 10 are narrowed to
        // half the width, 50, so they remove 4 * 250 and leave 4000. The mitred outline reaches 10
        // to either side of the edge: 120 * 70 - 80 * 30 = 6000.
        float Area;
        // A vertex the shape must have, measured from the centre. The square inset of 60 by 40 at
        // the top left gives (-50 + 60, 25 - 40) = (10, -15), and the border of a sliced sprite
        // gives (-50 + 8, 25 - 8) = (-42, 17).
        Vector2 Point;
        // Checked together with the point, on the same vertex. A case without a sprite usually
        // leaves it out.
        std::optional<Vector2> Uv = {};
    } cases[] = {
        {R"("BevelCore")", Look::Simple, 1, 4, 5000, {50, -25}, Vector2(1, 0)},
        {bevel(R"("flags": ["Straight", "Round"], "inset": [10, 20])"), Look::None, 1, 7, 4900, {-40, -5}},
        {bevel(R"("flags": ["Square"], "inset": [10, 20])"), Look::None, 1, 7, 4800, {-40, -25}},
        {R"("BevelCore", "topLeft": {"flags": ["Square"], "inset": [60, 40]})", Look::None, 1, 7, 2600, {10, -15}},
        {bevel(R"("flags": ["Round"], "inset": [20, 20])"), Look::None, 1, 16, 4912, {-44.14f, -19.14f}},
        {bevel(R"("flags": 268, "inset": [20, 20], "bezierFactor": 1)"), Look::None, 1, 8, 4900, {-45, -20}},
        {bevel(R"("flags": ["ManualPoints"], "inset": [10, 20], "points": [[0.8, 0.8]])") + R"(, "lockAll": true)",
         Look::None,
         1,
         20,
         4840,
         {48, 21}},
        {bevel(R"("flags": ["Straight"], "inset": [80, 10])") + R"(, "symmetric": true)", Look::None, 1, 16, 4000, {0, -25}},
        {R"("BevelCore")", Look::Sliced, 1, 20, 5000, {-42, 17}, Vector2(0.25f, 0.75f)},
        {R"("BevelCore", "tileModeX": "RepeatUV")", Look::Tiled, 1, 4, 5000, {50, 25}, Vector2(50 / 32.0f, 1)},
        {R"("RoundedCornerCore")", Look::None, 1, 37, 4649, {-50, -5}},
        {R"("RoundedCornerCore", "perCornerRadius": true, "bottomLeftRadius": -1, "topRightRadius": 99, "cornerSegments": 0)",
         Look::None,
         1,
         11,
         4583,
         {25, 25}},
        {R"("OutlineCore", "cornerType": "Mitre")", Look::None, 1, 8, 6000, {-60, 35}},
        {R"("OutlineCore")", Look::None, 1, 24, 5624, {54.14f, 29.14f}},
        {R"("OutlineCore")", Look::Simple, 1, 24, 5624, {-40, 35}, Vector2(2 / 3.0f, 0)},
        {R"("OutlineCore", "cornerResolution": 0)", Look::None, 1, 12, 5200, {60, 15}},
        {R"("CircleCore")", Look::None, 1, 120, 3898, {50, 0}},
        {R"("CircleCore", "observeFillAmount": true, "anticlockwise": true, "innerOffset": 10)",
         Look::None,
         0.25f,
         120,
         981,
         {7.07f, -32.07f}},
        {R"("CircleCore", "segments": 25, "segmentSize": 180, "innerRadius": 0.5)",
         Look::Sliced,
         1,
         8 * (25 + 4),
         1469,
         {33, 0},
         Vector2(0, 0.25f)},
        {R"("CircleCore", "innerRadius": 0.9)", Look::Sliced, 1, 240, 740.5f, {50, 0}},
        {R"("GradientCircleCore", "gradient": {"colorKeys": [{"time": 0.3}, {"time": 0.7}]})", Look::None, 1, 360, 3898, {35, 0}},
        {R"("CropCore", "cropRect": {"x": 0, "y": 0, "width": 0.2, "height": 0.2})",
         Look::Simple,
         1,
         Any,
         5000,
         {-50, 25},
         Vector2(0, 0.5f)},
        {R"("CropCore", "cropRect": {"x": 0, "y": 0, "width": 1, "height": 1})",
         Look::Simple,
         1,
         Any,
         5000,
         {-50, 25},
         Vector2(0, 0.75f)},
        {R"("ProgressBarCore")", Look::Simple, 0.25f, 6, 1250, {-25, 25}, Vector2(0.25f, 1)},
        {R"("ProgressBarCore", "flip": true, "direction": "Vertical")", Look::Simple, 0.2f, 6, 1000, {50, 15}, Vector2(1, 0.8f)},
        {R"("ProgressBarCore", "minSize": 10, "cutOff": false)", Look::Simple, 0, 6, 500, {-40, 25}},
        {R"("ProgressBarCore", "cutOff": false)", Look::Sliced, 0.08f, 36, 400, {-46, 25}, Vector2(0.125f, 1)},
        {R"("PercentileCore", "sizePercent": 0.2)", Look::Sliced, 0.05f, 36, 750, {-35, 25}, Vector2(1, 1)},
        {R"("BendCore", "padding": {"t": 10})", Look::None, 1, 40, 4000, {50, -15}},
        {R"("BendCore", "angle": 90, "dist": 0)", Look::Sliced, 1, (20 + 8) * 4, 5000, {42, 17}, Vector2(0.75f, 0.75f)},
        {R"("BendCore", "angle": 90, "dist": 50, "segments": 3)", Look::None, 1, 6, Any, {-25, 50}},
        {R"("StarburstCore")", Look::None, 1, 96, 7804, {50, 0}, Vector2(0.03125f, 0.9375f)},
        {R"("StarburstCore", "stripeCount": 0, "numSegments": 4)", Look::None, 1, 12, 5000, {0, 50}, Vector2(0.9375f, 0.9375f)},
        {R"("GradientCore", "gradient": {"colorKeys": [{"time": 0.2}, {"time": 0.8}]})", Look::None, 1, 8, 5000, {30, 25}},
        {R"("GradientCore", "gradient": {"colorKeys": [{"time": 0.25}, {"time": 0.5}]})",
         Look::Sliced,
         1,
         20,
         5000,
         {0, 17},
         Vector2(0.5f, 0.75f)},
        {R"("GradientCore", "gradient": {"colorKeys": [{"time": 0.3}, {"time": 0.7}], "alphaKeys": []})",
         Look::None,
         1,
         8,
         5000,
         {20, 25}},
        {R"("GradientCore", "gradientDirection": "Radial")", Look::None, 1, 1 + 16, 5000, {-30, 25}},
        {R"("GradientCore", "gradientDirection": "Radial", "gradient": {"colorKeys": [{"time": 0}, {"time": 0.6}]})",
         Look::None,
         1,
         Any,
         5000,
         {30, 15}},
        {R"("ExtrusionCore", "extrusionInfos": [{"side": "Top", "minPos": 0.25, "maxPos": 0.75, "distance": 10}, {"visible": false}])",
         Look::None,
         1,
         8,
         5500,
         {-25, 35},
         Vector2(0.25f, 1)},
        {R"("SpotlightCore")", Look::Simple, 1, 30, 300 * 250, {150, -125}},
        {R"("FrameCore")", Look::Simple, 1, 4, 2500, {25, 25}, Vector2(1, 1)},
        {R"("FrameCore")", Look::Sliced, 1, 4, 5000, {50, 25}, Vector2(1, 0.75f)},
        {R"("FrameCore")", Look::None, 1, 4, 5000, {50, 25}},
    };
    for (const auto& one : cases) {
        // The cases share their assertions, so the trace is what tells which core failed.
        SCOPED_TRACE(one.Core);
        auto& image = Make(R"({"type": )" + one.Core + "}", one.Look);
        // Set for every case, though not every core makes use of it; the circle, for one, is told
        // to by observeFillAmount.
        image.SetFillAmount(one.Fill);
        Build(image);
        if (one.Vertices != Any) EXPECT_EQ(Builder.VertexCount(), one.Vertices);
        if (one.Area != Any) EXPECT_NEAR(CoveredArea(), one.Area, 1);
        EXPECT_TRUE(HasVertex(one.Point, one.Uv));
    }
}

TEST_F(FlowImageTest, ShapesFillTheirRectangleWhereverThePivotIs) {
    const auto area = [this](const std::string& core, Look look, Vector2 pivot) {
        auto& image = Make(R"({"type": )" + core + "}", look);
        // The rectangle keeps its size but moves against the origin: with the pivot (0, 0) it runs
        // from 0 to 100 in x, and with (-2, 3) the origin lies outside it. A core that assumed a
        // centred origin would leave the area checked here.
        image.GetRectTransform().SetPivot(pivot);
        Build(image);
        ExpectSound(image.GetRectTransform().GetRect());
        return CoveredArea();
    };
    for (
        const std::string core :
        {R"("BevelCore", "symmetric": true, "bottomLeft": {"flags": ["Round"], "inset": [20, 20]})",
         R"("BevelCore", "bottomLeft": {"flags": ["Round"], "inset": [80, 40]}, "topRight": {"flags": ["Straight"], "inset": [90, 45]})",
         R"("RoundedCornerCore")", R"("CropCore")", R"("FrameCore")", R"("ProgressBarCore")", R"("GradientCore")",
         R"("GradientCore", "gradientDirection": "Vertical", "gradientReversed": true)",
         R"("GradientCore", "gradientDirection": "Radial", "radialCenterFraction": [0, 0.3])"})
        for (const Look look : {Look::Simple, Look::Sliced})
            for (const Vector2& pivot : {Vector2(0, 0), {1, 0.5f}, {-2, 3}}) {
                SCOPED_TRACE(core);
                // The centred pivot gives the reference. Moving the pivot may shift a shape but
                // must not change what it covers.
                EXPECT_NEAR(area(core, look, pivot), area(core, look, {0.5f, 0.5f}), 1);
            }
}

TEST_F(FlowImageTest, BevelsOfAnySizeKeepToTheirRectangle) {
    Random dice(7);
    constexpr std::array shapes{R"("Square")", R"("Straight")", R"("Round")", R"("Round", "Bezier")", R"("OutlinePoints")"};
    for (int i = 0; i < 300; ++i) {
        std::string core = R"("BevelCore")";
        // On average two corners in three get a bevel. Insets go up to 119 by 59, more than the
        // image of 100 × 50 holds, so neighbouring corners compete for the same edge and have to
        // be cut back.
        for (const char* corner : {"bottomLeft", "topLeft", "topRight", "bottomRight"})
            if (dice.Below(3) > 0)
                core +=
                    fmt::format(R"(, "{}": {{"flags": [{}], "inset": [{}, {}], "points": [[{}, 0], [1, 2], [0, {}]]}})", corner,
                                shapes[dice.Below(5)], dice.Below(120), dice.Below(60), dice.Between(3, 40), dice.Between(3, 20));
        SCOPED_TRACE(core);
        auto& image = Make(R"({"type": )" + core + "}");
        // Heights of 50, 12 and 1 take turns. With the low ones, nearly any inset is too large.
        image.GetRectTransform().SetSize({100, std::array{50, 12, 1}[i % 3]});
        Build(image);
        ExpectSound(image.GetRectTransform().GetRect());
        // The assertions in ExpectSound end that method alone; without this the loop would go on
        // and report the same fault many times.
        if (HasFatalFailure()) return;
    }
}

TEST_F(FlowImageTest, PointsInARowOrInOnePlaceChangeNoOutline) {
    Random dice(7);
    for (int i = 0; i < 200; ++i) {
        // The two ends of the chamfer: x between 4 and 64 along one edge, y between 4 and 34 along
        // the other.
        const float x = 4 + 60 * dice.Part(), y = 4 + 30 * dice.Part();
        // A place of 0 is the offset (x, 0) and 1 is (0, y); 0.5 gives (x / 2, y / 2), which lies
        // on the straight line between them and so adds no real corner.
        const auto areaWith = [&](std::vector<float> places) {  // of points on the way from one end of the chamfer to the other
            std::string points;
            for (const float part : places)
                points += fmt::format(R"({}{{"offset": [{}, {}]}})", points.empty() ? "" : ", ", x * (1 - part), y * part);
            Build(Make(
                fmt::format(R"({{"type": "OutlineCore", "width": 6, "cornerType": "{}", "bottomLeft": {{"vertices": [{}]}}}})",
                            std::array{"Mitre", "Bevel", "Bezier", "Circular"}[i % 4], points)));
            return CoveredArea();
        };
        // The two ends alone give the reference area for this chamfer and corner type.
        const float expected = areaWith({0, 1});
        EXPECT_NEAR(areaWith({0, 0.5f, 1}), expected, 1) << x << ", " << y;
        // Here points coincide or follow closely on each other. Their direction is undefined or
        // their segments are shorter than the line is wide, so more tolerance is allowed than for
        // the single midpoint above.
        EXPECT_NEAR(areaWith({0, 0, 0.3f, 0.3f, 0.4f, 1, 1}), expected, 10) << x << ", " << y;
    }
}

TEST_F(FlowImageTest, ALowOutlineIsDrawnOnce) {
    // From a height of 20 downwards, the inner halves of the upper and lower lines, 10 each, would
    // run into each other. At 0 the path is a mere line.
    for (const float height : {40, 10, 1, 0}) {
        auto& image = Make(R"({"type": "OutlineCore"})");
        image.GetRectTransform().SetSize({100, height});
        Build(image);
        // The outline may reach 10 beyond the rectangle on every side, hence 120 wide and 20
        // higher than the image.
        ExpectSound({-60, -height / 2 - 10, 120, height + 20});
    }
}

TEST_F(FlowImageTest, OutlinesStayAtTheirPathAtAnyAngle) {
    Random dice(7);
    for (int i = 0; i < 300; ++i) {
        std::string points;
        // Counting down to and including 0 gives at least one point and at most six. They are
        // unordered, so the path may turn sharply, double back or repeat a point.
        for (int point = dice.Below(6); point >= 0; --point)
            points += fmt::format(R"({}{{"offset": [{}, {}]}})", points.empty() ? "" : ", ", dice.Below(50), dice.Below(25));
        SCOPED_TRACE(points);
        auto& image = Make(fmt::format(R"({{"type": "OutlineCore", "cornerType": "{}", "bottomLeft": {{"vertices": [{}]}}}})",
                                       std::array{"Mitre", "Bevel", "Bezier", "Circular"}[i % 4], points));
        image.GetRectTransform().SetSize({100, std::array{50, 3, 0}[i % 3]});
        // The path's corners are at most 56 from the centre. Even with the width of the line a
        // sound outline stays far below 150, while a mitre at a very sharp angle could shoot out
        // any distance.
        for (const CanvasVertex& vertex : Build(image))
            ASSERT_LT(Length(Vector2(vertex.Position)), 150) << "a spike, or not a number";
    }
}

TEST_F(FlowImageTest, ASpriteThatOverridesAnotherIsShownWithItsOwnPartOfTheTexture) {
    // The override takes the right half of a texture 64 pixels wide, so its horizontal texture
    // coordinates start at 0.5. The sprite that Make sets starts at 0, so a core that reads the
    // wrong one gives itself away.
    const auto atlas = std::make_shared<Texture>(Picture(64, 32));
    for (const std::string core : {"BevelCore", "RoundedCornerCore", "CropCore", "GradientCore", "CircleCore", "BendCore",
                                   "FrameCore", "OutlineCore", "ProgressBarCore"})
        for (const Look look : {Look::Simple, Look::Sliced}) {
            auto& image = Make(R"({"type": ")" + core + "\"}", look);
            // The override needs borders of its own; a sliced image takes them from the sprite it
            // shows.
            const Sides border = look == Look::Sliced ? Sides{8, 8, 8, 8} : Sides();
            image.SetOverrideSprite(
                std::make_shared<Sprite>(atlas, Sprite::Settings{.Area = Rect(32, 0, 32, 32), .Border = border}));
            for (const CanvasVertex& vertex : Build(image)) ASSERT_GE(vertex.Uvs[0].x, 0.5f) << core;
        }
}

TEST_F(FlowImageTest, AFrameShowsItsPictureUndistorted) {
    for (const auto& [border, size] : {std::pair(Sides{0, 0, 50, 0}, Vector2(80, 100)),
                                       {{0, 30, 0, 0}, {100, 90}},
                                       {{10, 0, 40, 20}, {300, 100}},
                                       {{0, 0, 0, 0}, {60, 200}}}) {
        auto& image = Make(R"({"type": "FrameCore"})");
        image.SetSprite(
            std::make_shared<Sprite>(std::make_shared<Texture>(Picture(100, 100)), Sprite::Settings{.Border = border}));
        image.GetRectTransform().SetSize(size);
        Build(image);
        // Vertices 0 and 2 are opposite corners of the quad, so their differences are its width
        // and height, on the canvas and in the texture. The texture is square, so equal
        // proportions mean that the picture isn't stretched.
        const Vector2 shown(Builder.GetVertex(2).Position - Builder.GetVertex(0).Position),
            texels(Builder.GetVertex(2).Uvs[0] - Builder.GetVertex(0).Uvs[0]);
        EXPECT_NEAR(shown.x / shown.y, texels.x / texels.y, 1e-3f) << size.x;
    }
}

TEST_F(FlowImageTest, ARingMayFadeAtBothItsEdges) {
    Build(Make(R"({"type": "GradientCircleCore",
        "gradient": {"alphaKeys": [{"alpha": 0, "time": 0}, {"alpha": 1, "time": 0.5}, {"alpha": 0, "time": 1}]}})"));
    // The colour keys run from one edge of the ring to the other, transparent at both. An opaque
    // vertex can come just from the key at 0.5, so the ring must have vertices between its edges.
    EXPECT_TRUE(std::ranges::any_of(Builder.Vertices(), [](const CanvasVertex& vertex) { return vertex.Color.A == 255; }));
}

TEST_F(FlowImageTest, ACoreThatHasNothingToDrawShowsNoOtherGraphicsMesh) {
    // Each core lacks something it needs, such as a sprite, samples, nodes or segments. It still
    // has to clear the builder: the quad that Build puts in first would otherwise be shown, with
    // its four vertices.
    for (const auto& [core, look] :
         {std::pair{R"("CropCore")", Look::None},
          {R"("PercentileCore")", Look::Simple},
          {R"("AudioEqualizerCore")", Look::None},
          {R"("LineCore")", Look::None},
          {R"("BendCore", "segments": 1)", Look::None},
          {R"("GradientCore", "gradientDirection": "Radial", "numHorizontalSegments": 0)", Look::None}})
        EXPECT_EQ(Build(Make(R"({"type": )" + std::string(core) + "}", look)).size(), 0u) << core;
}

TEST_F(FlowImageTest, ExtremeValuesGiveFiniteMeshes) {
    // Sizes of 0 and 4 are smaller than the two borders of 8 together, which invites divisions by
    // zero when a core scales its borders or its radius.
    for (const auto& [core, size] : {std::pair{R"("CircleCore", "segmentSize": 90)", 4.0f},
                                     {R"("CircleCore", "uvSet": "Rect")", 0.0f},
                                     {R"("ExtrusionCore")", 0.0f},
                                     {R"("BendCore", "angle": 10)", 0.0f},
                                     {R"("FrameCore")", 0.0f},
                                     {R"("GradientCore", "gradientDirection": "Radial")", 0.0f}}) {
        auto& image = Make(R"({"type": )" + std::string(core) + "}", Look::Sliced);
        image.GetRectTransform().SetSize({size, size});
        // The sum of the four coordinates is finite just when they all are, since an infinity or a
        // value that isn't a number carries through an addition.
        for (const CanvasVertex& vertex : Build(image))
            ASSERT_TRUE(std::isfinite(vertex.Position.x + vertex.Position.y + vertex.Uvs[0].x + vertex.Uvs[0].y)) << core;
    }
}

TEST_F(FlowImageTest, ATurnedSpriteShowsNothingButItsPartOfTheTexture) {
    // The sprite is a part of 16 × 8 pixels of a larger texture, with four different borders.
    // Swapping the axes or the borders when turning it would therefore reach into neighbouring
    // pixels.
    const auto part = std::make_shared<Sprite>(std::make_shared<Texture>(Picture(32, 32)),
                                               Sprite::Settings{.Area = Rect(16, 0, 16, 8), .Border = {4, 2, 3, 1}});
    for (const std::string core : {"CircleCore", "BendCore"})
        for (const Look look : {Look::Simple, Look::Sliced})
            for (const std::string uvSet : {"Normal", "Rotate90", "Rotate180", "Rotate270", "FlipX", "FlipY"}) {
                auto& image = Make(R"({"type": ")" + core + R"(", "uvSet": ")" + uvSet + "\"}", look);
                image.SetSprite(part);
                const Rect uv = part->OuterUv();
                // Clamping to the sprite's outer rectangle must leave a coordinate as it is, apart
                // from rounding.
                EXPECT_TRUE(std::ranges::all_of(Build(image),
                                                [&](const CanvasVertex& vertex) {
                                                    const Vector2 seen(vertex.Uvs[0]),
                                                        inside = glm::clamp(seen, uv.Min(), uv.Max());
                                                    return Approximately(seen, inside);
                                                }))
                    << core << uvSet;
            }
}

TEST_F(FlowImageTest, OnlyFlippingMirrorsASprite) {
    for (const std::string core : {"CircleCore", "BendCore"})
        for (const Look look : {Look::Simple, Look::Sliced})
            for (const std::string uvSet : {"Normal", "Rotate90", "Rotate180", "Rotate270", "FlipX", "FlipY"}) {
                Build(Make(R"({"type": ")" + core + R"(", "uvSet": ")" + uvSet + "\"}", look));
                std::vector<CanvasVertex> corners;
                Builder.ExportTriangles(corners);
                // Adds up, over the triangles, whether position and texture turn the same way. A
                // positive sum means the sprite is seen the right way round, a negative one that
                // it is mirrored.
                float same = 0;
                for (std::size_t i = 0; i < corners.size(); i += 3) {
                    // Twice the signed area of the triangle: positive when its corners run
                    // counter-clockwise, negative when clockwise.
                    const auto turn = [&](auto placeOf) {
                        const Vector2 a = placeOf(corners[i]), b = placeOf(corners[i + 1]), c = placeOf(corners[i + 2]);
                        return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
                    };
                    // The product is positive when both turn alike, whatever the winding of the
                    // triangle. A rotation keeps that sign; a flip along one axis reverses it.
                    // Flat triangles add nothing.
                    same += turn([](const CanvasVertex& vertex) { return Vector2(vertex.Position); }) *
                            turn([](const CanvasVertex& vertex) { return Vector2(vertex.Uvs[0]); });
                }
                // Along a circle the sprite runs counter-clockwise, and its lower edge lies inside.
                EXPECT_EQ(same > 0, (core == "BendCore") != uvSet.starts_with("Flip")) << core << uvSet;
            }
}

TEST_F(FlowImageTest, ARepeatedTextureRepeats) {
    Picture halves(20, 20, 0xffff0000);
    // Recolours the right half, so that the halves of one tile can be told apart in the picture.
    for (int y = 0; y < 20; ++y)
        for (int x = 10; x < 20; ++x) halves.At(x, y) = 0xff0000ff;
    auto& image = Make(R"({"type": "BevelCore", "tileModeX": "RepeatUV", "tileModeY": "RepeatUV"})", Look::Tiled);
    image.SetSprite(std::make_shared<Sprite>(std::make_shared<Texture>(halves)));
    App.Step();
    const Picture seen = Screen.TakePicture();
    // Tiles are counted from the image's centre at x = 200. The four tiles span 160 to 240, within
    // the image's 150 to 250, and are sampled 5 and 15 pixels in, the middle of either half.
    for (int tile = -2; tile < 2; ++tile) {
        EXPECT_EQ(seen.At(200 + 20 * tile + 5, 150), 0xffff0000) << tile;
        EXPECT_EQ(seen.At(200 + 20 * tile + 15, 150), 0xff0000ff) << tile;
    }
}

TEST_F(FlowImageTest, EveryTriangleOfATiledBevelShowsThePartOfItsOwnTile) {
    auto& image = Make(R"({"type": "BevelCore", "tileModeX": "RepeatGeometry", "tileModeY": "RepeatGeometry", "symmetric": true,
        "bottomLeft": {"flags": ["Round"], "inset": [20, 20]}})",
                       Look::Tiled);
    for (const int pixels : {32, 30, 25, 13, 7}) {  // with 30 the corners end on the edges of tiles
        image.SetSprite(NewSprite(0, pixels));
        std::vector<CanvasVertex> corners;
        Build(image);
        Builder.ExportTriangles(corners);
        // The four rounded corners take away the same area whatever the size of the tiles, so
        // cutting the shape into tiles must neither lose nor double any of it.
        EXPECT_NEAR(CoveredArea(), 4649, 1);
        int wrong = 0;
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            // Slivers with almost no area show nothing, so their texture coordinates don't matter.
            if (std::abs(Cross(corners[i + 1].Position - corners[i].Position, corners[i + 2].Position - corners[i].Position).z) <
                0.01f)
                continue;
            // The number of the tile a vertex belongs to. With 32 pixels, x = 40 and u = 0.25 give
            // 1.25 - 0.25 = 1. On the edge at x = 32, u = 1 means tile 0 and u = 0 means tile 1,
            // so the same place can belong to either.
            const auto tileOf = [&](const CanvasVertex& vertex) {
                return Vector2(vertex.Position) / float(pixels) - Vector2(vertex.Uvs[0]);
            };
            // The corners of one triangle must agree on their tile; otherwise the texture would be
            // squeezed across a tile's edge.
            wrong += Distance(tileOf(corners[i]), tileOf(corners[i + 1])) + Distance(tileOf(corners[i]), tileOf(corners[i + 2])) >
                     0.01f;
        }
        EXPECT_EQ(wrong, 0) << pixels;
    }
}

TEST_F(FlowImageTest, ASlicedBevelKeepsItsBordersStraightThroughItsCorners) {
    auto& image =
        Make(R"({"type": "BevelCore", "symmetric": true, "bottomLeft": {"flags": ["Round"], "inset": [20, 20]}})", Look::Sliced);
    // The texture coordinate a plain sliced image has at this place. For a length of 100, the
    // place -46 is 4 from the edge and gives 4 / 8 * 0.25 = 0.125. The far half mirrors the near
    // one.
    const auto expected = [](float place, float length) {
        // Borders shrink to half the length if they don't fit: 8 becomes 5 for a length of 10.
        const float border = std::min(8.0f, length / 2), fromEdge = length / 2 - std::abs(place);
        const float uv =
            fromEdge < border ? fromEdge / border * 0.25f : 0.25f + 0.25f * (fromEdge - border) / (length / 2 - border);
        return place < 0 ? uv : 1 - uv;
    };
    for (const Vector2& size : {Vector2(100, 50), Vector2(16, 10)}) {  // the second has no room for its borders
        image.GetRectTransform().SetSize(size);
        Build(image);
        std::vector<CanvasVertex> corners;
        Builder.ExportTriangles(corners);
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            // Texture coordinates change evenly over a triangle, so the average of its corners
            // belongs to its middle. A triangle that reached across a border line would mix two
            // slopes and miss the expected value.
            const Vector3 middle = (corners[i].Position + corners[i + 1].Position + corners[i + 2].Position) / 3.0f;
            const Vector2 uv = (corners[i].Uvs[0] + corners[i + 1].Uvs[0] + corners[i + 2].Uvs[0]) / 3.0f;
            // At 16 × 10 the borders fill the image, and the centre part collapses onto the axes.
            // The triangles there are skipped before expected is called, since it would divide
            // zero by zero at the centre.
            const bool isGap = std::min(std::abs(middle.x), std::abs(middle.y)) < 0.01f;
            EXPECT_TRUE(isGap || Distance(uv, {expected(middle.x, size.x), expected(middle.y, size.y)}) < 1e-3f)
                << middle.x << ", " << middle.y;
        }
    }
}

TEST_F(FlowImageTest, CornersAreEditedAsOffsetsAndKeptInPresets) {
    auto& bevel =
        *Make(R"({"type": "BevelCore", "topLeft": {"flags": ["Round"], "inset": [20, 10]}})").GetImageComponent<BevelCore>();
    // Corner 1 is the top left one, and a valid corner index goes up to 3. The offset (0, -10) is
    // the end of the rounding that lies on the left edge, 10 below the corner.
    EXPECT_EQ(bevel.GetNumCornerOffsets(1), 9);
    EXPECT_TRUE(Approximately(bevel.GetCornerOffset(1, 0), Vector2(0, -10)));
    EXPECT_THROW(bevel.GetCornerOffset(4, 0), std::out_of_range);
    IBevelCorePreset preset;
    bevel.Save(preset);
    // A preset with a single corner stands for a symmetric shape: loading it turns Symmetric on,
    // while the top left corner still reports itself as rounded.
    preset.Corners.resize(1);
    bevel.Load(preset);
    EXPECT_TRUE(bevel.Symmetric);
    EXPECT_TRUE(bevel.TopLeft.IsRounded());

    auto& outline = *Make(R"({"type": "OutlineCore"})").GetImageComponent<OutlineCore>();
    outline.SetNumCornerOffsets(3, 2);
    outline.SetCornerOffset(1, 0, {3, 4});
    // The outline's corners mirror one another. Going round, a neighbouring corner meets its
    // points in the opposite order, so the first offset of corner 1 is the last of corner 0, with
    // its y reversed.
    EXPECT_EQ(outline.GetCornerOffset(0, 1), Vector2(3, -4));
}

TEST_F(FlowImageTest, ALineTurnsCollapsesAndFills) {
    // A straight piece has 4 vertices and a round corner 5, so two pieces make 4 + 5 + 4. Nodes
    // that coincide, or lie as close as 100 and 110, collapse and give the same 13. Fill is shared
    // equally by the pieces: 0.75 is the first and half of the second, which runs from 25 to 100
    // and so ends at 62.5.
    const struct {
        std::string Fields;
        std::vector<Vector3> Nodes;
        float Fill;
        int Vertices;
        Vector2 Point;
    } cases[] = {
        {"", {{0, 0, 0}, {100, 0, 0}}, 1, 4, {75, -25}},
        {"", {{0, 0, 0}, {100, 0, 0}, {100, -100, 0}}, 1, 4 + 5 + 4, {125, -100}},
        {"", {{0, 0, 0}, {100, 0, 0}, {110, 0, 0}, {100, 100, 0}}, 1, 4 + 5 + 4, {125, 100}},
        {"", {{0, 0, 0}, {0, 0, 0}, {100, 0, 0}, {100, 0, 0}, {100, -100, 0}}, 1, 4 + 5 + 4, {125, -100}},
        {"", {{0, 0, 0}, {100, 0, 0}, {100, 100, 0}}, 0.5f, 4, {75, 25}},
        {"", {{0, 0, 0}, {100, 0, 0}, {100, 100, 0}}, 0.75f, 13, {125, 62.5f}},
        {R"(, "cornerResolution": 0)", {{0, 0, 0}, {100, 0, 0}, {100, 100, 0}}, 1, 10, {-25, 25}},
        {R"(, "lineType": "CatmullRom")", {{0, 0, 0}, {100, 0, 0}}, 1, 19 * 4, {0, 25}},
        {R"(, "lineType": "CatmullRom", "curveInterval": 0)", {{0, 0, 0}, {100, 0, 0}}, 1, 0, {}},
    };
    for (const auto& one : cases) {
        auto& image = Make(R"({"type": "LineCore", "observeFillAmount": true)" + one.Fields + "}");
        // Nodes are given as places in the world. With the image at the origin they equal the
        // mesh's own coordinates.
        image.GetTransform().SetPosition({0, 0, 0});
        image.GetImageComponent<LineCore>()->SetNodeLocations(one.Nodes);
        image.SetFillAmount(one.Fill);
        EXPECT_EQ(std::ssize(Build(image)), one.Vertices) << one.Fields << one.Point.x;
        // A case without vertices must not find its point either, not even in a mesh left over
        // from before.
        EXPECT_EQ(HasVertex(one.Point), one.Vertices > 0) << one.Fields << one.Point.x;
    }
}

TEST_F(FlowImageTest, ALineIsBuiltAgainOnlyWhenItOrANodeHasMoved) {
    auto& image = Make(R"({"type": "LineCore"})");
    SceneObject &from = Box("From", {0, 0}, {1, 1}), &to = Box("To", {90, 0}, {1, 1});
    image.GetImageComponent<LineCore>()->SetNodeTransforms({from, to});
    // Three frames run for each count, so a line that is rebuilt in every frame gives 3 where a
    // single change must give 1.
    const auto rebuilds = [&] {
        const int before = All.BuiltGraphics();
        for (int frame = 0; frame < 3; ++frame) App.Step();
        return All.BuiltGraphics() - before;
    };
    // Takes the first build out of the way, so that the next call counts nothing but needless
    // ones.
    rebuilds();
    EXPECT_EQ(rebuilds(), 0);
    RectTransform::Of(to).SetAnchoredPosition({0, 90});
    EXPECT_EQ(rebuilds(), 1);
    // The nodes stay where they are in the world, so the mesh has to change when the line itself
    // moves.
    image.GetRectTransform().SetAnchoredPosition({5, 5});
    EXPECT_EQ(rebuilds(), 1);
}

TEST_F(FlowImageTest, AnEqualizerLaysOutItsBars) {
    for (const auto& [shape, point] :
         {std::pair{"Rectangle", Vector2(31.25f, 0)}, {"Line", {6.25f, -12.5f}}, {"Circle", {-37.5f, 19.63f}}}) {
        auto& image = Make(R"({"type": "AudioEqualizerCore", "equalizerInfo": {"shapeOffsetMultiplier": 1, "shape": ")" +
                           std::string(shape) + "\"}}");
        // Four bars share the width of 100. In the rectangle, the last sample of 0.5 takes its bar
        // from -25 up to 0, half the height.
        image.GetImageComponent<AudioEqualizerCore>()->SetSamples(std::array{1.0f, 1.0f, 1.0f, 0.5f});
        Build(image);
        EXPECT_TRUE(HasVertex(point)) << shape;
    }
}

TEST_F(FlowImageTest, MutatorsApplyInTheirOrderEvenWhenDisabled) {
    // The list in flowImageMutators sets the order, not that of the components. It holds an empty
    // entry, which is skipped, and the disabled WonkyExtension twice, which moves the corner by 10
    // both times: 50 + 20 = 70.
    auto& image = Make(
        R"({"type": "WonkyExtension", "topRightOffset": [10, 0], "enabled": false}, {"type": "TintExtension"},
        {"type": "GradientExtension", "bottomLeft": "#FF8000"}, {"type": "TintGroup", "tint": [0.5, 1, 1, 0.5]})",
        Look::None, R"("flowImageMutators": ["WonkyExtension", null, "GradientExtension", "TintExtension", "WonkyExtension"])");
    EXPECT_EQ(Build(image).size(), 6u);
    // The gradient's corner (255, 128, 0) times the group's tint (0.5, 1, 1, 0.5) gives (128, 128,
    // 0, 128) after rounding.
    EXPECT_EQ(Builder.GetVertex(0).Color, (Color32{128, 128, 0, 128}));
    EXPECT_TRUE(HasVertex({70, 25}));
}

TEST_F(FlowImageTest, ABranchTakesTheTintOfItsNewGroupAndKeepsItWithoutOne) {
    auto& image = Make(R"({"type": "TintExtension"})", Look::None, R"("flowImageMutators": ["."])");
    SceneObject &branch = Box("Branch", {}, {1, 1}), &red = Box("Red", {}, {1, 1});
    image.Object().SetParent(&branch);
    // The group is added after the image exists and above a branch that isn't yet its child, so
    // the image can learn of it just from the branch being moved.
    red.Add<TintGroup>().SetTint({1, 0, 0, 1});
    branch.SetParent(&red);
    branch.SetParent(&Root.Object());
    // The branch has left the group by now. The image keeps the red it had taken over and must not
    // follow this change.
    red.Find<TintGroup>()->SetTint(Color::Black);
    EXPECT_EQ(Build(image)[0].Color, (Color32{255, 0, 0, 255}));
}

TEST_F(FlowImageTest, ATrailRepeatsTheMeshAtItsLastPlaces) {
    for (const int history : {0, 2}) {
        auto& image = Make(R"({"type": "BlurExtension", "history": )" + std::to_string(history) + "}", Look::None,
                           R"("flowImageMutators": ["."])");
        // A frame passes at each place, so that the extension can record it. A history of 2 then
        // has the places 30 and 20.
        for (const float x : {10.0f, 20.0f, 30.0f}) {
            image.GetRectTransform().SetAnchoredPosition({x, 0});
            App.Step();
        }
        EXPECT_EQ(std::ssize(Build(image)), 6 * (history + 1));
    }
    // Builder still holds the mesh of the last round, with a history of 2. The copies come first,
    // fading from 128 to 64, and the image itself comes last, so it is drawn over its trail.
    EXPECT_THAT((std::vector<int>{Builder.GetVertex(0).Color.A, Builder.GetVertex(6).Color.A, Builder.GetVertex(12).Color.A}),
                ElementsAre(128, 64, 255));
    // The second copy belongs to the place 20 while the image is at 30, so its left edge is at -50
    // - 10.
    EXPECT_EQ(Builder.GetVertex(6).Position.x, -60);
}

TEST_F(FlowImageTest, AFlipBookStopsOnItsLastPageOrNeverStarts) {
    // Without looping, 30 frames are more than enough to reach the last of four pages, and the
    // book has to stay there. A rate of 0 or less keeps the first page.
    for (const auto& [rate, page] : {std::pair{"30", 3}, {"0", 0}, {"-5", 0}}) {
        auto& image = Make(R"({"type": "AnimatedExtension", "loop": false, "framesPerSecond": )" + std::string(rate) + "}",
                           Look::None, R"("flowImageCore": null)");
        auto& book = *image.Object().Find<AnimatedExtension>();
        book.Sprites = {NewSprite(), NewSprite(), NewSprite(), NewSprite()};
        image.SetSprite(book.Sprites[0].Share());
        for (int frame = 0; frame < 30; ++frame) App.Step();
        EXPECT_EQ(image.GetSprite(), book.Sprites[page].Share()) << rate;
        // Takes a fraction of the book rather than a page number: 0.5 of four pages is page 2,
        // counted from 0.
        book.SetFrame(0.5f);
        EXPECT_EQ(image.GetSprite(), book.Sprites[2].Share());
    }
}

TEST_F(FlowImageTest, OnlyTheSpritesOwnTrianglesTakePresses) {
    auto& image = Make(R"({"type": "SpriteMeshRaycastFilter"})", Look::None, R"("raycastTarget": true)");
    // The outline is in the sprite's pixels. Neither the pivot nor the pixels per unit may change
    // where it lies on the image, so the same presses are tried with each combination.
    for (const float pixelsPerUnit : {1.0f, 100.0f})
        for (const Vector2& pivot : {Vector2(0.5f, 0.5f), {0, 1}}) {
            image.SetSprite(std::make_shared<Sprite>(
                std::make_shared<Texture>(Picture(40, 40)),
                Sprite::Settings{.Pivot = pivot, .PixelsPerUnit = pixelsPerUnit, .Outline = {{0, 0}, {0, 40}, {40, 0}}}));
            App.Step();
            // The image covers 150 to 250 by 125 to 175, and the triangle is the half where the
            // fractions of width and height add up to less than 1. (190, 140) gives 0.4 + 0.3 and
            // is hit; (210, 160) gives 0.6 + 0.7 and is not.
            EXPECT_TRUE(Events.IsOverInterface({152, 172}) && Events.IsOverInterface({190, 140}) &&
                        Events.IsOverInterface({247, 126}));
            EXPECT_FALSE(Events.IsOverInterface({210, 160}) || Events.IsOverInterface({248, 174}));
        }
}

TEST(CurveMathsTest, SplinesPassThroughTheirPoints) {
    const std::vector<Vector3> points{{0, 0, 0}, {10, 5, 0}, {20, 0, 0}};
    // Four steps for each segment plus the end point: two segments give 9 points when open, three
    // give 13 when closed. Every fourth point is one of the given ones, and the closed curve ends
    // where it began.
    const auto open = CurveMaths::CatmullRom(points, 4, false), closed = CurveMaths::CatmullRom(points, 4, true);
    ASSERT_EQ(open.size(), 9u);
    ASSERT_EQ(closed.size(), 13u);
    EXPECT_EQ(open[4], points[1]);
    EXPECT_EQ(closed[12], points[0]);

    // Progress counts in points, and the end point is repeated as the missing neighbour. At 1.5
    // this gives (-0 + 9 * 10 + 9 * 20 - 20) / 16 = 15.625. At 2.5, past the end, it is (-10 + 9 *
    // 20 + 9 * 20 - 20) / 16 = 20.625, a slight overshoot. Far beyond, it rests at 20.
    const std::vector<Vector2> path{{0, 0}, {10, 0}, {20, 0}};
    for (const auto& [progress, x] : {std::pair{1.5f, 15.625f}, {2.5f, 20.625f}, {40.0f, 20.0f}})
        EXPECT_FLOAT_EQ(CurveMaths::CatmullRomWithOvershoot(path, progress, 0, 0).x, x);
}

TEST(CircularBufferTest, KeepsTheLatestValues) {
    CircularBuffer<int> ring(3);
    // The fourth value pushes out the oldest. Values runs from the oldest to the newest and
    // Reverse the other way, wherever the ring's start has moved to.
    for (const int value : {1, 2, 3, 4}) ring.Add(value);
    EXPECT_TRUE(std::ranges::equal(ring.Values(), std::array{2, 3, 4}));
    EXPECT_TRUE(std::ranges::equal(ring.Reverse(), std::array{4, 3, 2}));
}

}  // namespace
