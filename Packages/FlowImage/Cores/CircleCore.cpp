/*
 * Draws a ring or a part of one, from a start angle over a sweep that can follow the fill amount.
 * OnPopulateMesh works out the angles and the outward shift, then picks a path: DrawSimple
 * stretches the sprite along the arc or lays it flat, while DrawSliced keeps its borders as rims
 * and end caps.
 */
#include "FlowImage/Cores/CircleCore.h"

void CircleCore::SetAngleAndSize(float angle, float size, float pivot) {
    // The pivot is the share of the sweep that lies before the angle: 90 with a size of 180 and a
    // pivot of 0.5 starts at 0.
    _startAngle = angle - size * pivot;
    Change(_segmentSize, size);
}

void CircleCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const float degrees = _segmentSize * (_observeFillAmount ? fill.Amount : 1);
    // A size of 270 at half the fill amount sweeps 135 degrees. With _anticlockwise the angle
    // falls from start to end.
    const float start = ToRadians(_startAngle), end = start + ToRadians(_anticlockwise ? -degrees : degrees);
    const Ellipse ellipse{fill.Area.Size(), _innerOffset * OnUnitCircle((start + end) / 2)};
    if (_uvSet != UVSets::Rect && fill.IsSliced()) return DrawSliced(builder, fill, ellipse, start, end, degrees >= 360);
    DrawSimple(builder, fill, ellipse, start, end);
}

void CircleCore::DrawSimple(MeshBuilder& builder, const ShapeFill& fill, const Ellipse& ellipse, float start, float end) const {
    const Vector4 sides = Shift4({fill.Uv.Min(), fill.Uv.Max()}, _uvSet);
    const auto vertex = [&](int segment, bool isOuter) {
        const float along = float(segment) / float(_segments);
        // Neighbouring quads work out their common edge from the same segment number, so they meet
        // without sharing vertices.
        const Vector2 point = ellipse.At(ellipse.Radius() * (isOuter ? 1 : _innerRadius), Mix(start, end, along));
        return MakeVertUV(point, fill.VertexColor(),
                          _uvSet == UVSets::Rect ? ellipse.PlanarUv(fill.Uv, point)
                                                 : OrientedUv(_uvSet, Mix(sides.x, sides.z, along), isOuter ? sides.w : sides.y));
    };
    for (int i = 0; i < _segments; ++i)
        builder.AddQuad(std::array{vertex(i, false), vertex(i, true), vertex(i + 1, true), vertex(i + 1, false)});
}

void CircleCore::DrawSliced(MeshBuilder& builder, const ShapeFill& fill, Ellipse ellipse, float start, float end,
                            bool isClosed) const {
    const auto [outer, inner, border] = OrientedSlices(*fill.Sprite, _uvSet);
    const float hole = ellipse.Radius() * _innerRadius, thickness = ellipse.Radius() - hole;
    // Borders of 12 and 8 on a ring 10 thick shrink by half, to 6 and 4, and meet.
    const float rims = border.y + border.w, shown = rims > thickness ? thickness / rims : 1;  // a thin ring has thin rims
    const std::array radii{hole, hole + border.y * shown, ellipse.Radius() - border.w * shown, ellipse.Radius()};
    const std::array vs{outer.y, inner.y, inner.w, outer.w};
    // A full ring has no middle direction to be pushed in.
    if (isClosed) ellipse.Offset = {0, 0};

    // Each end is an angle and the U there.
    const auto drawSection = [&](Vector2 from, Vector2 to, int segments) {
        for (int i = 0; i < segments; ++i) {
            const int first = builder.VertexCount();
            for (int corner = 0; corner < 8; ++corner) {  // outwards at the segment's start, inwards at its end
                const Vector2 at = Mix(from, to, float(corner < 4 ? i : i + 1) / float(segments));
                const int ring = corner < 4 ? corner : 7 - corner;
                builder.AddVertex(ellipse.At(radii[ring], at.x), fill.VertexColor(), OrientedUv(_uvSet, at.y, vs[ring]));
            }
            for (int ring = 0; ring < 3; ++ring) {
                // The vertex on the same ring at the segment's other end is 7 - ring, so ring 0
                // gives the triangles 0, 1, 6 and 0, 6, 7.
                builder.AddTriangle(first + ring, first + ring + 1, first + 6 - ring);
                builder.AddTriangle(first + ring, first + 6 - ring, first + 7 - ring);
            }
        }
    };
    // The ends meet, so there are no caps and only the part between the side borders is used.
    if (isClosed) return drawSection({start, inner.x}, {end, inner.z}, _segments);

    // A cap is as long as its border, half way between the rims.
    const float sense = _anticlockwise ? -1 : 1, arc = (end - start) * sense;
    // The border is a chord at the middle radius: 40 between radii of 30 and 50 gives 2 *
    // asin(0.5), or 60 degrees. The clamp keeps asin defined for longer borders.
    const auto capAngle = [&](float length) { return 2 * std::asin(Clamp01(length / (hole + ellipse.Radius()))); };
    float bodyStart = capAngle(border.x), bodyEnd = arc - capAngle(border.z);
    // Caps of 60 and 20 degrees on an arc of 60 overlap between 40 and 60, so they meet at 50.
    if (bodyStart > bodyEnd) bodyStart = bodyEnd = (bodyStart + bodyEnd) / 2;
    const float capA = start + sense * std::min(bodyStart, arc), capB = start + sense * std::max(bodyEnd, 0.0f);

    const int capSegments = std::max(2, RoundToInt(float(_segments) * 0.1f));
    drawSection({start, outer.x}, {capA, inner.x}, capSegments);
    drawSection({capA, inner.x}, {capB, inner.z}, _segments);
    drawSection({capB, inner.z}, {end, outer.z}, capSegments);
}
