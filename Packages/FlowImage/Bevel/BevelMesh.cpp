/*
 * Maps one sprite onto the quads and triangles handed to it, cutting them at slice borders or tile
 * edges. Begin has to run first in each rebuild: it picks the mapping and fills _cutLines, which
 * the later steps consult. AddQuad and AddTriangle look for a line strictly inside the shape,
 * split there and go on with the pieces; triangles reach the builder once no line crosses them.
 * The index from AddVert serves both _vertices and the builder, so the two must count alike: the
 * builder starts a rebuild without vertices and gets them through AddVert alone.
 */
#include "FlowImage/Bevel/BevelMesh.h"

#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

// In canvas units: nobody sees the difference.
constexpr float NearlyTheSame = 1e-3f;
constexpr float MostTiles = 256;  // along one axis; more are stretched

// Of a quad, the two edges that run along an axis: the places in it of their start and their end.
constexpr std::array<std::array<std::array<int, 2>, 2>, 2> EdgesAlong{{{{{0, 1}, {3, 2}}}, {{{0, 3}, {1, 2}}}}};

constexpr unsigned StartSide(int axis) { return axis == 0 ? LeftSide : BottomSide; }
constexpr unsigned EndSide(int axis) { return axis == 0 ? RightSide : TopSide; }
// Replaces the side along one axis and keeps the other axis: LeftSide | TopSide, put on RightSide
// along axis 0, becomes RightSide | TopSide.
constexpr unsigned OnSide(unsigned flags, int axis, unsigned side) { return (flags & ~(StartSide(axis) | EndSide(axis))) | side; }

}  // namespace

void BevelMesh::Begin(MeshBuilder& builder, const ShapeFill& fill, std::array<TileMode, 2> tileModes) {
    _builder = &builder;
    _drawRect = fill.Area;
    _outerUv = fill.Uv;
    _color = fill.VertexColor();
    _mapping = fill.IsSliced() ? Mapping::Sliced : fill.IsTiled() ? Mapping::Tiled : Mapping::Simple;
    // Value-initialised modes are Stretch, so RepeatsGeometry is false for a sliced image,
    // whatever modes the caller passed.
    _tileModes = _mapping == Mapping::Tiled ? tileModes : std::array<TileMode, 2>{};
    _vertices.clear();
    for (auto& lines : _cutLines) lines.clear();
    if (_mapping == Mapping::Sliced) SetupSpriteSlice(*fill.Sprite);
    if (_mapping == Mapping::Tiled) SetupSpriteTile(fill.Multiplier / fill.Sprite->Area().Size());
}

void BevelMesh::SetupSpriteSlice(const Sprite& sprite) {
    const Sides& border = sprite.Border();  // its pixels count as canvas units
    Vector2 near(border.Left, border.Bottom), far(border.Right, border.Top);
    for (const int axis : {0, 1}) {
        // Borders that don't fit shrink. They never meet, since a common line would need the texture coordinates of both.
        const float room = std::max(_drawRect.Size()[axis] - 4 * NearlyTheSame, 0.0f), both = near[axis] + far[axis];
        if (both <= room) continue;
        // With a width of 50 and borders of 40 and 60, room is 49.996 and they shrink to about
        // 19.998 and 29.998. The gap of 0.004 that is left keeps any position from being within
        // SnapToLine's reach of both lines.
        near[axis] *= room / both;
        far[axis] *= room / both;
    }
    _innerRect = Rect::Between(_drawRect.Min() + near, _drawRect.Max() - far);
    _innerUv = sprite.InnerUv();
    for (const int axis : {0, 1}) _cutLines[axis].assign({_innerRect.Min()[axis], _innerRect.Max()[axis]});
}

void BevelMesh::SetupSpriteTile(Vector2 tileScale) {
    _tileScale = tileScale;
    for (const int axis : {0, 1}) {
        if (!RepeatsGeometry(axis)) continue;
        float& scale = _tileScale[axis];
        // Larger tiles keep the count down: 1024 units at a scale of 0.5 would take 512 tiles, so
        // the scale drops to 0.25.
        scale = std::min(scale, MostTiles / std::max(_drawRect.Size()[axis], 1.0f));
        // Tiles count from the canvas origin, not from the rectangle's edge. From -50 to 50 at a
        // scale of 1/32, tile runs from -1 to 1 and the lines lie at -32, 0 and 32.
        const int last = ToWhole(std::floor(_drawRect.Max()[axis] * scale));
        for (int tile = ToWhole(std::ceil(_drawRect.Min()[axis] * scale)); tile <= last; ++tile)
            _cutLines[axis].push_back(float(tile) / scale);
    }
}

