#include "FlowImage/Cores/GradientCore.h"

#include "FlowImage/Geometry/NineSlice.h"
#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

// The vertices on one line from the centre of a radial gradient to the rectangle's edge.
struct GradientRay {
    int First = 0, Count = 0;

    int operator[](int index) const { return First + std::min(index, Count - 1); }
};

void JoinRays(MeshBuilder& builder, GradientRay before, GradientRay ray) {
    builder.AddTriangle(0, before[0], ray[0]);
    for (int i = 1; i < std::max(before.Count, ray.Count); ++i) {
        if (i < before.Count) builder.AddTriangle(before[i - 1], before[i], ray[i]);
        if (i < ray.Count) builder.AddTriangle(ray[i], ray[i - 1], before[i - 1]);
    }
}

}  // namespace

void GradientCore::SetGradient(Gradient gradient) {
    _stops = StopsOf(gradient);
    Change(_gradient, std::move(gradient));
}

GradientCore::Stops GradientCore::StopsOf(const Gradient& gradient) {
    Stops stops;
    for (const GradientColorKey& key : gradient.ColorKeys) stops.push_back({gradient.At(key.Time), key.Time});
    for (const GradientAlphaKey& key : gradient.AlphaKeys)
        if (std::ranges::find(stops, key.Time, &GradientColorKey::Time) == stops.end())
            stops.push_back({gradient.At(key.Time), key.Time});
    std::ranges::stable_sort(stops, {}, &GradientColorKey::Time);
    return stops;
}

void GradientCore::OnPopulateMesh(MeshBuilder& builder) {
    if (_gradientDirection == Direction::Radial)
        return PopulateRadialMesh(builder, Size(), OuterUv(), _radialCenterFraction, _numHorizontalSegments, _stops, _gradient);
    if (IsDrawn(ImageType::Sliced)) return PopulateRectangularMeshNineSliced(builder);
    PopulateRectangularMesh(builder, PixelAdjustedRect(), OuterUv(), _stops, _gradientDirection, _gradientReversed, GetColor());
}

void GradientCore::PopulateRectangularMesh(MeshBuilder& builder, const Rect& rect, const Rect& uv, const Stops& stops,
                                           Direction direction, bool isReversed, Color multiplyColor) {
    const bool isHorizontal = direction == Direction::Horizontal;
    const auto vertex = [&](const GradientColorKey& stop, float across) {
        const float along = Clamp01(isReversed ? 1 - stop.Time : stop.Time);
        const Vector2 fraction = isHorizontal ? Vector2(along, across) : Vector2(across, along);
        return MakeVertUV(PointIn(rect, fraction), ToColor32(stop.Color), PointIn(uv, fraction));
    };
    GradientColorKey from{Color::White, 0};
    for (const GradientColorKey& stop : stops) {
        const GradientColorKey to{stop.Color * multiplyColor, stop.Time};
        auto quad = isHorizontal ? std::array{vertex(from, 1), vertex(to, 1), vertex(to, 0), vertex(from, 0)}
                                 : std::array{vertex(to, 0), vertex(to, 1), vertex(from, 1), vertex(from, 0)};
        if (isReversed) std::ranges::reverse(quad);
        builder.AddQuad(quad);
        from = to;
    }
}

// The gradient stretches with the sprite: each slice line has the time at which it crosses the sprite's width.
void GradientCore::PopulateRectangularMeshNineSliced(MeshBuilder& builder) const {
    const auto slices = NineSlice::Of(GetImage());
    if (!slices) return;
    const int axis = _gradientDirection == Direction::Horizontal ? 0 : 1;
    const auto timeOf = [&](int line) { return InverseLerp(slices->Uvs[0].x, slices->Uvs[3].x, slices->Uvs[line].x); };

    const auto drawSegment = [&](int band, int row, float startTime, float endTime) {
        const bool hasSpan = timeOf(band + 1) > timeOf(band);
        const auto vertex = [&](Vector2 corner) {
            const bool isEnd = corner[axis] == 1;
            const float time = isEnd ? endTime : startTime,
                        part = hasSpan ? InverseLerp(timeOf(band), timeOf(band + 1), time) : isEnd;
            const auto on = [&](const std::array<Vector2, 4>& lines) {
                Vector2 point = lines[row + int(corner[1 - axis])];
                point[axis] = Mix(lines[band][axis], lines[band + 1][axis], part);
                return point;
            };
            return MakeVertUV(on(slices->Positions), ToColor32(_gradient.At(_gradientReversed ? 1 - time : time)),
                              on(slices->Uvs));
        };
        builder.AddQuad(std::array{vertex({0, 0}), vertex({0, 1}), vertex({1, 1}), vertex({1, 0})});
    };
    for (int band = 0; band < 3; ++band)
        for (int row = 0; row < 3; ++row)
            for (std::size_t stop = 1; stop < _stops.size(); ++stop) {
                const float from = std::max(_stops[stop - 1].Time, timeOf(band)),
                            to = std::min(_stops[stop].Time, timeOf(band + 1));
                // A band without width in the texture is drawn once, by the pair of stops that it lies in.
                const bool isThin =
                    timeOf(band) == timeOf(band + 1) && from == to && (to < _stops[stop].Time || stop + 1 == _stops.size());
                if (from < to || isThin) drawSegment(band, row, from, to);
            }
}

void GradientCore::PopulateRadialMesh(MeshBuilder& builder, Vector2 size, const Rect& uv, Vector2 centerFraction,
                                      int horizontalSegments, const Stops& stops, const Gradient& gradient) {
    if (horizontalSegments < 1 || size.x <= 0 || size.y <= 0 || stops.empty()) return;
    const Rect rect = Rect::Between(-size / 2.0f, size / 2.0f);
    const Vector2 centre = PointIn(rect, centerFraction);
    const float radius = Length(size * glm::max(centerFraction, 1.0f - centerFraction));  // to the farthest corner
    const auto add = [&](Vector2 point, Color color) {
        builder.AddVertex(point, ToColor32(color), PointIn(uv, FractionIn(rect, point)));
    };
    const auto addRay = [&](Vector2 edge) {
        const int first = builder.VertexCount();
        const float length = Distance(centre, edge);
        for (const GradientColorKey& stop : std::span(stops).subspan(1)) {
            const bool hasArrived = length <= radius * stop.Time;
            hasArrived ? add(edge, gradient.At(length / radius))
                       : add(Mix(centre, edge, radius * stop.Time / length), stop.Color);
            if (hasArrived) break;
        }
        return GradientRay{first, builder.VertexCount() - first};
    };

    add(centre, stops.front().Color);
    if (stops.size() < 2) return;
    const int verticalSegments = ToWhole(std::ceil(size.y / size.x * float(horizontalSegments)));
    const GradientRay first = addRay(CornerOf(rect, 1));
    GradientRay last = first;
    for (const int corner : {1, 2, 3, 0}) {  // clockwise from the top left
        const int segments = corner % 2 == 1 ? horizontalSegments : verticalSegments;
        for (int i = 1; i <= segments; ++i) {
            const bool closes = corner == 0 && i == segments;
            const GradientRay ray =
                closes ? first
                       : addRay(Mix(CornerOf(rect, corner), CornerOf(rect, (corner + 1) % 4), float(i) / float(segments)));
            JoinRays(builder, std::exchange(last, ray), ray);
        }
    }
}
