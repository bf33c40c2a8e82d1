#include "FlowImage/Cores/LineCore.h"

#include "FlowImage/Geometry/CurveMaths.h"
#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

// Negative for a turn to the right.
float SignedDegreesBetween(Vector2 from, Vector2 to) { return std::atan2(Dot(LeftOf(from), to), Dot(from, to)) / ToRadians(1); }

}  // namespace

void LineCore::LateUpdate() {
    if (const auto revision = Revision(); std::exchange(_builtRevision, revision) != revision) SetVerticesDirty();
}

// Another number whenever the line or one of its nodes has moved, or a node is gone.
std::uint64_t LineCore::Revision() const {
    std::uint64_t revision = GetTransform().Revision();
    for (const auto& node : _nodeTransforms) revision = revision * 1000003 + (node ? node->GetTransform().Revision() + 1 : 0);
    return revision;
}

void LineCore::OnPopulateMesh(MeshBuilder& builder) {
    _builtRevision = Revision();
    const auto nodes = Nodes();
    if (nodes.size() < 2) return;
    if (_lineType == LineTypes::Straight) return GenerateTrail(builder, ToPoints(nodes));
    GenerateCurve(builder, ToPoints(CurveMaths::CatmullRom(nodes, _curveInterval, false)));
}

std::vector<Vector3> LineCore::Nodes() const {
    if (_nodeLocations.size() > 1) return _nodeLocations;
    std::vector<Vector3> nodes;
    for (const auto& node : _nodeTransforms)
        if (node) nodes.push_back(node->GetTransform().Position());
    return nodes;
}

std::vector<LineCore::Point> LineCore::ToPoints(const std::vector<Vector3>& positions) const {
    const bool isCut = _observeFillAmount && FillAmount() < 1;
    const auto stepTo = [&](std::size_t index) { return index == 0 ? 0 : Distance(positions[index - 1], positions[index]); };
    float total = 0;
    for (std::size_t index = 0; index < positions.size(); ++index) total += stepTo(index);

    std::vector<Point> points;
    const float target = total * FillAmount();
    float covered = 0;
    for (std::size_t index = 0; index < positions.size(); ++index) {
        const float before = std::exchange(covered, covered + stepTo(index));
        const float drawn = !isCut                          ? 1
                            : index > 1 && before >= target ? -1
                            : target >= covered             ? 1
                                                            : InverseLerp(before, covered, target);
        points.push_back({GetTransform().PointFromWorld(positions[index]), drawn});
    }
    return points;
}

// Each quad stops half a width before its node, which leaves room for the turn.
void LineCore::GenerateTrail(MeshBuilder& builder, const std::vector<Point>& points) const {
    const float half = _width / 2;
    Vector2 current = points[1].Position, direction = Normalized(current - points[0].Position), side = RightOf(direction) * half;
    AddQuad(builder, points[0].Position - direction * half, side, current - direction * half, side, points[1].Drawn);

    bool hasCollapsed = false;
    for (std::size_t index = 2; index < points.size() && points[index].Drawn >= 0; ++index) {
        const auto [node, drawn] = points[index];
        if (Distance(current, node) < _collapseThreshold) {
            hasCollapsed = true;
            continue;
        }
        const Vector2 newDirection = Normalized(node - current), middle = current - direction * half;
        if (std::exchange(hasCollapsed, false)) {
            side = RightOf(newDirection) * half;
            AddQuad(builder, middle, side, middle + node - current, side, drawn);
        } else {
            const Vector2 start = AddTurn(builder, middle, side, SignedDegreesBetween(direction, newDirection));
            AddQuad(builder, start, side, index + 1 == points.size() ? node : node - newDirection * half, side, drawn);
        }
        current = node;
        direction = newDirection;
    }
}

// A fan around the inner edge of the line. Turns `side`, and returns where the middle of the line goes on.
Vector2 LineCore::AddTurn(MeshBuilder& builder, Vector2 middle, Vector2& side, float degrees) const {
    const bool isRightTurn = degrees < 0;
    const Vector2 inwards = isRightTurn ? side : -side, centre = middle + inwards;
    const float innerV = isRightTurn ? 0 : 1;
    const int first = builder.VertexCount(),
              steps = ToWhole(std::ceil(std::abs(degrees / (360.0f / float(_cornerResolution))) - 1e-4f));

    builder.AddVertex(centre, VertexColor(), PointIn(_uv, {0, innerV}));
    for (int step = 0; step <= steps; ++step) {
        const float part = step == 0 ? 0 : float(step) / float(steps);
        builder.AddVertex(centre + Rotated(inwards * -2.0f, degrees * part), VertexColor(), PointIn(_uv, {part, 1 - innerV}));
        const int added = first + 1 + step;
        if (step > 0) builder.AddTriangle(first, isRightTurn ? added - 1 : added, isRightTurn ? added : added - 1);
    }
    if (steps > 0) side = Rotated(side, degrees);
    return centre + Rotated(-inwards, degrees);
}

// The last span only gives the one before it its direction.
void LineCore::GenerateCurve(MeshBuilder& builder, const std::vector<Point>& points) const {
    const auto sideAt = [&](std::size_t index) {
        return RightOf(Normalized(points[index + 1].Position - points[index].Position)) * (_width / 2);
    };
    for (std::size_t index = 1; index + 1 < points.size() && points[index].Drawn >= 0; ++index)
        AddQuad(builder, points[index - 1].Position, sideAt(index - 1), points[index].Position, sideAt(index),
                points[index].Drawn);
}

// Every quad shows the whole sprite, however little of it is drawn.
void LineCore::AddQuad(MeshBuilder& builder, Vector2 start, Vector2 startSide, Vector2 end, Vector2 endSide, float drawn) const {
    const int first = builder.VertexCount();
    const Color32 color = VertexColor();
    builder.AddVertex(start + startSide, color, PointIn(_uv, {0, 0}));
    builder.AddVertex(start - startSide, color, PointIn(_uv, {0, 1}));
    builder.AddVertex(Mix(start + startSide, end + endSide, drawn), color, PointIn(_uv, {1, 0}));
    builder.AddVertex(Mix(start - startSide, end - endSide, drawn), color, PointIn(_uv, {1, 1}));
    builder.AddTriangle(first, first + 1, first + 2);
    builder.AddTriangle(first + 1, first + 3, first + 2);
}
