/*
 * Cuts a fill into a grid of three by three cells and adds them to a mesh as quads. Of sets the
 * lines, Narrow can then shorten the grid along an axis, and AddTo reads the result.
 */
#include "FlowImage/Geometry/NineSlice.h"

#include "Canvas/ImageMesh.h"
#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"

NineSlice NineSlice::Of(const ShapeFill& fill) {
    const Rect &area = fill.Area, &uv = fill.Uv;
    // The outer lines coincide in pairs, which leaves the whole image to the middle cell.
    if (!fill.IsSliced())
        return {area, {area.Min(), area.Min(), area.Max(), area.Max()}, {uv.Min(), uv.Min(), uv.Max(), uv.Max()}};
    const Rect inner = fill.Sprite->InnerUv();
    const Sides border = FittedBorder(*fill.Sprite, fill.PixelsPerUnit, area.Size()), &padding = fill.Sprite->Padding();
    return {
        .Area = area,
        .Positions = {area.Min() + Vector2(padding.Left, padding.Bottom) / fill.PixelsPerUnit,
                      area.Min() + Vector2(border.Left, border.Bottom), area.Max() - Vector2(border.Right, border.Top),
                      area.Max() - Vector2(padding.Right, padding.Top) / fill.PixelsPerUnit},
        .Uvs = {uv.Min(), inner.Min(), inner.Max(), uv.Max()},
    };
}

// Borders are measured from Area, which stays unchanged here, so narrow each axis only once.
void NineSlice::Narrow(int axis, float start, float length) {
    const float min = Area.Min()[axis], max = Area.Max()[axis], end = start + length;
    float near = Positions[1][axis] - min, far = max - Positions[2][axis];
    if (length < near + far && near + far > 0) {
        // Two borders of 10 in a length of 10 keep half: each becomes 5 wide and shows the outer
        // half of its texture. A negative length keeps nothing.
        const float kept = Clamp01(length / (near + far));
        Uvs[1][axis] = Mix(Uvs[0][axis], Uvs[1][axis], kept);
        Uvs[2][axis] = Mix(Uvs[3][axis], Uvs[2][axis], kept);
        near *= kept;
        far *= kept;
    }
    // The outer lines shift along with the ends, which preserves the padding.
    Positions[0][axis] += start - min;
    Positions[1][axis] = start + near;
    Positions[2][axis] = end - far;
    Positions[3][axis] += end - max;
}

void NineSlice::AddTo(MeshBuilder& builder, Color32 color) const {
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            const auto cell = [&](const auto& lines) {
                return Rect::Between({lines[x].x, lines[y].y}, {lines[x + 1].x, lines[y + 1].y});
            };
            builder.AddQuad(cell(Positions), cell(Uvs), color);
        }
}
