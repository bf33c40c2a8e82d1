/*
 * Draws each ray as a triangle from the pivot to two points on the circle. Rays share no vertices,
 * as neighbours need different U values where they touch.
 */
#include "FlowImage/Cores/StarburstCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void StarburstCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const int stripes = std::max(_stripeCount, 1);
    const auto edge = [this](int ray) { return _radius * OnUnitCircle(FullTurn * float(ray) / float(_numSegments)); };
    for (int ray = 0; ray < _numSegments; ++ray) {
        // With 2 stripes and a border of 0.0625, ray 3 takes stripe 1 and U from 0.53125 to
        // 0.96875.
        const auto u = [&](float inStripe) { return (float(ray % stripes) + inStripe) / float(stripes); };
        const int first = builder.VertexCount();
        builder.AddVertex({0, 0}, fill.VertexColor(), {u(_uvBorder), _uvBorder});
        builder.AddVertex(edge(ray), fill.VertexColor(), {u(_uvBorder), 1 - _uvBorder});
        builder.AddVertex(edge(ray + 1), fill.VertexColor(), {u(1 - _uvBorder), 1 - _uvBorder});
        builder.AddTriangle(first, first + 2, first + 1);
    }
}
