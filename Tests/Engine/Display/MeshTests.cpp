/*
 * Checks the geometry code by measuring its results instead of comparing lists of vertices. Shapes
 * are judged by the volume they enclose, simplified meshes by their bounds, colours and triangle
 * count, and sorted meshes by the distance between successive triangles. The meshes are built in
 * memory, so no engine or graphics context is needed.
 */
#include "Display/Mesh.h"
#include "Display/MeshOrder.h"
#include "Display/MeshShape.h"
#include "Display/MeshSimplifier.h"

#include <algorithm>
#include <cmath>
#include <set>

#include <gtest/gtest.h>

namespace {

// How much the triangles enclose: positive only if all of them face outwards.
float Volume(const Mesh& mesh) {
    // Each triangle spans a tetrahedron with the origin, whose signed volume is a · (b × c) / 6.
    // Over a closed surface the parts outside the solid cancel, so the sum doesn't depend on where
    // the origin lies, while a triangle wound the wrong way subtracts its share.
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
    // The expected volumes are 2 · 1 · 3 = 6 for the box, 4/3 π for the ball of radius 1, π · 1² ·
    // 3 / 3 for the cone, and an area of 3 times a depth of 2 for the L. Round shapes are made of
    // flat sides, hence the tolerance of 2 percent.
    for (const auto& [shape, volume] : {std::pair(box, 6.0f), {rounded, 5.8f}, {ball, 4.19f}, {cone, 3.14f}, {angle, 6.0f}}) {
        Mesh mesh;
        shape.AddTo(mesh);
        EXPECT_NEAR(Volume(mesh), volume, volume * 0.02f);
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const auto &a = mesh.Positions[mesh.Indices[i]], &b = mesh.Positions[mesh.Indices[i + 1]],
                       &c = mesh.Positions[mesh.Indices[i + 2]];
            // The stored normal has to point to the side from which the winding faces, or lighting
            // and culling would disagree.
            EXPECT_GT(Dot(mesh.Normals[mesh.Indices[i]], Cross(b - a, c - a)), 0);
        }
    }
}

TEST(MeshTest, SimplerFormsKeepTheOutlineAndThePaint) {
    const auto trianglesOf = [](const Mesh& mesh) { return mesh.Indices.size() / 3; };
    // A board of 20 by 20 squares, all white or with a dark half.
    for (const bool isShaded : {false, true}) {
        Mesh board;
        for (int i = 0; i <= 20; ++i)
            for (int j = 0; j <= 20; ++j) {
                // Vertices are stored column by column, 21 to a column, so corner + 21 is the same
                // row in the next column.
                board.Positions.emplace_back(0.05f * float(i), 0.05f * float(j), 0);
                board.Normals.push_back(Axis::Forward);
                // The dark half starts at i = 10, where x = 0.5, and the last white column is at
                // 0.45. The tests below split the two at 0.475, halfway between.
                board.Colors.push_back(isShaded && i >= 10 ? Color32{0, 0, 0, 255} : Color32{255, 255, 255, 255});
                if (const auto corner = std::uint32_t(21 * i + j); i < 20 && j < 20) {
                    board.AddTriangle(corner, corner + 21, corner + 22);
                    board.AddTriangle(corner + 22, corner + 1, corner);
                }
            }
        const auto forms = SimplerFormsOf(board);
        ASSERT_FALSE(forms.empty());
        const Mesh& simplest = forms.back().Mesh;
        // The board has 20 · 20 · 2 = 800 triangles, so the simplest form must have fewer than
        // 200.
        EXPECT_LT(trianglesOf(simplest), trianglesOf(board) / 4);
        EXPECT_EQ(simplest.GetBounds().Min, board.GetBounds().Min);
        EXPECT_EQ(simplest.GetBounds().Max, board.GetBounds().Max);
        for (std::size_t i = 0; i < simplest.Positions.size(); ++i) {
            const bool isDark = isShaded && simplest.Positions[i].x > 0.475f;
            EXPECT_EQ(simplest.Colors[i].R, isDark ? 0 : 255);
        }
        // A plain board has no reason to keep vertices near the middle, so finding one there
        // without paint would mean that triangles are wasted.
        const bool keepsTheEdge =
            std::ranges::any_of(simplest.Positions, [](const Vector3& place) { return std::abs(place.x - 0.475f) < 0.03f; });
        EXPECT_EQ(keepsTheEdge, isShaded);
    }
}

TEST(MeshTest, SortedTrianglesAreTheSameOnesWithNeighboursTogether) {
    Mesh mesh;
    std::set<float> places;
    for (int i = 0; i < 100; ++i) {
        // 37 and 100 share no factor, so each x from 0 to 99 comes up once, but in jumps of 37 or
        // 63.
        const float x = float(i * 37 % 100);
        places.insert(x);
        mesh.Positions.insert(mesh.Positions.end(), {{x, 0, 0}, {x, 1, 0}, {x + 0.5f, 0, 0}});
        mesh.AddTriangle(std::uint32_t(3 * i), std::uint32_t(3 * i + 1), std::uint32_t(3 * i + 2));
    }
    mesh.Positions.emplace_back(0, 500, 0);  // that no triangle has
    SortTriangles(mesh, 0);
    SortVertices(mesh);
    // 301 positions went in, and the one without a triangle has to be dropped.
    ASSERT_EQ(mesh.Positions.size(), 300U);
    float way = 0;
    for (std::size_t i = 0; i < 300; i += 3) {
        const Vector3& corner = mesh.Positions[mesh.Indices[i]];
        // Erasing gives 1 only the first time, so a triangle that is lost or doubled fails here.
        EXPECT_EQ(places.erase(corner.x), 1U);
        EXPECT_EQ(mesh.Positions[mesh.Indices[i + 1]], corner + Vector3(0, 1, 0));
        if (i > 0) way += std::abs(corner.x - mesh.Positions[mesh.Indices[i - 3]].x);
    }
    // Unsorted, the way would be 63 · 37 + 36 · 63 = 4599, and in perfect order it would be 99.
    EXPECT_LT(way, 200);
}

TEST(MeshTest, BoundsFollowChanges) {
    auto mesh = Mesh::Quad();
    EXPECT_EQ(mesh.GetBounds().Max, Vector3(0.5f, 0.5f, 0));
    // The bounds have been asked for already, so an answer kept from before the change would show
    // below.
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
