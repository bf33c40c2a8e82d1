#pragma once
#include "Canvas/PointerHandlers.h"
#include "Scene/Component.h"

// Lets presses through wherever the sprite of its object's image has no triangles.
class SpriteMeshRaycastFilter final : public Component, public IRaycastFilter {
public:
    bool IsRaycastLocationValid(Vector2 screenPoint, const View& eventCamera) override;

    // Edges and corners are inside.
    static bool PointInTriangle2D(Vector2 point, Vector2 t0, Vector2 t1, Vector2 t2);
};
