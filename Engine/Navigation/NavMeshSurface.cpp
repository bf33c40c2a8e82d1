/*
 * Gathers the colliders below an object into ground triangles and obstacle prisms, and builds a
 * navigation mesh from them when it is first asked for. Outlines have to be convex, so a shape
 * that is neither an upright box nor round from above counts with its bounds. The mesh is kept,
 * and later changes to the colliders don't reach it. While enabled, the surface is listed in
 * NavMeshes, which looks there for a mesh near a point.
 */
#include "Navigation/NavMeshSurface.h"

#include "Display/Mesh.h"
#include "Navigation/Detour/NavMesh.h"
#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshes.h"
#include "Physics/Collider.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"

namespace {

// The corners of a box's top, in order around it.
std::vector<Vector3> TopCorners(const Vector3& centre, const Quaternion& rotation, const Vector3& extents) {
    std::vector<Vector3> corners;
    // The extents are half sizes, so each corner is one of them away from the centre along every
    // axis of the box.
    for (const Vector3& corner : {Vector3(-1, 1, -1), Vector3(-1, 1, 1), Vector3(1, 1, 1), Vector3(1, 1, -1)})
        corners.push_back(centre + rotation * (corner * extents));
    return corners;
}

std::vector<Vector3> Ring(const Vector3& centre, float radius) {
    // The edges cut a little inside the circle: at a radius of 1, their middles are 0.97 from the
    // centre.
    constexpr int Corners = 12;
    std::vector<Vector3> ring;
    for (int i = 0; i < Corners; ++i) ring.push_back(centre + AngleAxis(360.0f * i / Corners, Axis::Up) * Axis::Forward * radius);
    return ring;
}

// What the collider covers when seen from above, and a margin around that. A tilted one counts with its bounds.
std::vector<Vector3> Footprint(const Collider& collider, float margin) {
    const Solid solid = collider.GetSolid();
    const Quaternion rotation = collider.GetTransform().Rotation();
    const Bounds bounds = collider.WorldBounds();
    // Allows a tilt of about 8 degrees. Turning about the vertical axis doesn't count as tilt.
    const bool isUpright = (rotation * Axis::Up).y > 0.99f;
    if (const auto* box = std::get_if<SolidBox>(&solid); box && isUpright)
        return TopCorners(bounds.Centre(), rotation, box->Extents + margin);
    // Seen from above these are circles, and half the width of their bounds is the radius.
    if (std::holds_alternative<SolidSphere>(solid) || (std::holds_alternative<SolidCapsule>(solid) && isUpright))
        return Ring(bounds.Centre(), bounds.Extents().x + margin);
    return TopCorners(bounds.Centre(), NoRotation, bounds.Extents() + margin);
}

void AddGround(const Collider& collider, std::vector<Vector3>& triangles) {
    const Solid solid = collider.GetSolid();
    const Quaternion rotation = collider.GetTransform().Rotation();
    if (const auto* box = std::get_if<SolidBox>(&solid)) {
        const auto top = TopCorners(collider.WorldCentre(), rotation, box->Extents);
        // Two triangles along the diagonal from 0 to 2. For an upright box their corners run so
        // that the normals point up, without which the mesh builder would take them for
        // unwalkable.
        triangles.insert(triangles.end(), {top[0], top[1], top[2], top[0], top[2], top[3]});
    } else if (const auto* mesh = std::get_if<SolidMesh>(&solid); mesh && mesh->Triangles) {
        for (const auto index : mesh->Triangles->Indices)
            triangles.push_back(collider.WorldCentre() + rotation * (mesh->Triangles->Positions[index] * mesh->Scale));
    }
}

NavMeshShape ShapeBelow(const SceneObject& root, const NavMeshSettings& settings) {
    NavMeshShape shape;
    for (const Collider* collider : root.FindAllBelow<Collider>()) {
        if (!collider->IsActive() || collider->IsTrigger() || collider->Object().FindAbove<NavMeshAgent>()) continue;
        // Ground must not become an obstacle as well, or its bounds would block the lower parts of
        // its own slopes.
        if (collider->Object().Find<WalkableGround>()) {
            AddGround(*collider, shape.Ground);
            continue;
        }
        // With the margin, not even a thin fence can lie between the centres of two cells.
        const Bounds bounds = collider->WorldBounds();
        shape.Obstacles.push_back({Footprint(*collider, settings.CellSize / 2), bounds.Min.y, bounds.Max.y});
    }
    return shape;
}

}  // namespace

const std::shared_ptr<NavMesh>& NavMeshSurface::GetMesh() {
    // The optional tells a mesh that wasn't built yet from one that came out null, so a surface
    // without ground isn't built again at each call.
    if (!_mesh) _mesh = NavMesh::Build(ShapeBelow(Object(), _settings), _settings);
    return *_mesh;
}

void NavMeshSurface::OnEnabled() { GetEngine().Get<NavMeshes>()._surfaces.push_back(this); }
void NavMeshSurface::OnDisabled() { std::erase(GetEngine().Get<NavMeshes>()._surfaces, this); }
