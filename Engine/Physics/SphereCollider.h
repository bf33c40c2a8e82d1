#pragma once
#include "Physics/Collider.h"

#include <algorithm>

// Stays round on a stretched object: the largest scale counts.
class SphereCollider final : public Collider {
public:
    explicit SphereCollider(float radius = 0.5f) : _radius(radius) {}

    Solid GetSolid() const override {
        const Vector3 scale = WorldScale();
        return SolidSphere{_radius * std::max({scale.x, scale.y, scale.z})};
    }

private:
    float _radius;

public:
    using Serialised = Extends<SphereCollider, Collider, &SphereCollider::_radius>;
};
