/*
 * Builds the mesh of a rectangle whose corners can be cut, rounded or drawn from points.
 * ComputeCornerDraw gives each corner a box from an outer to an inner point and makes overlapping
 * boxes give way. AddCells turns the boxes into vertices, OnPopulateMesh joins these into nine
 * cells, and AddBevel fills the corner ones. Vertices have to exist before quads and triangles
 * name them, which fixes the order of the steps. The remaining methods edit, store and load the
 * corner settings.
 */
#include "FlowImage/Bevel/BevelCore.h"

namespace {

// The values index the arrays of boxes and cells, and OnPopulateMesh unpacks its cells in this
// order.
enum BevelCorner { BL, TL, TR, BR };

// Where two corners would overlap. One that is larger than the whole side leaves the other nothing.
void MeetHalfWay(float& low, float& high, float min, float max) {
    // On a side from 0 to 100, inner points at 70 and 40 both move to 55. Those at 250 and 80
    // would meet at 165 and are held at 100, which leaves the high corner nothing.
    if (low > high) low = high = std::clamp((low + high) / 2, min, max);
}

using Boxes = std::array<BevelCore::ComputedCorner, 4>;

Vector2 MiddleOf(const Boxes& boxes) { return (boxes[BL].Inner + boxes[TL].Inner + boxes[TR].Inner + boxes[BR].Inner) / 4.0f; }

// Whether the cell between the boxes shows its back. It may have a dent, so either diagonal will do to cut it in two.
bool IsTurnedOver(const Boxes& boxes) {
    // The tolerance lets triangles without area pass, so boxes that just meet don't count as
    // turned over.
    const auto isClockwise = [&](int a, int b, int c) {
        return Dot(LeftOf(boxes[b].Inner - boxes[a].Inner), boxes[c].Inner - boxes[a].Inner) < 1e-3f;
    };
    return !(isClockwise(BL, TL, TR) && isClockwise(TR, BR, BL)) && !(isClockwise(TL, TR, BR) && isClockwise(BR, BL, TL));
}

}  // namespace

BevelCore::ComputedCorner BevelCore::ComputeCorner(const Rect& rect, int cornerIndex) const {
    const CornerConfig& config = GetEffectiveCornerConfig(cornerIndex);
    const Vector2 point = CornerOf(rect, cornerIndex), mirror = GetCornerMirror(cornerIndex);
    if (!config.IsOutlinePoints() || config.Points.empty()) return {point, point + config.CorrectedInset() * mirror};
    // The first point lies on the horizontal edge and the last on the vertical one. Points (30, 0)
    // and (0, 20) put the outer point on the corner itself and the inner one 30 and 20 inwards.
    const Vector2 first = config.Points.front(), last = config.Points.back();
    return {point + Vector2(last.x, first.y) * mirror, point + Vector2(first.x, last.y) * mirror};
}

std::array<BevelCore::ComputedCorner, 4> BevelCore::ComputeCornerDraw(const Rect& rect) const {
    std::array<ComputedCorner, 4> corners;
    for (const int corner : {BL, TL, TR, BR}) corners[corner] = ComputeCorner(rect, corner);
    // Compares corners that share a side. Diagonal ones can still pass each other: on a square of
    // 100, TL may reach (70, 30) and BR (30, 70).
    MeetHalfWay(corners[BL].Inner.x, corners[BR].Inner.x, rect.X, rect.Max().x);
    MeetHalfWay(corners[TL].Inner.x, corners[TR].Inner.x, rect.X, rect.Max().x);
    MeetHalfWay(corners[BL].Inner.y, corners[TL].Inner.y, rect.Y, rect.Max().y);
    MeetHalfWay(corners[BR].Inner.y, corners[TR].Inner.y, rect.Y, rect.Max().y);

    // Large corners can turn the cell in the middle over. Convex ones bear that, but a dent has to stay in its own quarter.
    const auto hasDent = [this](int corner) { return GetEffectiveCornerConfig(corner).HasDent(); };
    if (IsTurnedOver(corners) && (hasDent(BL) || hasDent(TL) || hasDent(TR) || hasDent(BR))) {
        const Vector2 middle = MiddleOf(corners);
        for (const int corner : {BL, TL, TR, BR}) {
            const Vector2 mirror = GetCornerMirror(corner);
            // Times the mirror, inwards is upwards for every corner, so one minimum serves all
            // four. On the right, an inner x of 30 with the middle at 50 becomes -30 and -50; the
            // minimum, mirrored back, is 50.
            corners[corner].Inner = glm::min(corners[corner].Inner * mirror, middle * mirror) * mirror;
        }
    }
    return corners;
}

