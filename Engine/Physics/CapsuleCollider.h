/*
 * Derives a capsule in world size from its object's scale, with the larger of the x and z scales
 * widening it so that it stays round.
 */
#pragma once
#include "Physics/Collider.h"

#include <algorithm>

// Stands along its object's up direction. The height includes both caps.
class CapsuleCollider final : public Collider {
public:
    explicit CapsuleCollider(float radius = 0.5f, float height = 2) : _radius(radius), _height(height) {}

    Solid GetSolid() const override {
        const Vector3 scale = WorldScale();
        const float radius = _radius * std::max(scale.x, scale.z);
        // Both caps come off the height: radius 0.5 and height 2 leave a length of 1. If the caps
        // need more than the height, the length is 0 and a sphere remains.
        return SolidCapsule{radius, std::max(_height * scale.y - 2 * radius, 0.0f)};
    }

private:
    float _radius, _height;

public:
    using Serialised = Extends<CapsuleCollider, Collider, &CapsuleCollider::_radius, &CapsuleCollider::_height>;
};
