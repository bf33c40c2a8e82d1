#include "FlowImage/Bevel/BevelCore.h"

namespace {

enum BevelCorner { BL, TL, TR, BR };

void MeetHalfWay(float& low, float& high) {
    if (low > high) low = high = (low + high) / 2;
}

}  // namespace

BevelCore::ComputedCorner BevelCore::ComputeCorner(int cornerIndex, const CornerConfig& config) const {
    const Vector2 point = CornerOf(PixelAdjustedRect(), cornerIndex), mirror = GetCornerMirror(cornerIndex);
    if (!config.IsOutlinePoints() || config.Points.empty()) return {point, point + config.CorrectedInset() * mirror};
    const Vector2 first = config.Points.front(), last = config.Points.back();
    return {point + Vector2(last.x, first.y) * mirror, point + Vector2(first.x, last.y) * mirror};
}

std::array<BevelCore::ComputedCorner, 4> BevelCore::ComputeCornerDraw() const {
    std::array<ComputedCorner, 4> corners;
    for (const int corner : {BL, TL, TR, BR}) corners[corner] = ComputeCorner(corner, GetEffectiveCornerConfig(corner));
    MeetHalfWay(corners[BL].Inner.x, corners[BR].Inner.x);
    MeetHalfWay(corners[TL].Inner.x, corners[TR].Inner.x);
    MeetHalfWay(corners[BL].Inner.y, corners[TL].Inner.y);
    MeetHalfWay(corners[BR].Inner.y, corners[TR].Inner.y);
    return corners;
}

// Nine cells, row by row from the bottom: the corners, the strips between them, and the centre.
void BevelCore::OnPopulateMesh(MeshBuilder& builder) {
    SetUpMapping(builder);
    const auto [bl, tl, tr, br] = AddCells();
    const auto hasStrip = [this](int a, int b) {
        return GetEffectiveCornerConfig(a).IsShown() || GetEffectiveCornerConfig(b).IsShown();
    };

    AddBevel(BL, bl);
    if (hasStrip(BL, BR)) _mesh.AddQuad(bl.OnHorizontalEdge, br.OnHorizontalEdge, br.Inner, bl.Inner);
    AddBevel(BR, br);
    if (hasStrip(BL, TL)) _mesh.AddQuad(bl.OnVerticalEdge, bl.Inner, tl.Inner, tl.OnVerticalEdge);
    _mesh.AddQuad(bl.Inner, br.Inner, tr.Inner, tl.Inner);
    if (hasStrip(BR, TR)) _mesh.AddQuad(br.Inner, br.OnVerticalEdge, tr.OnVerticalEdge, tr.Inner);
    AddBevel(TL, tl);
    if (hasStrip(TL, TR)) _mesh.AddQuad(tl.Inner, tr.Inner, tr.OnHorizontalEdge, tl.OnHorizontalEdge);
    AddBevel(TR, tr);
}

void BevelCore::SetUpMapping(MeshBuilder& builder) {
    _mesh.Begin(builder, PixelAdjustedRect(), OuterUv(), VertexColor());
    const Sprite* sprite = ActiveSprite();
    if (sprite && IsDrawn(ImageType::Sliced)) {
        TileModeX = TileModeY = TileMode::Stretch;
        _mesh.SetupSpriteSlice(*sprite);
    } else if (sprite && IsDrawn(ImageType::Tiled)) {
        _mesh.SetupSpriteTile(*sprite, GetImage()->PixelsPerUnitMultiplier(), {TileModeX, TileModeY}, GetSprite() != nullptr);
    }
}

std::array<BevelCore::Cell, 4> BevelCore::AddCells() {
    const auto boxes = ComputeCornerDraw();
    const auto isLeft = [](int corner) { return corner == BL || corner == TL; };
    const auto verticalSide = [&](int corner) { return isLeft(corner) ? LeftSide : RightSide; };
    const auto horizontalSide = [](int corner) { return corner == BL || corner == BR ? BottomSide : TopSide; };

    std::array<Cell, 4> cells;
    for (const int corner : {BL, BR, TL, TR}) {
        const int outer = _mesh.AddVert(boxes[corner].Outer, verticalSide(corner) | horizontalSide(corner));
        cells[corner] = {outer, outer, outer, outer};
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
    for (const int corner : {BL, BR, TL, TR}) add(corner, &Cell::Inner, boxes[corner].Inner, NoSide);
    return cells;
}

// Every shape is a fan around the cell's inner vertex.
void BevelCore::AddBevel(int corner, const Cell& cell) {
    const CornerConfig& config = GetEffectiveCornerConfig(corner);
    if (!config.IsShown() || config.IsSquare()) return;
    const bool isMirrored = IsCornerIndexReversed(corner);
    const int start = isMirrored ? cell.OnHorizontalEdge : cell.OnVerticalEdge,
              end = isMirrored ? cell.OnVerticalEdge : cell.OnHorizontalEdge;
    if (config.IsStraight()) return _mesh.AddTriangle(start, cell.Inner, end);

    int last = start;
    const auto fanTo = [&](int vertex) { _mesh.AddTriangle(cell.Inner, vertex, std::exchange(last, vertex)); };
    const Vector2 origin = _mesh.PositionOf(cell.Inner), from = _mesh.PositionOf(start), to = _mesh.PositionOf(end);
    const int segments = config.GetSegmentCount(HalfPi);
    if (config.IsBezier()) {
        for (int i = 1; i < segments; ++i)
            fanTo(_mesh.AddVert(config.BezierPoint(from, _mesh.PositionOf(cell.Outer), to, float(i) / float(segments))));
        fanTo(end);
    } else if (config.IsSinusoidal()) {
        // The sum of the steps can fall just short of the quarter turn, which gives one more point.
        for (float angle = 0; angle < HalfPi; angle += HalfPi / float(segments))
            fanTo(_mesh.AddVert(origin + (from - origin) * std::cos(angle) + (to - origin) * std::sin(angle)));
        fanTo(end);
    } else if (config.IsOutlinePoints()) {
        last = cell.OnVerticalEdge;
        const Vector2 point = CornerOf(PixelAdjustedRect(), corner);
        for (int i = int(config.Points.size()) - 2; i > 0; --i)
            fanTo(_mesh.AddVert(point + config.Points[i] * GetCornerMirror(corner)));
        isMirrored ? _mesh.AddTriangle(cell.Inner, last, cell.OnHorizontalEdge) : fanTo(cell.OnHorizontalEdge);
    }
}

Vector2 BevelCore::GetCornerOffset(int cornerIndex, int index) const {
    return (*this)[cornerIndex].Offset(index, IsCornerIndexReversed(cornerIndex)) * GetCornerMirror(cornerIndex);
}

void BevelCore::SetNumCornerOffsets(int cornerIndex, int newCount) {
    CornerConfig& config = (*this)[cornerIndex];
    config.Flags = {CornerFlags::OutlinePoints | CornerFlags::AbsoluteSegments};
    config.Points.assign(std::max(newCount, 0), Vector2(0, 0));
}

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

void BevelCore::OnFileRead() {
    for (const int corner : {BL, TL, TR, BR}) {
        (*this)[corner].Validate();
        (*this)[corner].MigrateManualPoints();
    }
}