// Lines at low or high themselves don't count; otherwise a piece that ends on its own cut would be
// cut there again without end.
std::optional<float> BevelMesh::LineBetween(int axis, float low, float high) const {
    const auto line = std::ranges::upper_bound(_cutLines[axis], low);
    return line != _cutLines[axis].end() && *line < high ? std::optional(*line) : std::nullopt;
}

// Rounding must not leave a vertex just beside a line that it is meant to lie on.
float BevelMesh::SnapToLine(int axis, float position) const {
    return LineBetween(axis, position - NearlyTheSame, position + NearlyTheSame).value_or(position);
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
    // A position on a border line falls into the zone after it, but both zones have the same
    // coordinate there, so pieces on either side can share the vertex. With places 0, 20, 80, 100
    // and uvs 0, 0.25, 0.75, 1, position 10 gives 0.125.
    const int zone = position < places[1][axis] ? 0 : position < places[2][axis] ? 1 : 2;
    return Mix(uvs[zone][axis], uvs[zone + 1][axis], InverseLerp(places[zone][axis], places[zone + 1][axis], position));
}

float BevelMesh::MapTiled(int axis, float position, unsigned tileFlags) const {
    const float tiles = position * _tileScale[axis];
    const auto inSprite = [&](float fraction) { return Mix(_outerUv.Min()[axis], _outerUv.Max()[axis], fraction); };
    switch (_tileModes[axis]) {
        case TileMode::Stretch:
            return inSprite(InverseLerp(_drawRect.Min()[axis], _drawRect.Max()[axis], position));
        case TileMode::RepeatUV:
            return inSprite(tiles);
        case TileMode::RepeatGeometry:
            // On a line the fraction can't tell the tile that ends there from the one that starts
            // there, so the flag chooses. Elsewhere floor also serves negative places: -8 with
            // 32-unit tiles is -0.25 tiles, which gives 0.75.
            if (IsOnLine(axis, position)) return inSprite(tileFlags & EndSide(axis) ? 1 : 0);
            return inSprite(tiles - std::floor(tiles));
    }
    return 0.5f;
}

Vector2 BevelMesh::CutPoint(int axis, float line, int from, int to) const {
    Vector2 point = Mix(PositionOf(from), PositionOf(to), InverseLerp(PositionOf(from)[axis], PositionOf(to)[axis], line));
    // Set exactly, since IsOnLine compares without tolerance and interpolation may miss the line
    // by a rounding error.
    point[axis] = line;
    return point;
}

void BevelMesh::AddQuad(const Quad& quad) {
    for (const int axis : {0, 1}) {
        const auto place = [&](int corner) { return PositionOf(quad[corner])[axis]; };
        const auto& [one, other] = EdgesAlong[axis];
        // The line must cross both edges. If one runs from 0 to 100 and the other from 0 to 60, a
        // line at 80 is left to the triangles.
        const auto line = LineBetween(axis, std::max(place(one[0]), place(other[0])), std::min(place(one[1]), place(other[1])));
        if (line) return CutQuad(axis, *line, quad);
    }
    const auto [bottomLeft, bottomRight, topRight, topLeft] = quad;
    const Vector2 diagonal = PositionOf(topRight) - PositionOf(bottomLeft);
    const auto besideIt = [&](int corner) { return Dot(LeftOf(diagonal), PositionOf(corner) - PositionOf(bottomLeft)); };
    // Between corners of very different sizes, a quad can have a dent. Only the diagonal that starts there stays within it.
    if (besideIt(topLeft) < 0 || besideIt(bottomRight) > 0) {
        // The quad is split along its other diagonal here. Both branches keep the same winding,
        // bottom left to top left to the right.
        AddTriangle({bottomLeft, topLeft, bottomRight});
        AddTriangle({topLeft, topRight, bottomRight});
    } else {
        AddTriangle({bottomLeft, topLeft, topRight});
        AddTriangle({topRight, bottomRight, bottomLeft});
    }
}

