/*
 * Builds Bullet's shape for a solid and keeps it until a different solid is set. Boxes, spheres
 * and capsules are simply made anew, while a mesh gets a thin scaled wrapper around a search tree
 * that stays.
 */
#include "Physics/Bullet/BulletShape.h"

#include "Display/Mesh.h"
#include "Physics/Bullet/BulletMaths.h"

#include <algorithm>

#include <btBulletCollisionCommon.h>

namespace {

// Objects are scaled to nothing to hide them, and Bullet divides by sizes.
constexpr float LeastSize = 1e-4f;

}  // namespace

// Defined here because the header only declares Bullet's types, and the unique pointers need them
// complete.
BulletShape::BulletShape() = default;
BulletShape::~BulletShape() = default;

bool BulletShape::Set(const Solid& solid) {
    // A collider that merely moved or turned has an equal solid and keeps its shape.
    if (_shape && solid == _solid) return false;
    // This destroys the old shape, so a body that points to it must be given the new one at once,
    // as BulletCollider::Follow does.
    _shape = std::visit([this](const auto& each) { return Make(each); }, solid);
    _solid = solid;
    return true;
}

std::unique_ptr<btCollisionShape> BulletShape::Make(const SolidBox& box) {
    return std::make_unique<btBoxShape>(ToBullet(glm::max(box.Extents, LeastSize)));
}

std::unique_ptr<btCollisionShape> BulletShape::Make(const SolidSphere& sphere) {
    return std::make_unique<btSphereShape>(std::max(sphere.Radius, LeastSize));
}

std::unique_ptr<btCollisionShape> BulletShape::Make(const SolidCapsule& capsule) {
    return std::make_unique<btCapsuleShape>(std::max(capsule.Radius, LeastSize), capsule.Length);
}

std::unique_ptr<btCollisionShape> BulletShape::Make(const SolidMesh& mesh) {
    const bool isFlattened = glm::any(glm::lessThan(glm::abs(mesh.Scale), Vector3(LeastSize)));
    // One flat axis is enough: a scale of (1, 0, 1) gives a sphere of the least radius instead, as
    // do missing triangles.
    if (!mesh.Triangles || mesh.Triangles->Indices.size() < 3 || isFlattened) return Make(SolidSphere{});
    if (!_tree) BuildTree(*mesh.Triangles);
    return std::make_unique<btScaledBvhTriangleMeshShape>(_tree.get(), ToBullet(mesh.Scale));
}

void BulletShape::BuildTree(const Mesh& mesh) {
    const auto corner = [&](std::size_t index) { return ToBullet(mesh.Positions[mesh.Indices[index]]); };
    _triangles = std::make_unique<btTriangleMesh>();
    // Indices left over at the end are dropped: 7 of them make two triangles.
    for (std::size_t i = 0; i + 2 < mesh.Indices.size(); i += 3) _triangles->addTriangle(corner(i), corner(i + 1), corner(i + 2));
    // The tree refers to the triangles without owning them, so they must live as long as it does.
    _tree = std::make_unique<btBvhTriangleMeshShape>(_triangles.get(), /*useQuantizedAabbCompression=*/true);
}
