/*
 * Builds the meshes of filled, sliced and tiled images without a canvas or a display and checks
 * them by area, vertex count and single corners. One MeshBuilder serves several builds in a row,
 * so each build has to replace what the last one left.
 */
#include "Canvas/ImageMesh.h"
#include "Canvas/MeshBuilder.h"
#include "Display/Texture.h"

#include <gtest/gtest.h>

namespace {

// Adds up the triangles, three corners each, as half the length of their cross product. Winding
// doesn't matter, but overlapping triangles count twice, so overlaps show up as too much area.
float AreaOf(const MeshBuilder& builder) {
    std::vector<CanvasVertex> corners;
    builder.ExportTriangles(corners);
    float area = 0;
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
        area +=
            std::abs(Cross(corners[i + 1].Position - corners[i].Position, corners[i + 2].Position - corners[i].Position).z) / 2;
    return area;
}

const Rect Place{0, 0, 100, 100}, Whole{0, 0, 1, 1};

TEST(ImageMeshTest, FillsCoverTheirPart) {
    MeshBuilder builder;
    for (const FillMethod method :
         {FillMethod::Horizontal, FillMethod::Vertical, FillMethod::Radial90, FillMethod::Radial180, FillMethod::Radial360})
        for (int origin = 0; origin < 4; ++origin)
            for (const bool clockwise : {true, false})
                for (const float amount : {0.0f, 0.5f, 1.0f}) {
                    BuildFilledImage(builder, Place, Whole, {method, origin, clockwise, amount}, {});
                    EXPECT_NEAR(AreaOf(builder), 10000 * amount, 1) << int(method) << " from " << origin;
                }
    // A clock that starts at the top and has run for a quarter.
    BuildFilledImage(builder, Place, Whole, {FillMethod::Radial360, 2, true, 0.25f}, {});
    // A quarter of the area, all of it in the upper right, where a clock hand sweeps first.
    EXPECT_NEAR(AreaOf(builder), 2500, 1);
    for (const CanvasVertex& vertex : builder.Vertices()) EXPECT_TRUE(vertex.Position.x >= 49.9f && vertex.Position.y >= 49.9f);
}

TEST(ImageMeshTest, BordersKeepTheirSizeWhileThereIsRoom) {
    Sprite::Settings settings;
    settings.Border = {16, 16, 16, 16};
    const Sprite sprite(std::make_shared<Texture>(Picture(64, 64)), settings);
    MeshBuilder builder;
    BuildSlicedImage(builder, Place, sprite, 1, true, {});
    // Nine patches of four corners; without the middle one there are eight, which makes 32.
    EXPECT_EQ(builder.VertexCount(), 36);
    // The third corner of the first patch is its inner one: 16 units in, and 16 / 64 = 0.25 of the
    // picture.
    EXPECT_EQ(builder.GetVertex(2).Position, Vector3(16, 16, 0));
    EXPECT_EQ(builder.GetVertex(2).Uvs[0], Vector4(0.25f, 0.25f, 0, 0));
    BuildSlicedImage(builder, Place, sprite, 1, false, {});
    EXPECT_EQ(builder.VertexCount(), 32);
    // Two borders of 16 don't fit into a width of 20.
    BuildSlicedImage(builder, {0, 0, 20, 100}, sprite, 1, true, {});
    EXPECT_FLOAT_EQ(AreaOf(builder), 2000) << "borders shrink rather than overlap";
}

TEST(ImageMeshTest, TilesAreCutAtTheEdge) {
    const Sprite sprite(std::make_shared<Texture>(Picture(32, 32)));
    MeshBuilder builder;
    BuildTiledImage(builder, {0, 0, 80, 32}, sprite, 1, {});
    // 80 / 32 is two and a half tiles, so three quads. The last one ends at half of the picture's
    // width.
    EXPECT_EQ(builder.VertexCount(), 12);
    EXPECT_EQ(builder.GetVertex(10).Uvs[0], Vector4(0.5f, 1, 0, 0));
    // Would take 31250 tiles; the number of quads is limited instead.
    BuildTiledImage(builder, {0, 0, 1e6f, 32}, sprite, 1, {});
    EXPECT_LE(builder.VertexCount(), 4 * 64);
}

}  // namespace
