#include "FlowImage/Cores/RoundedCornerCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void RoundedCornerCore::OnPopulateMesh(MeshBuilder& builder) {
    const Rect rect = PlainRect(), uv = OuterUv();
    const Color32 color = VertexColor();
    const auto add = [&](Vector2 point) { builder.AddVertex(point, color, PointIn(uv, FractionIn(rect, point))); };
    const auto addCornerArc = [&](int corner, float ownRadius, float startAngle) {
        const float radius = std::max(std::min({_perCornerRadius ? ownRadius : _radius, rect.Width / 2, rect.Height / 2}), 0.0f);
        const Vector2 centre = CornerOf(rect, corner) + GetCornerMirror(corner) * radius;
        if (radius < 0.001f) return add(centre);
        const int segments = std::max(_cornerSegments, 2);
        for (int i = 0; i <= segments; ++i) add(centre + radius * OnUnitCircle(startAngle + HalfPi * float(i) / float(segments)));
    };

    add(rect.Centre());
    addCornerArc(0, _bottomLeftRadius, 2 * HalfPi);
    addCornerArc(3, _bottomRightRadius, 3 * HalfPi);
    addCornerArc(2, _topRightRadius, 0);
    addCornerArc(1, _topLeftRadius, HalfPi);
    const int outline = builder.VertexCount() - 1;
    for (int i = 1; i <= outline; ++i) builder.AddTriangle(0, i, i % outline + 1);
}
