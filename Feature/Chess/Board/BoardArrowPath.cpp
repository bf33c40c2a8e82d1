/*
 * Turns a pair of squares into a line of points and measures that line with its corners rounded
 * into arcs. BuildArrowPath chooses the points and pulls both ends in from the middles of their
 * squares. The BoardArrowPath constructor works out the arcs once; Length and TipAt then walk the
 * same chain of straights and arcs, so their measures agree. Lengths are in squares, with a side
 * of 1.
 */
#include "Board/BoardArrowPath.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float HalfSquare = 0.5f;
constexpr float MinTurn = 0.01f;  // radians; below that a corner can't be seen

// Steps from the centre towards the next point. An offset that would reach or pass that point is
// dropped and the end stays in the centre; equal points return early, which avoids dividing by
// zero.
Vector2 EndPoint(Vector2 centre, Vector2 towards, const BoardArrowEndpoint& endpoint) {
    const Vector2 way = towards - centre;
    const float length = Length(way);
    if (length == 0) return centre;
    const float distance = endpoint.Resolve(way / length);
    return distance >= length ? centre : centre + way * (distance / length);
}

Vector2 Turned(Vector2 vector, float angle) {
    const float cosine = std::cos(angle), sine = std::sin(angle);
    return {vector.x * cosine - vector.y * sine, vector.x * sine + vector.y * cosine};
}

}  // namespace

float BoardArrowEndpoint::Resolve(Vector2 direction) const {
    if (Mode == BoardArrowEndpointMode::CenterRadius) return std::max(Distance, 0.0f);
    // Dividing by the larger component finds where the direction leaves the square. With Distance
    // 0 that is 0.5 along a row and about 0.707 along a diagonal, which is the square's corner.
    const float reach = std::max(std::abs(direction.x), std::abs(direction.y));
    return reach == 0 ? 0 : std::max(Distance + HalfSquare, 0.0f) / reach;
}

std::vector<Vector2> BuildArrowPath(BoardSquare from, BoardSquare to, const BoardArrowEndpoint& tail,
                                    const BoardArrowEndpoint& head) {
    const Vector2 start = ChessBoardGrid::SquareToWorld(from), end = ChessBoardGrid::SquareToWorld(to);
    const int rows = std::abs(to.Row - from.Row), columns = std::abs(to.Col - from.Col);
    // The product is 2 only for one by two squares, a knight's move. A straight move gives 0, and
    // a diagonal gives 1, 4, 9 and so on.
    if (rows * columns != 2) return {EndPoint(start, end, tail), EndPoint(end, start, head)};
    const Vector2 corner = columns == 2 ? Vector2(start.x, end.y) : Vector2(end.x, start.y);
    return {EndPoint(start, corner, tail), corner, EndPoint(end, corner, head)};
}

// Points beyond MaxPoints are dropped. A corner that is skipped below keeps radius and trim 0 and
// so stays sharp.
BoardArrowPath::BoardArrowPath(std::span<const Vector2> points, float cornerRadius)
    : _count(std::min<int>(MaxPoints, static_cast<int>(points.size()))) {
    std::copy_n(points.begin(), _count, _points.begin());
    for (int k = 1; k < _count - 1; ++k) {
        const Vector2 in = _points[k] - _points[k - 1], out = _points[k + 1] - _points[k];
        const float inLength = ::Length(in), outLength = ::Length(out);
        if (inLength < MinExtent || outLength < MinExtent) continue;
        const Vector2 u = in / inLength, v = out / outLength;
        // Rounding can push the product just past 1, for which acos would return NaN.
        const float angle = std::acos(std::clamp(Dot(u, v), -1.0f, 1.0f));
        if (angle < MinTurn) continue;

        Corner& corner = _corners[k];
        const float slope = std::tan(angle / 2);
        // An arc takes at most half of the shorter leg, so the arcs at both ends of a leg can't
        // overlap. For a right angle with legs of 1 and 2 the radius is at most 0.5, and the trim
        // is the same.
        corner.Radius = std::min(cornerRadius, 0.5f * std::min(inLength, outLength) / slope);
        corner.Trim = slope * corner.Radius;
        corner.Sweep = u.x * v.y - u.y * v.x < 0 ? -angle : angle;
        corner.Incoming = u;
        corner.Entry = _points[k] - u * corner.Trim;
        // The centre lies on the line that halves the corner; for a right angle and radius 0.5 it
        // is about 0.707 from the point.
        corner.Center = _points[k] + Normalized(v - u) * (corner.Radius / std::cos(angle / 2));
    }
}

float BoardArrowPath::StraightLength(int segment) const {
    return Distance(_points[segment], _points[segment + 1]) - _corners[segment].Trim - _corners[segment + 1].Trim;
}

Vector2 BoardArrowPath::DirectionOf(int segment) const {
    const Vector2 way = _points[segment + 1] - _points[segment];
    const float length = ::Length(way);
    return length < MinExtent ? Vector2(1, 0) : way / length;
}

float BoardArrowPath::Length() const {
    float length = 0;
    for (int j = 0; j < _count - 1; ++j) length += StraightLength(j) + _corners[j + 1].Length();
    return length;
}

// Spends the length on each straight and arc in turn. For (0, 0), (0, 1), (2, 1) with radius 0.5,
// the first straight is 0.5 and the arc about 0.785; length 1 is then 0.5 into the arc, or one
// radian clockwise.
BoardArrowPath::Tip BoardArrowPath::TipAt(float length) const {
    float covered = 0;
    for (int j = 0; j < _count - 1; ++j) {
        const float end = covered + StraightLength(j);
        if (end >= length) return {_points[j] + DirectionOf(j) * (_corners[j].Trim + length - covered), DirectionOf(j)};

        const Corner& corner = _corners[j + 1];
        // A sharp corner is passed over here, which also keeps its zero radius out of the
        // division.
        if (corner.Length() > MinExtent && end + corner.Length() >= length) {
            const float angle = std::copysign((length - end) / corner.Radius, corner.Sweep);
            return {corner.Center + Turned(corner.Entry - corner.Center, angle), Turned(corner.Incoming, angle)};
        }
        covered = end + corner.Length();
    }
    // A length past the end, also by rounding, gives the last point.
    return _count < 2 ? Tip() : Tip{_points[_count - 1], DirectionOf(_count - 2)};
}
