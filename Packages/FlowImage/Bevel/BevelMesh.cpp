#include "FlowImage/Bevel/BevelMesh.h"

#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

// In canvas units: nobody sees the difference.
constexpr float NearlyTheSame = 1e-3f;

constexpr unsigned StartSide(int axis) { return axis == 0 ? LeftSide : BottomSide; }
constexpr unsigned EndSide(int axis) { return axis == 0 ? RightSide : TopSide; }
constexpr unsigned OnSide(unsigned flags, int axis, unsigned side) { return (flags & ~(StartSide(axis) | EndSide(axis))) | side; }

}  // namespace

void BevelMesh::Begin(MeshBuilder& builder, const Rect& drawRect, const Rect& uv, Color32 color) {
    _builder = &builder;
    _drawRect = drawRect;
    _outerUv = uv;
    _color = color;
    _mapping = Mapping::Simple;
    _tileModes = {};
    builder.Clear();
    _vertices.clear();
    for (auto& lines : _cutLines) lines.clear();
}

void BevelMesh::SetupSpriteSlice(const Sprite& sprite) {
    const Sides& border = sprite.Border();  // its pixels count as canvas units
    Vector2 near(border.Left, border.Bottom), far(border.Right, border.Top);
    for (const int axis : {0, 1}) {
        // Borders that don't fit shrink. They never meet, since a common line would need the texture coordinates of both.
        const float room = std::max(_drawRect.Size()[axis] - 4 * NearlyTheSame, 0.0f), both = near[axis] + far[axis];
        if (both <= room) continue;
        near[axis] *= room / both;
        far[axis] *= room / both;
    }
    _mapping = Mapping::Sliced;
    _innerRect = Rect::Between(_drawRect.Min() + near, _drawRect.Max() - far);
    _outerUv = sprite.OuterUv();
    _innerUv = sprite.InnerUv();
    for (const int axis : {0, 1}) _cutLines[axis].assign({_innerRect.Min()[axis], _innerRect.Max()[axis]});
}

void BevelMesh::SetupSpriteTile(const Sprite& sprite, float multiplier, std::array<TileMode, 2> modes, bool mapsToSprite) {
    _mapping = Mapping::Tiled;
    _tileModes = modes;
    _mapsToSprite = mapsToSprite;
    _tileScale = multiplier / sprite.Area().Size();
    _outerUv = sprite.OuterUv();
    for (const int axis : {0, 1}) {
        if (!RepeatsGeometry(axis)) continue;
        const int last = ToWhole(std::floor(_drawRect.Max()[axis] * _tileScale[axis]));
        for (long tile = ToWhole(std::ceil(_drawRect.Min()[axis] * _tileScale[axis])); tile <= last; ++tile)
            _cutLines[axis].push_back(float(tile) / _tileScale[axis]);
    }
}

// Rounding must not leave a vertex just beside a line that it is meant to lie on.
float BevelMesh::SnapToLine(int axis, float position) const {
    for (const float line : _cutLines[axis])
        if (std::abs(position - line) < NearlyTheSame) return line;
    return position;
}

int BevelMesh::AddVert(Vector2 position, unsigned tileFlags) {
    for (const int axis : {0, 1}) position[axis] = SnapToLine(axis, position[axis]);
    Vector2 uv = PointIn(_outerUv, FractionIn(_drawRect, position));
    for (const int axis : {0, 1}) {
        if (_mapping == Mapping::Sliced) uv[axis] = MapSliced(axis, position[axis]);
        if (_mapping == Mapping::Tiled) uv[axis] = MapTiled(axis, position[axis], tileFlags);
    }
    _vertices.push_back({position, tileFlags});
    _builder->AddVertex(position, _color, uv);
    return _builder->VertexCount() - 1;
}

float BevelMesh::MapSliced(int axis, float position) const {
    const std::array places{_drawRect.Min(), _innerRect.Min(), _innerRect.Max(), _drawRect.Max()};
    const std::array uvs{_outerUv.Min(), _innerUv.Min(), _innerUv.Max(), _outerUv.Max()};
    const int zone = position < places[1][axis] ? 0 : position < places[2][axis] ? 1 : 2;
    return Mix(uvs[zone][axis], uvs[zone + 1][axis], InverseLerp(places[zone][axis], places[zone + 1][axis], position));
}

float BevelMesh::MapTiled(int axis, float position, unsigned tileFlags) const {
    const float tiles = position * _tileScale[axis];
    if (!_mapsToSprite) return tiles;
    const auto inSprite = [&](float fraction) { return Mix(_outerUv.Min()[axis], _outerUv.Max()[axis], fraction); };
    switch (_tileModes[axis]) {
        case TileMode::Stretch:
            return inSprite(InverseLerp(_drawRect.Min()[axis], _drawRect.Max()[axis], position));
        case TileMode::RepeatUV:
            return inSprite(tiles);
        case TileMode::RepeatGeometry:
            if (std::ranges::count(_cutLines[axis], position) > 0) return inSprite(tileFlags & EndSide(axis) ? 1 : 0);
            return inSprite(tiles - std::floor(tiles));
    }
    return 0.5f;
}

Vector2 BevelMesh::CutPoint(int axis, float line, int from, int to) const {
    Vector2 point = Mix(PositionOf(from), PositionOf(to), InverseLerp(PositionOf(from)[axis], PositionOf(to)[axis], line));
    point[axis] = line;
    return point;
}

