#include "FlowImage/Cores/OutlineCore.h"

namespace {

// Of parallel lines, the point half way between the end of one and the start of the other.
Vector2 LineIntersection(Vector2 a0, Vector2 a1, Vector2 b0, Vector2 b1) {
    const Vector2 a = RightOf(a1 - a0), b = RightOf(b1 - b0);
    const float determinant = a.x * b.y - b.x * a.y;
    if (determinant == 0) return (a1 + b0) / 2.0f;
    return Vector2(b.y * Dot(a, a0) - a.y * Dot(b, b0), a.x * Dot(b, b0) - b.x * Dot(a, a0)) / determinant;
}

// Lays a band along a path, between a left and a right rail. The texture's V runs from the left to the right. Its U runs along
// the straight parts and rests in the turns.
class OutlineBand {
public:
    OutlineBand(MeshBuilder& builder, const Rect& uv, Color32 color, int pathLength, int cornerResolution)
        : _builder(builder),
          _uv(uv),
          _color(color),
          _resolution(cornerResolution),
          _u(uv.X),
          _stepU(uv.Width / float(pathLength - 1)) {}

    void Pass(const OutlineCornerVertex& before, const OutlineCornerVertex& here, const OutlineCornerVertex& after) {
        const Vector2 arriving = here.Offset - before.Offset;
        const Vector2 in = Normalized(LeftOf(arriving)), out = Normalized(LeftOf(after.Offset - here.Offset));
        const auto beside = [](const OutlineCornerVertex& vertex, Vector2 normal) {
            return vertex.Offset + normal * vertex.Width / 2.0f;
        };
        const Vector2 left = LineIntersection(beside(before, in), beside(here, in), beside(here, out), beside(after, out));
        const Vector2 right = LineIntersection(beside(before, -in), beside(here, -in), beside(here, -out), beside(after, -out));

        if (here.CornerType == CornerType::Mitre) {
            AddPair(left, right);
        } else if (Dot(arriving, left - beside(before, in)) < Dot(arriving, right - beside(before, -in))) {
            AddPair(left, left - in * here.Width);
            AddCorner(Right, here,
                      {.Pivot = left, .Tip = right, .Start = left - in * here.Width, .End = left - out * here.Width});
        } else {
            AddPair(right + in * here.Width, right);
            AddCorner(Left, here,
                      {.Pivot = right, .Tip = left, .Start = right + in * here.Width, .End = right + out * here.Width});
        }
        _u += _stepU;
    }

    void Close() { Connect(0, 1); }

private:
    enum Rail { Left, Right };
    // A turn is built on its outer rail, around the point where the inner one joins.
    struct Turn {
        Vector2 Pivot, Tip, Start, End;
    };

    int Add(Rail rail, Vector2 point) {
        _builder.AddVertex(point, _color, {_u, rail == Left ? _uv.Y : _uv.Max().y});
        return _builder.VertexCount() - 1;
    }
    void Connect(int left, int right) {
        if (_last[Left] >= 0) {
            _builder.AddTriangle(_last[Left], left, _last[Right]);
            _builder.AddTriangle(_last[Right], left, right);
        }
        _last = {left, right};
    }
    void AddPair(Vector2 left, Vector2 right) {
        const int first = Add(Left, left);
        Connect(first, Add(Right, right));
    }
    void AddCornerPoint(Rail rail, Vector2 point) {
        const int added = Add(rail, point);
        rail == Left ? _builder.AddTriangle(_last[Left], added, _last[Right])
                     : _builder.AddTriangle(_last[Right], _last[Left], added);
        _last[rail] = added;
    }

    void AddCorner(Rail rail, const OutlineCornerVertex& vertex, const Turn& turn) {
        if (vertex.CornerType == CornerType::Bevel) return AddCornerPoint(rail, turn.End);
        const auto angleOf = [&](Vector2 point) { return std::atan2(point.y - turn.Pivot.y, point.x - turn.Pivot.x); };
        const float startAngle = angleOf(turn.Start);
        float endAngle = angleOf(turn.End);
        if (rail == Right && endAngle < startAngle) endAngle += FullTurn;
        if (rail == Left && endAngle > startAngle) endAngle -= FullTurn;

        const int segments = _resolution > 0 ? ToWhole(std::ceil(Distance(turn.Start, turn.End) / float(_resolution))) : 0;
        for (int i = 1; i < segments; ++i) {
            const float t = float(i) / float(segments);
            const Vector2 point = vertex.CornerType == CornerType::Bezier
                                      ? Mix(Mix(turn.Start, turn.Tip, t), Mix(turn.Tip, turn.End, t), t)
                                      : turn.Pivot + vertex.Width * OnUnitCircle(Mix(startAngle, endAngle, t));
            AddCornerPoint(rail, point);
        }
        AddCornerPoint(rail, turn.End);
    }

    MeshBuilder& _builder;
    Rect _uv;
    Color32 _color;
    int _resolution;
    float _u, _stepU;
    std::array<int, 2> _last{-1, -1};  // the latest vertex of each rail
};

}  // namespace

void OutlineCore::OnPopulateMesh(MeshBuilder& builder) {
    GeneratePath();
    const int count = int(_path.size());
    OutlineBand band(builder, _uv, VertexColor(), count, _cornerResolution);
    const auto at = [&](int index) -> const OutlineCornerVertex& { return _path[(index + count) % count]; };
    for (int index = -1; index < count - 1; ++index) band.Pass(at(index - 1), at(index), at(index + 1));
    band.Close();
}

void OutlineCore::GeneratePath() {
    _path.clear();
    for (int corner = 0; corner < 4; ++corner) {
        const Vector2 point = CornerOf(PixelAdjustedRect(), corner);
        if (GetNumCornerOffsets(corner) == 0) _path.push_back({point, _width, _cornerType});
        for (int index = 0; index < GetNumCornerOffsets(corner); ++index)
            _path.emplace_back(ComputeCornerOffset(corner, index)).Offset += point;
    }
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