// Nine cells, row by row from the bottom: the corners, the strips between them, and the centre.
void BevelCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    if (fill.IsSliced()) TileModeX = TileModeY = TileMode::Stretch;
    _mesh.Begin(builder, fill, {TileModeX, TileModeY});
    const auto [bl, tl, tr, br] = AddCells(fill.Area);
    // A corner that isn't shown has its vertices folded into the outer one, so a strip between two
    // of them would have no area.
    const auto hasStrip = [this](int a, int b) {
        return GetEffectiveCornerConfig(a).IsShown() || GetEffectiveCornerConfig(b).IsShown();
    };

    AddBevel(BL, bl, fill.Area);
    if (hasStrip(BL, BR)) _mesh.AddQuad({bl.OnHorizontalEdge, br.OnHorizontalEdge, br.Inner, bl.Inner});
    AddBevel(BR, br, fill.Area);
    if (hasStrip(BL, TL)) _mesh.AddQuad({bl.OnVerticalEdge, bl.Inner, tl.Inner, tl.OnVerticalEdge});
    _mesh.AddQuad({bl.Inner, br.Inner, tr.Inner, tl.Inner});
    if (hasStrip(BR, TR)) _mesh.AddQuad({br.Inner, br.OnVerticalEdge, tr.OnVerticalEdge, tr.Inner});
    AddBevel(TL, tl, fill.Area);
    if (hasStrip(TL, TR)) _mesh.AddQuad({tl.Inner, tr.Inner, tr.OnHorizontalEdge, tl.OnHorizontalEdge});
    AddBevel(TR, tr, fill.Area);
}

std::array<BevelCore::Cell, 4> BevelCore::AddCells(const Rect& rect) {
    const auto boxes = ComputeCornerDraw(rect);
    const auto isLeft = [](int corner) { return corner == BL || corner == TL; };
    const auto verticalSide = [&](int corner) { return isLeft(corner) ? LeftSide : RightSide; };
    const auto horizontalSide = [](int corner) { return corner == BL || corner == BR ? BottomSide : TopSide; };

    std::array<Cell, 4> cells;
    // The outer vertex stands in for the other three until add replaces them, which it does for
    // shown corners alone.
    for (const int corner : {BL, BR, TL, TR}) {
        const int outer = _mesh.AddVert(boxes[corner].Outer, verticalSide(corner) | horizontalSide(corner));
        cells[corner] = {boxes[corner], outer, outer, outer, outer};
    }
    const auto add = [&](int corner, int Cell::* vertex, Vector2 position, unsigned sides) {
        if (GetEffectiveCornerConfig(corner).IsShown()) cells[corner].*vertex = _mesh.AddVert(position, sides);
    };
    const auto addOnHorizontalEdge = [&](int corner) {
        add(corner, &Cell::OnHorizontalEdge, {boxes[corner].Inner.x, boxes[corner].Outer.y}, horizontalSide(corner));
    };
    for (const int corner : {BL, BR}) addOnHorizontalEdge(corner);
    // The lower corners say where the vertical edges are.
    for (const int corner : {BL, BR, TL, TR})
        add(corner, &Cell::OnVerticalEdge, {boxes[isLeft(corner) ? BL : BR].Outer.x, boxes[corner].Inner.y},
            verticalSide(corner));
    for (const int corner : {TL, TR}) addOnHorizontalEdge(corner);
    // Where the corners reach past each other, as in a leaf, all are fans around one point.
    const bool isFan = IsTurnedOver(boxes);
    // In a fan the corners still get a vertex each, at the same place. Cell.Box keeps the computed
    // inner point, which AddBevel takes as the centre of a sinusoidal corner.
    for (const int corner : {BL, BR, TL, TR}) add(corner, &Cell::Inner, isFan ? MiddleOf(boxes) : boxes[corner].Inner, NoSide);
    return cells;
}

