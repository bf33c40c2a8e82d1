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

void LineCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    _builtRevision = Revision();
    const std::vector<Vector2> path = Path();
    if (path.size() < 2) return;
    float length = std::numeric_limits<float>::infinity();  // all of it
    if (_observeFillAmount && fill.Amount < 1) {
        length = 0;
        for (std::size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1], path[i]) * fill.Amount;
    }
    _lineType == LineTypes::Straight ? GenerateTrail(builder, fill, path, length) : GenerateCurve(builder, fill, path, length);
}

std::vector<Vector3> LineCore::Nodes() const {
    if (_nodeLocations.size() > 1) return _nodeLocations;
    std::vector<Vector3> nodes;
    for (const auto& node : _nodeTransforms)
        if (node) nodes.push_back(node->GetTransform().Position());
    return nodes;
}

// Nodes that coincide with the one before have no direction and are left out, as are those where a straight line has no room to
// turn.
std::vector<Vector2> LineCore::Path() const {
    constexpr float coincident = 0.01f;
    const bool isStraight = _lineType == LineTypes::Straight;
    std::vector<Vector3> path;
    for (const Vector3& node : Nodes()) {
        const Vector3 point(Vector2(GetTransform().PointFromWorld(node)), 0);
        const float least = isStraight && path.size() > 1 ? std::max(_collapseThreshold, coincident) : coincident;
        if (path.empty() || Distance(path.back(), point) >= least) path.push_back(point);
    }
    if (!isStraight) path = CurveMaths::CatmullRom(path, _curveInterval, false);
    return {path.begin(), path.end()};
}

// Each quad stops half a width before its node, which leaves room for the turn.
void LineCore::GenerateTrail(MeshBuilder& builder, const ShapeFill& fill, std::span<const Vector2> path, float length) const {
    const float half = _width / 2;
    Vector2 direction = Normalized(path[1] - path[0]), side = RightOf(direction) * half;
    for (std::size_t i = 1; i < path.size() && (i == 1 || length > 0); ++i) {
        const Vector2 from = path[i - 1], to = path[i], newDirection = Normalized(to - from);
        const bool isLast = i > 1 && i + 1 == path.size();
        const Vector2 start =
            i == 1 ? from - direction * half
                   : AddTurn(builder, fill, from - direction * half, side, SignedDegreesBetween(direction, newDirection));
        const float step = Distance(from, to);
        AddQuad(builder, fill, start, side, isLast ? to : to - newDirection * half, side, Clamp01(length / step));
        length -= step;
        direction = newDirection;
    }
}

// A fan around the inner edge of the line. Turns `side`, and returns where the middle of the line goes on.
Vector2 LineCore::AddTurn(MeshBuilder& builder, const ShapeFill& fill, Vector2 middle, Vector2& side, float degrees) const {
    const bool isRightTurn = degrees < 0;
    const Vector2 inwards = isRightTurn ? side : -side, centre = middle + inwards;
    const float innerV = isRightTurn ? 0 : 1;
    const int first = builder.VertexCount(),
              steps = ToWhole(std::ceil(std::abs(degrees / (360.0f / float(_cornerResolution))) - 1e-4f));

    builder.AddVertex(centre, fill.VertexColor(), PointIn(fill.Uv, {0, innerV}));
    for (int step = 0; step <= steps; ++step) {
        const float part = step == 0 ? 0 : float(step) / float(steps);
        builder.AddVertex(centre + Rotated(inwards * -2.0f, degrees * part), fill.VertexColor(),
                          PointIn(fill.Uv, {part, 1 - innerV}));
        const int added = first + 1 + step;
        if (step > 0) builder.AddTriangle(first, isRightTurn ? added - 1 : added, isRightTurn ? added : added - 1);
    }
    if (steps > 0) side = Rotated(side, degrees);
    return centre + Rotated(-inwards, degrees);
}

// The last span only gives the one before it its direction.
void LineCore::GenerateCurve(MeshBuilder& builder, const ShapeFill& fill, std::span<const Vector2> path, float length) const {
    const auto sideAt = [&](std::size_t i) { return RightOf(Normalized(path[i + 1] - path[i])) * (_width / 2); };
    for (std::size_t i = 1; i + 1 < path.size() && (i == 1 || length > 0); ++i) {
        const float step = Distance(path[i - 1], path[i]);
        AddQuad(builder, fill, path[i - 1], sideAt(i - 1), path[i], sideAt(i), Clamp01(length / step));
        length -= step;
    }
}

// Every quad shows the whole sprite, however little of it is drawn.
void LineCore::AddQuad(MeshBuilder& builder, const ShapeFill& fill, Vector2 start, Vector2 startSide, Vector2 end,
                       Vector2 endSide, float drawn) const {
    const int first = builder.VertexCount();
    const Color32 color = fill.VertexColor();
    builder.AddVertex(start + startSide, color, PointIn(fill.Uv, {0, 0}));
    builder.AddVertex(start - startSide, color, PointIn(fill.Uv, {0, 1}));
    builder.AddVertex(Mix(start + startSide, end + endSide, drawn), color, PointIn(fill.Uv, {1, 0}));
    builder.AddVertex(Mix(start - startSide, end - endSide, drawn), color, PointIn(fill.Uv, {1, 1}));
    builder.AddTriangle(first, first + 1, first + 2);
    builder.AddTriangle(first + 1, first + 3, first + 2);
}
