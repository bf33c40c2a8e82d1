/*
 * Builds the rectangle and its visible strips as separate quads, then gives all their vertices
 * texture coordinates in one last pass.
 */
#include "FlowImage/Cores/ExtrusionCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void ExtrusionCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const Rect& rect = fill.Area;
    builder.AddQuad(rect, {}, fill.VertexColor());
    for (const ExtrusionInfo& info : _extrusionInfos) {
        // A hidden strip adds no vertices and so doesn't widen the bounds; showing it can shift
        // the texture on the whole shape.
        if (!info.Visible) continue;
        using enum RectangleSide;
        // The comparisons become 0 or 1: a part of 0.25 on the right side is the point (1, 0.25).
        const auto on = [&](float part) {
            return PointIn(rect, info.Side == Left || info.Side == Right ? Vector2(info.Side == Right, part)
                                                                         : Vector2(part, info.Side == Top));
        };
        // The distance changes its sign with the strip's direction, so that it points outwards either way.
        const auto strip = Extrude(on(info.MinPos), on(info.MaxPos), info.MinPos <= info.MaxPos ? info.Distance : -info.Distance,
                                   info.Side == Right || info.Side == Bottom);
        const auto vertex = [&](int corner) { return MakeVertUV(strip[corner], fill.VertexColor(), {0, 0}); };
        builder.AddQuad(std::array{vertex(0), vertex(1), vertex(2), vertex(3)});
    }
    // Has to follow the last quad, because the bounds depend on every strip. The coordinates given
    // above are only placeholders.
    RewriteVertices(
        builder, [](CanvasVertex& vertex, const Rect& bounds) { vertex.Uvs[0] = {FractionIn(bounds, vertex.Position), 0, 0}; });
}
