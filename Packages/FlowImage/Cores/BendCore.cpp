#include "FlowImage/Cores/BendCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void BendCore::OnPopulateMesh(MeshBuilder& builder) {
    if (_segments < 2) return;
    const Vector2 min = -Size() / 2.0f + Vector2(_padding.L, _padding.T), max = Size() / 2.0f - Vector2(_padding.R, _padding.B);
    const Sprite* sprite = GetSprite();

    if (!sprite || _uvSet == UVSets::Rect || !IsDrawn(ImageType::Sliced)) {
        const Vector4 uv = sprite ? OrientedSlices(*sprite, _uvSet).Outer : Vector4(0);
        return DrawSection(builder, {min.x, uv.x}, {max.x, uv.z}, _segments, std::array{Stop{min.y, uv.y}, Stop{max.y, uv.w}});
    }
    const OrientedSlices slices(*sprite, _uvSet);
    const auto columns = SliceStops(min.x, max.x, slices, 0), rows = SliceStops(min.y, max.y, slices, 1);
    const int capColumns = std::max(2, RoundToInt(float(_segments) * 0.2f));
    DrawSection(builder, columns[0], columns[1], capColumns, rows);
    DrawSection(builder, columns[1], columns[2], _segments, rows);
    DrawSection(builder, columns[2], columns[3], capColumns, rows);
}

std::array<BendCore::Stop, 4> BendCore::SliceStops(float min, float max, const OrientedSlices& slices, int axis) {
    float near = min + slices.Border[axis], far = max - slices.Border[axis + 2];
    if (near > far) near = far = (near + far) / 2;
    return {{{min, slices.Outer[axis]},
             {std::min(near, max), slices.Inner[axis]},
             {std::max(far, min), slices.Inner[axis + 2]},
             {max, slices.Outer[axis + 2]}}};
}

// Each column is joined to the one before it, also across sections.
void BendCore::DrawSection(MeshBuilder& builder, Stop from, Stop to, int columns, std::span<const Stop> rows) const {
    const Vector2 centre = PlainRect().Centre();
    const float degreesPerUnit = _dist != 0 && Size().x != 0 ? _angle * GetTransform().LocalScale().x / _dist : 0;
    const int height = int(rows.size());
    for (int column = 0; column < columns; ++column) {
        const float part = float(column) / float(columns - 1), x = Mix(from.Place, to.Place, part);
        const int before = builder.VertexCount() - height;
        for (const Stop& row : rows)
            builder.AddVertex(Rotated(centre + Vector2(x, row.Place), degreesPerUnit * x), VertexColor(),
                              OrientedUv(_uvSet, Mix(from.Uv, to.Uv, part), row.Uv));
        if (before < 0) continue;
        for (int k = before; k < before + height - 1; ++k) {
            builder.AddTriangle(k, k + 1, k + height + 1);
            builder.AddTriangle(k, k + height + 1, k + height);
        }
    }
}
