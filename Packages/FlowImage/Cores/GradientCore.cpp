/*
 * Draws the gradient as vertex colors, with vertices where its times fall, so that the blending
 * between them follows it. DrawAcross lays columns over the sliced sprite, from one slice line to
 * the next. DrawRings sends rays from a centre to points around the rectangle's edge, and JoinRays
 * fills the gap between each ray and the one before.
 */
#include "FlowImage/Cores/GradientCore.h"

#include "FlowImage/Geometry/NineSlice.h"
#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

constexpr int MostSegments = 200;  // on a side of a rectangle that is much higher than wide

// The vertices on one line from the centre to the rectangle's edge.
struct GradientRay {
    int First = 0, Count = 0;

    // Past its end a ray repeats its last vertex, the one at the edge, so rays of different
    // lengths can be joined.
    int operator[](int index) const { return First + std::min(index, Count - 1); }
};

// Expects the centre to be vertex 0 of the mesh. Where both rays go on, a step adds two triangles;
// where only one does, it adds one to the other's last vertex. Counts of 3 and 2 give two
// triangles, then one.
void JoinRays(MeshBuilder& builder, GradientRay before, GradientRay ray) {
    builder.AddTriangle(0, before[0], ray[0]);
    for (int i = 1; i < std::max(before.Count, ray.Count); ++i) {
        if (i < before.Count) builder.AddTriangle(before[i - 1], before[i], ray[i]);
        if (i < ray.Count) builder.AddTriangle(ray[i], ray[i - 1], before[i - 1]);
    }
}

// Without the cells that are empty.
std::vector<int> LinesAcross(const NineSlice& slices, int axis) {
    std::vector<int> lines{0};
    for (const int line : {1, 2, 3})
        if (slices.Positions[line][axis] > slices.Positions[lines.back()][axis]) lines.push_back(line);
    return lines;
}

}  // namespace

void GradientCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    _gradientDirection == Direction::Radial ? DrawRings(builder, fill) : DrawAcross(builder, fill);
}

// The gradient stretches with the sprite: each slice line has the time at which it crosses the sprite's width.
void GradientCore::DrawAcross(MeshBuilder& builder, const ShapeFill& fill) const {
    const Gradient gradient = _gradientReversed ? _gradient.Reversed() : _gradient;
    const NineSlice slices = NineSlice::Of(fill);
    const int along = _gradientDirection == Direction::Horizontal ? 0 : 1, across = 1 - along;
    const std::vector<int> columns = LinesAcross(slices, along);
    std::vector<int> rows = LinesAcross(slices, across);
    if (along == 1) std::ranges::reverse(rows);  // keeps the triangles' front

    const auto timeOf = [&](int line) { return InverseLerp(fill.Uv.X, fill.Uv.Max().x, slices.Uvs[line].x); };
    const auto addColumn = [&](int from, int to, float part) {
        const float time = Mix(timeOf(from), timeOf(to), part);
        for (const int row : rows) {
            Vector2 place = Mix(slices.Positions[from], slices.Positions[to], part),
                    uv = Mix(slices.Uvs[from], slices.Uvs[to], part);
            place[across] = slices.Positions[row][across];
            uv[across] = slices.Uvs[row][across];
            builder.AddVertex(place, ToColor32(gradient.At(time) * fill.Color), uv);
        }
        JoinColumns(builder, int(rows.size()));
    };
    addColumn(0, 0, 0);
    for (std::size_t i = 1; i < columns.size(); ++i) {
        const int from = columns[i - 1], to = columns[i];
        // A time strictly between two slice lines gets its own column; one that falls on a line
        // already has it. Between lines at 0.2 and 0.8, a time of 0.5 lands halfway.
        for (const float time : gradient.Times())
            if (timeOf(from) < time && time < timeOf(to)) addColumn(from, to, InverseLerp(timeOf(from), timeOf(to), time));
        addColumn(from, to, 1);
    }
}

void GradientCore::DrawRings(MeshBuilder& builder, const ShapeFill& fill) const {
    const Rect& rect = fill.Area;
    if (_numHorizontalSegments < 1 || rect.Width <= 0 || rect.Height <= 0) return;
    const Vector2 centre = PointIn(rect, _radialCenterFraction);
    const float radius =
        Length(rect.Size() * glm::max(_radialCenterFraction, 1.0f - _radialCenterFraction));  // to the farthest corner
    const std::vector<float> times = _gradient.Times();
    const auto add = [&](Vector2 point, float time) {
        builder.AddVertex(point, ToColor32(_gradient.At(time) * fill.Color), PointIn(fill.Uv, FractionIn(rect, point)));
    };
    const auto addRay = [&](Vector2 edge) {
        const int first = builder.VertexCount();
        const float length = Distance(centre, edge);
        // The first time is left to the centre vertex, which all rays share. With a radius of 100,
        // times 0, 0.5 and 1 and an edge 60 away, the ray gets vertices at 50 and at 60, the last
        // with time 0.6. An edge point on the centre itself arrives at once, before anything is
        // divided by its length.
        for (const float time : std::span(times).subspan(1)) {
            const bool hasArrived = length <= radius * time;
            hasArrived ? add(edge, length / radius) : add(Mix(centre, edge, radius * time / length), time);
            if (hasArrived) break;
        }
        return GradientRay{first, builder.VertexCount() - first};
    };

    add(centre, 0);
    // Keeps the spacing on the upright sides close to that on the top: 5 segments on a 100 by 400
    // rectangle become 20. The limit is applied before the conversion to a whole number, which a
    // huge ratio could overflow.
    const float onTheSide = std::ceil(rect.Height / rect.Width * float(_numHorizontalSegments));
    const int verticalSegments = ToWhole(std::min(onTheSide, float(std::max(_numHorizontalSegments, MostSegments))));
    const GradientRay first = addRay(CornerOf(rect, 1));
    GradientRay last = first;
    for (const int corner : {1, 2, 3, 0}) {  // clockwise from the top left
        const int segments = corner % 2 == 1 ? _numHorizontalSegments : verticalSegments;
        for (int i = 1; i <= segments; ++i) {
            // The last step reuses the first ray, so the seam shares its vertices.
            const bool closes = corner == 0 && i == segments;
            const Vector2 edge = Mix(CornerOf(rect, corner), CornerOf(rect, (corner + 1) % 4), float(i) / float(segments));
            const GradientRay ray = closes ? first : addRay(edge);
            JoinRays(builder, std::exchange(last, ray), ray);
        }
    }
}
