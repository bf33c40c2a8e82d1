#pragma once
#include "FlowImage/Geometry/PlaneMaths.h"

// The ellipse that fits a rectangle of some size around the origin, moved by an offset. Radii count along its x axis.
struct Ellipse {
    Vector2 Size, Offset;

    float Radius() const { return Size.x / 2; }
    Vector2 At(float radius, float radians) const {
        return Offset + radius * OnUnitCircle(radians) * Vector2(1, Size.x != 0 ? Size.y / Size.x : 0);
    }
    // For a sprite that lies flat over the rectangle.
    Vector2 PlanarUv(const Rect& uv, Vector2 point) const {
        return Size.x != 0 && Size.y != 0 ? uv.Centre() + uv.Size() * point / Size : uv.Centre();
    }
};
