#include "FlowImage/Cores/OutlineCore.h"

namespace {

constexpr float Coincident = 0.01f;  // nearer points are one
constexpr float LongestMitre = 2;    // how far a tip may lie before its point, in widths of the band; sharper ones are cut off

// How a path turns at one of its points.
struct Turn {
    Turn(Vector2 before, Vector2 point, Vector2 after)
        : Point(point),
          In(Normalized(point - before)),
          Out(Normalized(after - point)),
          Angle(std::atan2(Dot(LeftOf(In), Out), Dot(In, Out))),
          Steepness(std::abs(std::tan(Angle / 2))),
          Longer(Distance(before, point) > Distance(point, after) ? -In : Out),
          Room(std::min(Distance(before, point), Distance(point, after)) / 2) {}

    // Where a rail turns that runs beside the path, on its left for a distance above 0. In a sharp turn that would be far
    // before or behind the point; the limit is measured along the path.
    Vector2 Joint(float distance, float limit) const {
        const float along = std::copysign(std::min(std::abs(distance) * Steepness, limit), distance * Angle);
        return Point + (LeftOf(In) + LeftOf(Out)) * (distance / 2) + (Out - In) * (along / 2);
    }

    Vector2 Point, In, Out;
    float Angle;      // above 0 to the left
    float Steepness;  // how far before the point two lines beside the path meet, in their distances from it
    Vector2 Longer;   // the direction to the farther neighbour
    float Room;       // half of the shorter way to a neighbour
};

// Lays a band along a closed path, between a left and a right rail. The texture's V runs from the left to the right. Its U runs
// along the straight parts and rests in the turns.
class OutlineBand {
public:
    OutlineBand(MeshBuilder& builder, const ShapeFill& fill, int pathLength, int cornerResolution)
        : _builder(builder),
          _uv(fill.Uv),
          _middle(fill.Area.Centre()),
          _color(fill.VertexColor()),
          _resolution(cornerResolution),
          _u(fill.Uv.X),
          _stepU(fill.Uv.Width / float(pathLength - 1)) {}

    void Pass(Vector2 before, const OutlineCornerVertex& here, Vector2 after) {
        const Turn turn(before, here.Offset, after);
        const float half = here.Width / 2, inside = turn.Angle > 0 ? half : -half, longest = here.Width * LongestMitre;
        Vector2 pivot = turn.Joint(inside, std::max(half, turn.Room));
        for (const int axis : {0, 1}) {  // beyond the middle of a low or narrow image lies the opposite part of the band
            if ((pivot - _middle)[axis] * (turn.Point - _middle)[axis] >= 0) continue;
            const float back = (_middle[axis] - pivot[axis]) / turn.Longer[axis];  // along the rail, where that leads there
            if (back > 0 && back < here.Width) pivot += turn.Longer * back;
            pivot[axis] = _middle[axis];
        }
        const Vector2 tip = turn.Joint(-inside, longest);

        if (here.CornerType == CornerType::Mitre && half * turn.Steepness <= longest)
            AddPair(turn.Angle > 0, pivot, tip);
        else
            AddCorner(turn, here.CornerType, pivot, tip, -inside);
        _u += _stepU;
    }

    void Close() { Connect({0, 1}); }

private:
    using Pair = std::array<int, 2>;  // vertices of the left and of the right rail

    // The outer rail leaves its straight part at some distance from the point: the sharper the turn, the nearer.
    void AddCorner(const Turn& turn, CornerType type, Vector2 pivot, Vector2 tip, float outside) {
        const float steepness = std::max(turn.Steepness, 1e-6f), half = std::abs(outside);
        const float cut = std::min(half * std::min(steepness, 1 / steepness), turn.Room);
        const Vector2 start = turn.Point + LeftOf(turn.In) * outside - turn.In * cut,
                      end = turn.Point + LeftOf(turn.Out) * outside + turn.Out * cut;
        const Vector2 centre = start - LeftOf(turn.In) * outside * (1 + cut / (half * steepness));
        const bool isCurved = type == CornerType::Bezier || type == CornerType::Circular;
        const int segments = isCurved && _resolution > 0 ? ToWhole(std::ceil(Distance(start, end) / float(_resolution))) : 0;

        const bool turnsLeft = turn.Angle > 0;
        AddPair(turnsLeft, pivot, start);
        for (int i = 1; i < segments; ++i) {
            const float t = float(i) / float(segments);
            AddOutside(turnsLeft, type == CornerType::Bezier ? Mix(Mix(start, tip, t), Mix(tip, end, t), t)
                                                             : centre + Rotated(start - centre, turn.Angle * t / ToRadians(1)));
        }
        AddOutside(turnsLeft, end);
    }
    int Add(bool isRight, Vector2 point) {
        _builder.AddVertex(point, _color, {_u, isRight ? _uv.Max().y : _uv.Y});
        return _builder.VertexCount() - 1;
    }
    void Connect(Pair pair) {
        if (_last[0] >= 0) {
            _builder.AddTriangle(_last[0], pair[0], _last[1]);
            _builder.AddTriangle(_last[1], pair[0], pair[1]);
        }
        _last = pair;
    }
    void AddPair(bool turnsLeft, Vector2 inside, Vector2 outside) {
        const int left = Add(false, turnsLeft ? inside : outside);
        Connect({left, Add(true, turnsLeft ? outside : inside)});
    }
    // Goes on around a turn, whose inner rail waits.
    void AddOutside(bool isRight, Vector2 point) {
        const int added = Add(isRight, point);
        isRight ? _builder.AddTriangle(_last[1], _last[0], added) : _builder.AddTriangle(_last[0], added, _last[1]);
        _last[isRight] = added;
    }