void BevelMesh::AddQuad(const Quad& quad, std::size_t firstLineX) {
    for (std::size_t line = firstLineX; line < _cutLines[0].size(); ++line)
        if (TryCutQuad(0, _cutLines[0][line], quad, line)) return;
    for (const float line : _cutLines[1])
        if (TryCutQuad(1, line, quad, _cutLines[0].size())) return;
    const auto [bottomLeft, bottomRight, topRight, topLeft] = quad;
    const Vector2 diagonal = PositionOf(topRight) - PositionOf(bottomLeft);
    const auto besideIt = [&](int corner) { return Dot(LeftOf(diagonal), PositionOf(corner) - PositionOf(bottomLeft)); };
    // Between corners of very different sizes, a quad can have a dent. Only the diagonal that starts there stays within it.
    if (besideIt(topLeft) < 0 || besideIt(bottomRight) > 0) {
        AddTriangle(bottomLeft, topLeft, bottomRight);
        AddTriangle(topLeft, topRight, bottomRight);
    } else {
        AddTriangle(bottomLeft, topLeft, topRight);
        AddTriangle(topRight, bottomRight, bottomLeft);
    }
}

bool BevelMesh::TryCutQuad(int axis, float line, const Quad& quad, std::size_t firstLineX) {
    // The two edges that cross the line, each as the places in the quad of its start and its end.
    const std::array<std::array<int, 2>, 2> edges =
        axis == 0 ? std::array{std::array{0, 1}, std::array{3, 2}} : std::array{std::array{0, 3}, std::array{1, 2}};
    for (const auto [start, end] : edges)
        if (!(PositionOf(quad[start])[axis] < line && line < PositionOf(quad[end])[axis])) return false;

    Quad before = quad, after = quad;
    for (const auto [start, end] : edges) {
        const Vector2 point = CutPoint(axis, line, quad[start], quad[end]);
        const unsigned shared = SharedFlags(quad[start], quad[end]);
        before[end] = AddVert(point, RepeatsGeometry(axis) ? shared | EndSide(axis) : NoSide);
        after[start] = RepeatsGeometry(axis) ? AddVert(point, shared | StartSide(axis)) : before[end];
    }
    AddQuad(before, firstLineX);
    AddQuad(after, firstLineX);
    return true;
}

void BevelMesh::AddTriangle(const Triangle& triangle, SliceIterator next) {
    const auto [a, b, c] = triangle;
    for (const int axis : {1, 0})
        for (; next[axis] < _cutLines[axis].size(); ++next[axis])
            for (const Triangle& turned : {Triangle{a, b, c}, Triangle{b, c, a}, Triangle{c, a, b}})
                if (TryCutTriangle(axis, _cutLines[axis][next[axis]], turned, next)) return;

    Triangle whole = triangle;
    for (const int axis : {1, 0})
        if (RepeatsGeometry(axis)) MaybeDuplicateBorderVerts(axis, whole);
    _builder->AddTriangle(whole[0], whole[1], whole[2]);
}

// Cuts if the first corner lies alone on its side of the line, or on the line and between the others.
bool BevelMesh::TryCutTriangle(int axis, float line, const Triangle& triangle, SliceIterator next) {
    const auto [a, b, c] = triangle;
    const float toA = PositionOf(a)[axis] - line, toB = PositionOf(b)[axis] - line, toC = PositionOf(c)[axis] - line;
    // Where a side turns out wrong, the duplication of border vertices puts it right.
    const auto cut = [&](int from, int to, unsigned side) {
        return AddVert(CutPoint(axis, line, from, to), OnSide(SharedFlags(from, to), axis, side));
    };
    if (toA == 0 && toB * toC < 0) {
        const int opposite = cut(b, c, StartSide(axis));
        AddTriangle({a, b, opposite}, next);
        AddTriangle({a, opposite, c}, next);
        return true;
    }
    if (!(toA < 0 && toB > 0 && toC > 0) && !(toA > 0 && toB < 0 && toC < 0)) return false;

    const int abAfter = cut(a, b, StartSide(axis)), acAfter = cut(a, c, StartSide(axis));
    const int abBefore = RepeatsGeometry(axis) ? cut(a, b, EndSide(axis)) : abAfter;
    const int acBefore = RepeatsGeometry(axis) ? cut(a, c, EndSide(axis)) : acAfter;
    AddTriangle({a, abBefore, acBefore}, next);
    AddTriangle({abAfter, b, c}, next);
    AddTriangle({acAfter, abAfter, c}, next);
    return true;
}

// A corner on a tile line needs the texture coordinate of the tile in which its triangle lies.
void BevelMesh::MaybeDuplicateBorderVerts(int axis, Triangle& triangle) {
    for (const float line : _cutLines[axis])
        for (int corner = 0; corner < 3; ++corner) {
            const BevelVertex vertex = _vertices[triangle[corner]];
            if (vertex.Position[axis] != line) continue;
            const auto [least, most] =
                std::minmax({PositionOf(triangle[(corner + 1) % 3])[axis], PositionOf(triangle[(corner + 2) % 3])[axis]});
            if (most <= line && !(vertex.TileFlags & EndSide(axis)))
                triangle[corner] = AddVert(vertex.Position, OnSide(vertex.TileFlags, axis, EndSide(axis)));
            else if (least >= line && !(vertex.TileFlags & StartSide(axis)))
                triangle[corner] = AddVert(vertex.Position, OnSide(vertex.TileFlags, axis, StartSide(axis)));
        }
}
