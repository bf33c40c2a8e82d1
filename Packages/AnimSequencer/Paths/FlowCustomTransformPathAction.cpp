/*
 * Turns an eased progress into a pose on a path and shows it on the target. CacheValues has to
 * come first: it records the target's own pose, which ResetToCache shows again, resolves the nodes
 * and then measures the segments if their lengths matter. PerformAction finds a segment and a
 * fraction with PlaceAt and takes the position from the spline or the Bezier curve, while scale,
 * size and rotation are mixed between the segment's two nodes.
 */
#include "AnimSequencer/Paths/FlowCustomTransformPathAction.h"

#include "AnimSequencer/Paths/FlowCurveMaths.h"

#include <cmath>

#include <glm/ext/quaternion_common.hpp>

const PathNode& FlowCustomTransformPathAction::Node(int index) const {
    // Indices beyond the ends give the first or last node, so a spline has neighbours there too.
    // An empty path gives null, so callers have to rule it out.
    return *FlowListExtensions::GetSafeClamped(_pathTargets, index);
}

bool FlowCustomTransformPathAction::IsMeasured() const {
    return _settings.CurveType == CurveTypes::CatmullRom && _settings.DistanceCalc != DistanceCalculations::None;
}

void FlowCustomTransformPathAction::CacheValues() {
    _cached = PathPose::Of(Target());
    for (PathNode& node : _pathTargets) node.Cache();
    // Lengths depend on the objects found and the offsets drawn by Cache, so this comes after the
    // nodes.
    if (IsMeasured()) MeasureSegments();
}

void FlowCustomTransformPathAction::MeasureSegments() {
    const int count = int(_pathTargets.size());
    float total = 0;
    for (int index = 0; index < count; ++index) total += _pathTargets[index].Distance = index + 1 < count ? LengthOf(index) : 0;

    float covered = 0, fraction = 0;
    for (PathNode& node : _pathTargets) {
        covered += node.Distance;
        node.FracStart = fraction;
        // Lengths 3 and 1 give the shares 0 to 0.75 and 0.75 to 1; the last node starts no segment
        // and gets 1 to 1. If the total is 0, the first segment takes the whole progress.
        node.FracEnd = fraction = total == 0 ? 1 : covered / total;
    }
}

float FlowCustomTransformPathAction::LengthOf(int segment) const {
    if (_settings.DistanceCalc == DistanceCalculations::Cheap)
        return Distance(Node(segment).FinalPose().Position, Node(segment + 1).FinalPose().Position);

    // Nine elevenths of each segment are measured, which is enough to compare them.
    float length = 0, t = 0;
    Vector3 previous = SplineAt({segment, t});
    for (int chord = 0; chord < 9; ++chord) {
        t += 1.0f / 11;
        const Vector3 point = SplineAt({segment, t});
        length += Distance(previous, point);
        previous = point;
    }
    return length;
}

FlowCustomTransformPathAction::Place FlowCustomTransformPathAction::PlaceAt(float progress) const {
    const int last = int(_pathTargets.size()) - 2;
    if (last < 0) return {0, 0};
    if (!IsMeasured()) {
        // One division gives both: a remainder taken by itself can belong to the segment before, at a node.
        const float segments = progress * float(last + 1);
        // With four nodes, 0.5 gives 1.5: segment 1, fraction 0.5. Overshoot stays in the outer
        // segment, so 1.1 gives segment 2 and fraction 1.3.
        const int segment = std::clamp(ToWhole(std::floor(segments)), 0, last);
        return {segment, segments - float(segment)};
    }
    // The last segment is not left, so a progress above 1 gives a fraction above 1 there, unless
    // the segment has no length.
    int segment = 0;
    while (segment < last && progress >= Node(segment).FracEnd) ++segment;
    const FlowFloatRange covered{Node(segment).FracStart, Node(segment).FracEnd};
    return {segment, covered.Min == covered.Max ? 1 : covered.GetRatioUnclamped(progress)};  // its nodes may coincide
}

Vector3 FlowCustomTransformPathAction::SplineAt(Place place) const {
    const auto point = [&](int offset) { return Node(place.Segment + offset).Point(); };
    return FlowCurveMaths::CatmullRom(point(-1), point(0), point(1), point(2), place.Fraction);
}

// Bezier throws for a progress outside 0 to 1, so AllowsOvershoot has to stay false for this
// curve.
Vector3 FlowCustomTransformPathAction::BezierAt(float progress) {
    _controlPoints.clear();
    for (const PathNode& node : _pathTargets) _controlPoints.push_back(node.Point());
    return FlowCurveMaths::Bezier(_controlPoints, progress);
}

void FlowCustomTransformPathAction::PrepareState() {
    if (!_pathTargets.empty()) Target().GetTransform().SetPosition(_pathTargets.front().FinalPose().Position);
}

void FlowCustomTransformPathAction::PerformAction(float easedValue) {
    if (_pathTargets.empty()) return;
    // An object that wasn't found at CacheValues is looked for again here.
    for (PathNode& node : _pathTargets) node.Refresh();

    const Place place = PlaceAt(easedValue);
    const Vector3 position = _settings.CurveType == CurveTypes::Bezier ? BezierAt(easedValue) : SplineAt(place);
    // The sum is NaN as soon as one coordinate is; the target then keeps its pose for this frame.
    if (std::isnan(position.x + position.y + position.z)) return;
    const PathPose start = Node(place.Segment).FinalPose(), end = Node(place.Segment + 1).FinalPose();
    Show({.Position = position,
          .Scale = Mix(start.Scale, end.Scale, place.Fraction),
          .RectSize = Mix(start.RectSize, end.RectSize, place.Fraction),
          .Rotation = glm::slerp(start.Rotation, end.Rotation, place.Fraction)});
}

void FlowCustomTransformPathAction::Show(const PathPose& pose) const {
    Transform& transform = Target().GetTransform();
    transform.SetPosition(pose.Position);
    if (_settings.RespectScale) transform.SetLocalScale(pose.Scale);
    if (_settings.RespectRectSize && RectTarget()) RectTarget()->SetSizeDelta(pose.RectSize);
    if (_settings.RespectRotation) transform.SetRotation(pose.Rotation);
}
