#pragma once
#include "Physics/Collider.h"

#include <optional>

// Without a size it fits itself, when it is created, around the meshes on its object and below.
class BoxCollider final : public Collider {
public:
    BoxCollider() = default;
    explicit BoxCollider(const Vector3& size, const Vector3& centre = Vector3(0)) : _size(size) { _centre = centre; }

    Solid GetSolid() const override;

protected:
    void OnCreated() override;

private:
    std::optional<Vector3> _size;

public:
    using Serialised = Extends<BoxCollider, Collider, &BoxCollider::_size>;
};
