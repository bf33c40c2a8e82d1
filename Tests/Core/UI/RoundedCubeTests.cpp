/*
 * Gives a single generated cube one shape after another and reads the mesh back from the renderer
 * on the same object, to check its size, winding and scaling.
 */
#include "Display/MeshRenderer.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "UI/RoundedCubeMeshGenerator.h"

namespace {

using RoundedCubeTest = CanvasFixture;

TEST_F(RoundedCubeTest, FillsItsSizeWithEveryTriangleFacingOutwards) {
    SceneObject& object = App.Get<Scenes>().Create("Cube");
    const auto& renderer = object.Add<MeshRenderer>();
    auto& cube = object.Add<RoundedCubeMeshGenerator>();
    // With s segments a face has 2s + 2 points a side: for 3 that is 6 × 8 × 8 = 384 vertices and
    // 6 × 7 × 7 × 6 = 1764 indices. A radius of -1 leaves 2 × 2 points, and 0 segments count as 1.
    const struct {
        float Radius;
        int Segments;
        std::size_t Vertices, Indices;
    } cases[] = {{0.1f, 3, 384, 1764}, {-1, 3, 24, 36}, {9, 0, 96, 324}};
    for (const auto& one : cases) {
        cube.SetShape({1, 2, 3}, one.Radius, one.Segments);
        const Mesh& mesh = *renderer.GetMesh();
        EXPECT_EQ(mesh.Positions.size(), one.Vertices);
        ASSERT_EQ(mesh.Indices.size(), one.Indices);
        EXPECT_TRUE(Approximately(mesh.GetBounds().Size(), Vector3(1, 2, 3)));
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const auto at = [&](int corner) { return mesh.Positions[mesh.Indices[i + corner]]; };
            // The cube is centred on the origin, so an outward normal doesn't point against its
            // corner. Triangles without area give 0 and pass.
            ASSERT_GE(Dot(Cross(at(1) - at(0), at(2) - at(0)), at(0)), -1e-6f) << one.Radius;
        }
    }
    // The last case asked for 9, which is cut to half of the shortest side, 1.
    EXPECT_EQ(cube.Radius(), 0.5f);

    cube.SetShape({1, 1, 1}, 0.1f, 3);
    const auto large = renderer.GetMesh()->Positions;
    cube.SetShape(Vector3(0.01f), 0.001f, 3);
    for (std::size_t i = 0; i < large.size(); ++i)
        ASSERT_LT(Distance(renderer.GetMesh()->Positions[i] * 100.0f, large[i]), 1e-4f) << "a small one has the same shape";
}

}  // namespace
