/*
 * Builds a strip of vertex columns and turns each about the pivot by an angle that grows with its
 * distance from the middle. A sliced sprite takes three sections, cap, body and cap, which must be
 * drawn from left to right with the same rows, since columns are joined across them.
 */
#include "FlowImage/Cores/BendCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void BendCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    // One column would make DrawSection divide by zero.
    if (_segments < 2) return;
    const Vector2 half = fill.Area.Size() / 2.0f, min = Vector2(_padding.L, _padding.T) - half,
                  max = half - Vector2(_padding.R, _padding.B);
    if (!fill.IsSliced() || _uvSet == UVSets::Rect) {
        const Vector4 uv = Shift4({fill.Uv.Min(), fill.Uv.Max()}, _uvSet);
        return DrawSection(builder, fill, {min.x, uv.x}, {max.x, uv.z}, _segments,
                           std::array{Stop{min.y, uv.y}, Stop{max.y, uv.w}});
    }
    const OrientedSlices slices(*fill.Sprite, _uvSet);
    const auto columns = SliceStops(min.x, max.x, slices, 0), rows = SliceStops(min.y, max.y, slices, 1);
    // 20 segments give caps of 4 columns; the minimum of 2 again protects the division.
    const int capColumns = std::max(2, RoundToInt(float(_segments) * 0.2f));
    DrawSection(builder, fill, columns[0], columns[1], capColumns, rows);
    DrawSection(builder, fill, columns[1], columns[2], _segments, rows);
    DrawSection(builder, fill, columns[2], columns[3], capColumns, rows);
}

std::array<BendCore::Stop, 4> BendCore::SliceStops(float min, float max, const OrientedSlices& slices, int axis) {
    float near = min + slices.Border[axis], far = max - slices.Border[axis + 2];
    // Borders that overlap meet half way: from -30 to 30 with borders of 50 and 30, near is 20 and
    // far is 0, so both become 10.
    if (near > far) near = far = (near + far) / 2;
    return {{{min, slices.Outer[axis]},
             {std::min(near, max), slices.Inner[axis]},
             {std::max(far, min), slices.Inner[axis + 2]},
             {max, slices.Outer[axis + 2]}}};
}

// Each column is joined to the one before it, also across sections.
void BendCore::DrawSection(MeshBuilder& builder, const ShapeFill& fill, Stop from, Stop to, int columns,
                           std::span<const Stop> rows) const {
    // An angle of 30 for a _dist of 100 at scale 1 is 0.3 degrees a unit, so the column at 50
    // turns by 15. A zero _dist leaves the strip flat.
    const float degreesPerUnit = _dist != 0 && fill.Area.Width != 0 ? _angle * GetTransform().LocalScale().x / _dist : 0;
    for (int column = 0; column < columns; ++column) {
        const float part = float(column) / float(columns - 1), x = Mix(from.Place, to.Place, part);
        for (const Stop& row : rows)
            builder.AddVertex(Rotated(fill.Area.Centre() + Vector2(x, row.Place), degreesPerUnit * x), fill.VertexColor(),
                              OrientedUv(_uvSet, Mix(from.Uv, to.Uv, part), row.Uv));
        JoinColumns(builder, int(rows.size()));
    }
}