    MeshBuilder& _builder;
    Rect _uv;
    Vector2 _middle;
    Color32 _color;
    int _resolution;
    float _u, _stepU;
    Pair _last{-1, -1};
};

}  // namespace

void OutlineCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    FindPath(fill.Area);
    const int count = int(_path.size());
    if (count < 2) return;
    OutlineBand band(builder, fill, count, _cornerResolution);
    const auto at = [&](int index) -> const OutlineCornerVertex& { return _path[(index + count) % count]; };
    for (int index = -1; index < count - 1; ++index) band.Pass(at(index - 1).Offset, at(index), at(index + 1).Offset);
    band.Close();
}

void OutlineCore::FindPath(const Rect& rect) {
    const auto isAt = [](const OutlineCornerVertex& one, const OutlineCornerVertex& other) {
        return Distance(one.Offset, other.Offset) < Coincident;
    };
    const auto add = [&](const OutlineCornerVertex& vertex) {
        if (_path.empty() || !isAt(vertex, _path.back())) _path.push_back(vertex);
    };
    // Corners that are all alike would cross each other if they reached past the middle. In an image that is too small they
    // shrink.
    Vector2 shrinking(1);
    if (Symmetric)
        for (const OutlineCornerVertex& vertex : BottomLeft.Vertices)
            shrinking = glm::min(shrinking, rect.Size() / 2.0f / glm::max(vertex.Offset, Vector2(Coincident)));
    _path.clear();
    for (int corner = 0; corner < 4; ++corner) {
        const Vector2 point = CornerOf(rect, corner);
        if (GetNumCornerOffsets(corner) == 0) add({point, _width, _cornerType});
        for (int index = 0; index < GetNumCornerOffsets(corner); ++index) {
            OutlineCornerVertex vertex = ComputeCornerOffset(corner, index);
            vertex.Offset = point + vertex.Offset * shrinking;
            add(vertex);
        }
    }
    while (_path.size() > 1 && isAt(_path.front(), _path.back())) _path.pop_back();
}

OutlineCornerVertex OutlineCore::ComputeCornerOffset(int corner, int index) const {
    const OutlineCornerVertex& stored = GetEffectiveCornerConfig(corner).Vertices.at(StoredIndex(corner, index));
    return {stored.Offset * GetCornerMirror(corner), _lockWidth ? _width : stored.Width,
            _lockCornerType ? _cornerType : stored.CornerType};
}

void OutlineCore::SetCornerOffset(int cornerIndex, int index, Vector2 newOffset) {
    GetEffectiveCornerConfig(cornerIndex).Vertices.at(StoredIndex(cornerIndex, index)).Offset =
        newOffset * GetCornerMirror(cornerIndex);
}

void OutlineCore::Save(IOutlineCorePreset& storage) const {
    storage.Width = _width;
    storage.LockWidth = _lockWidth;
    storage.CornerResolution = _cornerResolution;
    storage.CornerType = _cornerType;
    storage.LockCornerType = _lockCornerType;
    storage.Corners = ToList();
}

void OutlineCore::Load(const IOutlineCorePreset& stored) {
    _width = stored.Width;
    _lockWidth = stored.LockWidth;
    _cornerResolution = stored.CornerResolution;
    _cornerType = stored.CornerType;
    _lockCornerType = stored.LockCornerType;
    FromList(stored.Corners);
}
