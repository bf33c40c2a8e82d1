/*
 * Recolors each vertex by its place in the mesh's bounds, blending four corner colors.
 */
#include "FlowImage/Mutators/GradientExtension.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void GradientExtension::SetColors(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight) {
    _topLeft = topLeft;
    _topRight = topRight;
    _bottomLeft = bottomLeft;
    _bottomRight = bottomRight;
    SetVerticesDirty();
}

void GradientExtension::OnPopulateMesh(MeshBuilder& builder, const ShapeFill&) {
    RewriteVertices(builder,
                    [this](CanvasVertex& vertex, const Rect& bounds) { vertex.Color = ApplyGradient(vertex.Position, bounds); });
}

Color32 GradientExtension::ApplyGradient(Vector2 position, const Rect& bounds) const {
    const auto colors = _gradientAsset ? *_gradientAsset : GradientAsset{_topLeft, _topRight, _bottomLeft, _bottomRight};
    // Bounds without width or height give a fraction of 0 on that axis, and so the left or bottom
    // colors.
    const Vector2 at = FractionIn(bounds, position);
    // Blends along x on both edges, then between them along y; at the centre each corner counts a
    // quarter.
    const Color bottom = Mix(colors.BottomLeft, colors.BottomRight, at.x), top = Mix(colors.TopLeft, colors.TopRight, at.x);
    return ToColor32(Mix(bottom, top, at.y) * GetColor());
}
