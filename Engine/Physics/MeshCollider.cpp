/*
 * Pairs a mesh with its object's scale, signs included, so that a mirrored object has mirrored
 * triangles.
 */
#include "Physics/MeshCollider.h"

#include "Display/MeshRenderer.h"
#include "Scene/SceneObject.h"

Solid MeshCollider::GetSolid() const { return SolidMesh{_mesh.Share(), GetTransform().LossyScale()}; }

void MeshCollider::OnCreated() {
    if (_mesh) return;
    if (const auto* renderer = Object().Find<MeshRenderer>()) _mesh = renderer->GetMesh();
}
