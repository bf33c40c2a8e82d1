/*
 * Builds a slab from one outline: a cap fanned around the centre above and below, and one quad for
 * each edge between them. Caps and sides have vertices of their own, so each face keeps a flat
 * normal and the edges stay sharp.
 */
#include "Unlocks/Buildings/PlinthTileMesh.h"

#include <algorithm>

#include <glm/trigonometric.hpp>

namespace {

// Counter-clockwise seen from above, as x and z.
std::vector<Vector2> TileOutline(float width, float depth, float cornerRadius) {
    // At most half the shorter side: a 2 by 1 tile with a radius of 0.8 gets 0.5.
    const float radius = std::clamp(cornerRadius, 0.0f, std::min(width, depth) / 2);
    const float x = width / 2 - radius, z = depth / 2 - radius;
    std::vector<Vector2> corners{{x, -z}, {x, z}, {-x, z}, {-x, -z}};
    if (radius <= 0) return corners;

    std::vector<Vector2> ring;
    for (int corner = 0; corner < 4; ++corner) {
        for (int step = 0; step <= 5; ++step) {
            // Each corner turns through 90 degrees in steps of 18, the first from -90 to 0, the
            // next from 0 to 90. That makes 24 points.
            const float angle = glm::radians(float(corner * 90 - 90 + step * 18));
            ring.push_back(corners[corner] + radius * Vector2(std::cos(angle), std::sin(angle)));
        }
    }
    return ring;
}

std::uint32_t AddTileVertex(Mesh& mesh, const Vector2& point, float y, const Vector3& normal) {
    mesh.Positions.emplace_back(point.x, y, point.y);
    mesh.Normals.push_back(normal);
    return std::uint32_t(mesh.Positions.size() - 1);
}

void AddCap(Mesh& mesh, const std::vector<Vector2>& ring, bool isTop) {
    const Vector3 normal = isTop ? Axis::Up : -Axis::Up;
    const auto centre = AddTileVertex(mesh, {0, 0}, normal.y / 2, normal);
    for (const auto& point : ring) {
        const auto a = AddTileVertex(mesh, point, normal.y / 2, normal);
        // The last point closes the fan with the first ring vertex, which directly follows the
        // centre.
        const auto b = &point == &ring.back() ? centre + 1 : a + 1;
        // The bottom cap swaps two corners, so that it faces down.
        mesh.AddTriangle(centre, isTop ? b : a, isTop ? a : b);
    }
}

void AddSide(Mesh& mesh, const Vector2& a, const Vector2& b) {
    // The edge turned outwards by a quarter: from (1, -1) to (1, 1) it gives (2, 0, 0), which
    // points along x.
    const Vector3 normal = Normalized(Vector3(b.y - a.y, 0, a.x - b.x));
    const auto first = AddTileVertex(mesh, a, 0.5f, normal);
    AddTileVertex(mesh, b, 0.5f, normal);
    AddTileVertex(mesh, a, -0.5f, normal);
    AddTileVertex(mesh, b, -0.5f, normal);
    mesh.AddTriangle(first, first + 1, first + 3);
    mesh.AddTriangle(first, first + 3, first + 2);
}

}  // namespace

std::shared_ptr<Mesh> BuildTileMesh(float width, float depth, float cornerRadius) {
    const auto ring = TileOutline(width, depth, cornerRadius);
    auto mesh = std::make_shared<Mesh>();
    mesh->Name = "PlinthTile";
    AddCap(*mesh, ring, true);
    AddCap(*mesh, ring, false);
    for (std::size_t i = 0; i < ring.size(); ++i) AddSide(*mesh, ring[i], ring[(i + 1) % ring.size()]);
    mesh->Changed();
    return mesh;
}
