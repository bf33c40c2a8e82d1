/*
 * Places a collider's solid in the world, and reports the collider to Physics while it is enabled.
 * For the bounds, the solid brings its own scale and is set at a pose that has none, or the scale
 * would count twice.
 */
#include "Physics/Collider.h"

#include "Display/Mesh.h"
#include "Physics/Physics.h"
#include "Runtime/Engine.h"

namespace {

// What the solid takes up when it stands at that place, which has no scale.
Bounds BoundsAt(const SolidBox& box, const Matrix4& place) { return Bounds::Around(Vector3(0), box.Extents).Transformed(place); }

Bounds BoundsAt(const SolidSphere& sphere, const Matrix4& place) { return Bounds::Around(place[3], Vector3(sphere.Radius)); }

Bounds BoundsAt(const SolidCapsule& capsule, const Matrix4& place) {
    // The second column is the capsule's axis. Half its length along each world axis, plus the
    // radius, fits tightly: upright, with radius 0.5 and length 1, it reaches (0.5, 1, 0.5) from
    // the centre.
    return Bounds::Around(place[3], glm::abs(Vector3(place[1])) * (capsule.Length / 2) + capsule.Radius);
}

Bounds BoundsAt(const SolidMesh& mesh, const Matrix4& place) {
    const Bounds local = mesh.Triangles ? mesh.Triangles->GetBounds() : Bounds();
    // A mesh's own bounds are unscaled, unlike the sizes of the other solids, so its scale goes in
    // here.
    return local.Transformed(place * Placed(Vector3(0), NoRotation, mesh.Scale));
}

}  // namespace

Vector3 Collider::WorldCentre() const { return GetTransform().PointToWorld(_centre); }
Vector3 Collider::WorldScale() const { return glm::abs(GetTransform().LossyScale()); }

Bounds Collider::WorldBounds() const {
    const Matrix4 place = Placed(WorldCentre(), GetTransform().Rotation(), Vector3(1));
    return std::visit([&](const auto& solid) { return BoundsAt(solid, place); }, GetSolid());
}

void Collider::OnEnabled() { GetEngine().Get<Physics>().Add(*this); }
void Collider::OnDisabled() { GetEngine().Get<Physics>().Remove(*this); }
