/*
 * Distorts the mesh by blending four corner offsets over its bounds.
 */
#include "FlowImage/Mutators/WonkyExtension.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void WonkyExtension::OnPopulateMesh(MeshBuilder& builder, const ShapeFill&) {
    RewriteVertices(builder,
                    [this](CanvasVertex& vertex, const Rect& bounds) { vertex.Position = ApplyOffset(vertex.Position, bounds); });
}

Vector3 WonkyExtension::ApplyOffset(const Vector3& position, const Rect& bounds) const {
    const Vector2 at = FractionIn(bounds, position);
    // Blends up both sides, then across. If only the top left offset is set, to (10, 0), the
    // centre moves by (2.5, 0).
    const Vector2 left = Mix(_bottomLeftOffset, _topLeftOffset, at.y), right = Mix(_bottomRightOffset, _topRightOffset, at.y);
    return position + Vector3(Mix(left, right, at.x), 0);
}
