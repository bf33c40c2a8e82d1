#pragma once
#include "Assets/Asset.h"
#include "Display/Mesh.h"
#include "Physics/Collider.h"

// The triangles of a mesh, which must not change afterwards. Without a mesh of its own it takes that of its object's renderer.
class MeshCollider final : public Collider {
public:
    explicit MeshCollider(std::shared_ptr<Mesh> mesh = {}) : _mesh(std::move(mesh)) {}

    Solid GetSolid() const override;

protected:
    void OnCreated() override;

private:
    Asset<Mesh> _mesh;

public:
    using Serialised = Extends<MeshCollider, Collider, &MeshCollider::_mesh>;
};
