/*
 * Builds a rounded rectangle as a fan: vertex 0 in the middle, then the points that AddCornerArc
 * has collected in _outline. MapUV stretches the texture over the whole rectangle.
 */
#include "FlowImage/Cores/RoundedCornerCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void RoundedCornerCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const Rect &rect = fill.Area, &uv = fill.Uv;
    const auto addCorner = [&](int corner, float ownRadius, float startAngle) {
        // Half the shorter side is the limit, so that neighbouring arcs can't overlap: in a
        // rectangle of 100 by 30, a radius of 20 becomes 15.
        const float radius = std::max(std::min({_perCornerRadius ? ownRadius : _radius, rect.Width / 2, rect.Height / 2}), 0.0f);
        AddCornerArc(_outline, CornerOf(rect, corner) + GetCornerMirror(corner) * radius, radius, startAngle,
                     startAngle + HalfPi);
    };
    _outline.clear();
    // The corners follow each other around the rectangle, each arc starting at the angle where the
    // last one ended; another order would make the outline cross itself.
    addCorner(0, _bottomLeftRadius, 2 * HalfPi);
    addCorner(3, _bottomRightRadius, 3 * HalfPi);
    addCorner(2, _topRightRadius, 0);
    addCorner(1, _topLeftRadius, HalfPi);

    const Color32 color = fill.VertexColor();
    builder.AddVertex(rect.Centre(), color, MapUV(rect.Centre(), rect, uv));
    for (const Vector2& point : _outline) builder.AddVertex(point, color, MapUV(point, rect, uv));
    const int count = int(_outline.size());
    // The remainder closes the fan: of 36 points, the last pairs with vertex 1.
    for (int i = 1; i <= count; ++i) builder.AddTriangle(0, i, i % count + 1);
}

void RoundedCornerCore::AddCornerArc(std::vector<Vector2>& points, Vector2 centre, float radius, float startAngle,
                                     float endAngle) const {
    if (radius < 0.001f) return points.push_back(centre);
    const int segments = std::max(_cornerSegments, 2);
    for (int i = 0; i <= segments; ++i)
        points.push_back(centre + radius * OnUnitCircle(Mix(startAngle, endAngle, float(i) / float(segments))));
}

Vector2 RoundedCornerCore::MapUV(Vector2 position, const Rect& rect, const Rect& uvs) {
    return PointIn(uvs, FractionIn(rect, position));
}
