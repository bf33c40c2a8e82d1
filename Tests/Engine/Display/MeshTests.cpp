#include "Display/Mesh.h"
#include "Display/MeshShape.h"

#include <gtest/gtest.h>

namespace {

// How much the triangles enclose: positive only if all of them face outwards.
float Volume(const Mesh& mesh) {
    float volume = 0;
    for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const auto corner = [&](std::size_t offset) { return mesh.Positions[mesh.Indices[i + offset]]; };
        volume += Dot(corner(0), Cross(corner(1), corner(2))) / 6;
    }
    return volume;
}

TEST(MeshShapeTest, SolidsAreClosedAndFaceOutwards) {
    const MeshShape box{.Box = Vector3(2, 1, 3)}, rounded{.Box = Vector3(2, 1, 3), .Round = 0.2f},
        ball{.Ball = Vector3(2), .Sides = 48}, cone{.Lathe = {{1, 0}, {0, 3}}, .Sides = 96},
        // An L, so that cutting it into triangles must mind the inner corner.
        angle{.Outline = {{0, 0}, {0, 2}, {1, 2}, {1, 1}, {2, 1}, {2, 0}}, .Depth = 2};
    for (const auto& [shape, volume] : {std::pair(box, 6.0f), {rounded, 5.8f}, {ball, 4.19f}, {cone, 3.14f}, {angle, 6.0f}}) {
        Mesh mesh;
        shape.AddTo(mesh);
        EXPECT_NEAR(Volume(mesh), volume, volume * 0.02f);
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const auto &a = mesh.Positions[mesh.Indices[i]], &b = mesh.Positions[mesh.Indices[i + 1]],
                       &c = mesh.Positions[mesh.Indices[i + 2]];
            EXPECT_GT(Dot(mesh.Normals[mesh.Indices[i]], Cross(b - a, c - a)), 0);
        }
    }
}

TEST(MeshTest, BoundsFollowChanges) {
    auto mesh = Mesh::Quad();
    EXPECT_EQ(mesh.GetBounds().Max, Vector3(0.5f, 0.5f, 0));
    mesh.Positions[0].z = -3;
    mesh.Changed();
    EXPECT_EQ(mesh.GetBounds().Min, Vector3(-0.5f, -0.5f, -3));
    auto copy = mesh;
    copy.Positions[0].z = -5;
    copy.Changed();
    EXPECT_EQ(copy.GetBounds().Min.z, -5) << "a copy has bounds of its own";
    EXPECT_NEAR(Volume(Mesh::Box(Vector3(2))), 8, 1e-4f);
}

}  // namespace
