#include "FlowImage/Mutators/GradientExtension.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void GradientExtension::SetColors(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight) {
    _topLeft = topLeft;
    _topRight = topRight;
    _bottomLeft = bottomLeft;
    _bottomRight = bottomRight;
    SetVerticesDirty();
}

void GradientExtension::OnPopulateMesh(MeshBuilder& builder) {
    const auto colors = _gradientAsset ? *_gradientAsset : GradientAsset{_topLeft, _topRight, _bottomLeft, _bottomRight};
    RewriteVertices(builder, [&, tint = GetColor()](CanvasVertex& vertex, Vector2 at) {
        vertex.Color = ToColor32(
            Mix(Mix(colors.BottomLeft, colors.BottomRight, at.x), Mix(colors.TopLeft, colors.TopRight, at.x), at.y) * tint);
    });
}