// Every shape is a fan around the cell's inner vertex.
void BevelCore::AddBevel(int corner, const Cell& cell, const Rect& rect) {
    const CornerConfig& config = GetEffectiveCornerConfig(corner);
    // A square corner adds no triangles, so its cell stays empty as a notch.
    if (!config.IsShown() || config.IsSquare()) return;
    // Swapping the ends on a mirrored corner keeps its triangles turning the same way as the
    // others.
    const bool isMirrored = IsCornerIndexReversed(corner);
    const int start = isMirrored ? cell.OnHorizontalEdge : cell.OnVerticalEdge,
              end = isMirrored ? cell.OnVerticalEdge : cell.OnHorizontalEdge;
    if (config.IsStraight()) return _mesh.AddTriangle({start, cell.Inner, end});

    int last = start;
    const auto fanTo = [&](int vertex) { _mesh.AddTriangle({cell.Inner, vertex, std::exchange(last, vertex)}); };
    const Vector2 centre = cell.Box.Inner, from = _mesh.PositionOf(start), to = _mesh.PositionOf(end);
    // With 4 segments, a Bezier corner gets 3 vertices between its ends and 4 triangles. The
    // sinusoidal loop begins on the start itself, so its first triangle has no area.
    const int segments = config.GetSegmentCount(HalfPi);
    if (config.IsBezier()) {
        for (int i = 1; i < segments; ++i)
            fanTo(_mesh.AddVert(config.BezierPoint(from, cell.Box.Outer, to, float(i) / float(segments))));
        fanTo(end);
    } else if (config.IsSinusoidal()) {
        // The sum of the steps can fall just short of the quarter turn, which gives one more point.
        for (float angle = 0; angle < HalfPi; angle += HalfPi / float(segments))
            fanTo(_mesh.AddVert(centre + (from - centre) * std::cos(angle) + (to - centre) * std::sin(angle)));
        fanTo(end);
    } else if (config.IsOutlinePoints()) {
        // Points are walked from last to first, so the fan begins at the vertical edge even on a
        // mirrored corner. The two end points are left out of the loop because the edge vertices
        // already stand for them.
        last = cell.OnVerticalEdge;
        // The points shrink with their box, if that had to make way for another.
        const Rect wanted = Rect::Between(cell.Box.Outer, ComputeCorner(rect, corner).Inner),
                   box = Rect::Between(cell.Box.Outer, cell.Box.Inner);
        for (int i = int(config.Points.size()) - 2; i > 0; --i) {
            Vector2 point = CornerOf(rect, corner) + config.Points[i] * GetCornerMirror(corner);
            for (const int axis : {0, 1})
                if (wanted.Size()[axis] != box.Size()[axis])
                    point[axis] = box.Min()[axis] + (point[axis] - box.Min()[axis]) * box.Size()[axis] / wanted.Size()[axis];
            fanTo(_mesh.AddVert(point));
        }
        isMirrored ? _mesh.AddTriangle({cell.Inner, last, cell.OnHorizontalEdge}) : fanTo(cell.OnHorizontalEdge);
    }
}

Vector2 BevelCore::GetCornerOffset(int cornerIndex, int index) const {
    // The stored offset counts inwards from the corner; the mirror turns it into the rectangle's
    // own axes.
    return (*this)[cornerIndex].Offset(index, IsCornerIndexReversed(cornerIndex)) * GetCornerMirror(cornerIndex);
}

void BevelCore::SetNumCornerOffsets(int cornerIndex, int newCount) {
    CornerConfig& config = (*this)[cornerIndex];
    // Replaces the other flags and the former points, so the caller has to fill in the new ones.
    // With a count of 0 or less, ComputeCorner falls back to the inset.
    config.Flags = {CornerFlags::OutlinePoints | CornerFlags::AbsoluteSegments};
    config.Points.assign(std::max(newCount, 0), Vector2(0, 0));
}

// Load reads back the same three values, so a setting added to one belongs in the other.
void BevelCore::Save(IBevelCorePreset& storage) const {
    storage.TileModeX = TileModeX;
    storage.TileModeY = TileModeY;
    storage.Corners = ToList();
}

void BevelCore::Load(const IBevelCorePreset& stored) {
    TileModeX = stored.TileModeX;
    TileModeY = stored.TileModeY;
    FromList(stored.Corners);
}

// Validates each corner before its manual points are migrated.
void BevelCore::OnFileRead() {
    for (const int corner : {BL, TL, TR, BR}) {
        (*this)[corner].Validate();
        (*this)[corner].MigrateManualPoints();
    }
}