void BevelMesh::CutQuad(int axis, float line, const Quad& quad) {
    Quad before = quad, after = quad;
    for (const auto [start, end] : EdgesAlong[axis]) {
        const Vector2 point = CutPoint(axis, line, quad[start], quad[end]);
        const unsigned shared = SharedFlags(quad[start], quad[end]);
        // Where geometry repeats, the cut needs two vertices in one place: the tile before it ends
        // with the sprite's far edge, the tile after it starts with the near one. A side along the
        // other axis survives only if both ends of the edge share it.
        before[end] = AddVert(point, RepeatsGeometry(axis) ? shared | EndSide(axis) : NoSide);
        after[start] = RepeatsGeometry(axis) ? AddVert(point, shared | StartSide(axis)) : before[end];
    }
    AddQuad(before);
    AddQuad(after);
}

void BevelMesh::AddTriangle(const Triangle& triangle) {
    for (const int axis : {1, 0}) {
        const auto [least, most] =
            std::minmax({PositionOf(triangle[0])[axis], PositionOf(triangle[1])[axis], PositionOf(triangle[2])[axis]});
        if (const auto line = LineBetween(axis, least, most)) return CutTriangle(axis, *line, triangle);
    }
    Triangle whole = triangle;
    // This has to wait until no line crosses the triangle: a corner on a line then has both others
    // on one side of it, or on it.
    for (const int axis : {1, 0})
        if (RepeatsGeometry(axis)) MaybeDuplicateBorderVerts(axis, whole);
    _builder->AddTriangle(whole[0], whole[1], whole[2]);
}

void BevelMesh::CutTriangle(int axis, float line, Triangle triangle) {
    // Turned until the first corner is alone on its side of the line, or on the line and between the others.
    const auto sideOf = [&](int corner) {
        const float place = PositionOf(triangle[corner])[axis];
        return int(place > line) - int(place < line);
    };
    // The line must lie strictly between the lowest and the highest corner, or this would never
    // end. Sides of +, +, - become +, -, + and then -, +, +. Turning keeps the winding.
    while (sideOf(1) * sideOf(2) == 0 || sideOf(0) == sideOf(1) || sideOf(0) == sideOf(2))
        std::ranges::rotate(triangle, triangle.begin() + 1);

    const auto [a, b, c] = triangle;
    // Where a side turns out wrong, the duplication of border vertices puts it right.
    const auto cut = [&](int from, int to, unsigned side) {
        return AddVert(CutPoint(axis, line, from, to), OnSide(SharedFlags(from, to), axis, side));
    };
    if (sideOf(0) == 0) {
        // One vertex serves both halves at first; where geometry repeats, the half before the line
        // gets its own copy later.
        const int opposite = cut(b, c, StartSide(axis));
        AddTriangle({a, b, opposite});
        AddTriangle({a, opposite, c});
        return;
    }
    const int abAfter = cut(a, b, StartSide(axis)), acAfter = cut(a, c, StartSide(axis));
    // The names assume that the lone corner lies before the line. Without repeated geometry both
    // sides have the same texture coordinate, so one vertex is enough.
    const int abBefore = RepeatsGeometry(axis) ? cut(a, b, EndSide(axis)) : abAfter;
    const int acBefore = RepeatsGeometry(axis) ? cut(a, c, EndSide(axis)) : acAfter;
    AddTriangle({a, abBefore, acBefore});
    // What remains beyond the lone corner has four corners, split from abAfter to c.
    AddTriangle({abAfter, b, c});
    AddTriangle({acAfter, abAfter, c});
}

// A corner on a tile line needs the texture coordinate of the tile in which its triangle lies.
void BevelMesh::MaybeDuplicateBorderVerts(int axis, Triangle& triangle) {
    for (int corner = 0; corner < 3; ++corner) {
        // A copy, because AddVert can move the storage of _vertices.
        const BevelVertex vertex = _vertices[triangle[corner]];
        const float line = vertex.Position[axis];
        if (!IsOnLine(axis, line)) continue;
        const auto [least, most] =
            std::minmax({PositionOf(triangle[(corner + 1) % 3])[axis], PositionOf(triangle[(corner + 2) % 3])[axis]});
        // With lines at 32 and 64 and corners at 32, 64 and 64, the first corner needs StartSide
        // and the others EndSide. A vertex that already has the right flag stays shared; a new one
        // replaces it in this triangle only.
        if (most <= line && !(vertex.TileFlags & EndSide(axis)))
            triangle[corner] = AddVert(vertex.Position, OnSide(vertex.TileFlags, axis, EndSide(axis)));
        else if (least >= line && !(vertex.TileFlags & StartSide(axis)))
            triangle[corner] = AddVert(vertex.Position, OnSide(vertex.TileFlags, axis, StartSide(axis)));
    }
}
