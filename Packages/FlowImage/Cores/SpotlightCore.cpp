/*
 * Keeps the triangles built so far and appends four strips of two triangles each, one outside each
 * edge. The strips' vertices share one texture coordinate, so they show a single color.
 */
#include "FlowImage/Cores/SpotlightCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void SpotlightCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    builder.ExportTriangles(_stream);
    const auto addStrip = [&](Vector2 start, Vector2 end, bool toTheRight) {
        const auto strip = Extrude(start, end, _extrusionLength, toTheRight);
        for (const int corner : {0, 1, 2, 2, 3, 0}) _stream.push_back(MakeVertUV(strip[corner], fill.VertexColor(), {0, 0}));
    };
    const auto corner = [&](int index) { return CornerOf(fill.Area, index); };
    const Vector2 overhang(_extrusionLength, 0);  // the strips above and below cover the corners
    addStrip(corner(1) - overhang, corner(2) + overhang, false);
    addStrip(corner(0) - overhang, corner(3) + overhang, true);
    // These end at the corners so as not to overlap the long strips, where a translucent color
    // would be laid on twice.
    addStrip(corner(0), corner(1), false);
    addStrip(corner(3), corner(2), true);
    builder.ImportTriangles(_stream);
}
