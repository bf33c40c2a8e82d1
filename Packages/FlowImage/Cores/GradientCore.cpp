#include "FlowImage/Cores/GradientCore.h"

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

Vector2 GridPoint(GradientCore::Direction direction, const std::array<Vector2, 4>& lines, int along, int across) {
    return direction == GradientCore::Direction::Horizontal ? Vector2(lines.at(along).x, lines.at(across).y)
                                                            : Vector2(lines.at(across).x, lines.at(along).y);
}

}  // namespace

void GradientCore::SetGradient(Gradient gradient) {
    RefreshGradientKeys(_stops, gradient);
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
    PopulateRectangularMesh(builder, GetDrawingDimensions(GetImage()), OuterUv(), _stops, _gradientDirection, _gradientReversed,
                            GetColor());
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
    const auto timeOf = [&](int line) { return InverseLerp(slices->Uvs[0].x, slices->Uvs[3].x, slices->Uvs[line].x); };
    const auto pointAt = [&](int along, int across) {
        return NineSlicePoint{GetNinesliceVertexPosition(_gradientDirection, *slices, along, across),
                              GetVertexUV(_gradientDirection, *slices, along, across), timeOf(along)};
    };
    for (int band = 0; band < 3; ++band)
        for (int row = 0; row < 3; ++row)
            for (std::size_t stop = 1; stop < _stops.size(); ++stop) {
                const float from = std::max(_stops[stop - 1].Time, timeOf(band)),
                            to = std::min(_stops[stop].Time, timeOf(band + 1));
                // A band without width in the texture is drawn once, by the pair of stops that it lies in.
                const bool isThin =
                    timeOf(band) == timeOf(band + 1) && from == to && (to < _stops[stop].Time || stop + 1 == _stops.size());
                if (from < to || isThin)
                    DrawNinesliceSegment(_gradient, _gradientDirection, _gradientReversed, builder, pointAt(band, row),
                                         pointAt(band + 1, row + 1), from, to);
            }
}

Vector2 GradientCore::GetNinesliceVertexPosition(Direction direction, const NineSlice& slices, int along, int across) {
    return GridPoint(direction, slices.Positions, along, across);
}

Vector2 GradientCore::GetVertexUV(Direction direction, const NineSlice& slices, int along, int across) {
    return GridPoint(direction, slices.Uvs, along, across);
}

void GradientCore::DrawNinesliceSegment(const Gradient& gradient, Direction direction, bool isReversed, MeshBuilder& builder,
                                        const NineSlicePoint& a, const NineSlicePoint& b, float startTime, float endTime) {
    const bool hasSpan = b.GradientTVal > a.GradientTVal;
    const int axis = direction == Direction::Horizontal ? 0 : 1;
    Vector2 start(0), end(1);  // fractions of the cell
    start[axis] = hasSpan ? InverseLerp(a.GradientTVal, b.GradientTVal, startTime) : 0;
    end[axis] = hasSpan ? InverseLerp(a.GradientTVal, b.GradientTVal, endTime) : 1;
    AddNinesliceQuad(direction, builder, glm::mix(a.Position, b.Position, start), glm::mix(a.Position, b.Position, end),
                     ToColor32(GetColor(gradient, startTime, isReversed)), ToColor32(GetColor(gradient, endTime, isReversed)),
                     glm::mix(a.UV, b.UV, start), glm::mix(a.UV, b.UV, end));
}

void GradientCore::AddNinesliceQuad(Direction direction, MeshBuilder& builder, Vector2 posMin, Vector2 posMax, Color32 colorA,
                                    Color32 colorB, Vector2 uvMin, Vector2 uvMax) {
    const bool isHorizontal = direction == Direction::Horizontal;
    builder.AddQuad(std::array{
        MakeVertUV(posMin, colorA, uvMin), MakeVertUV({posMin.x, posMax.y}, isHorizontal ? colorA : colorB, {uvMin.x, uvMax.y}),
        MakeVertUV(posMax, colorB, uvMax), MakeVertUV({posMax.x, posMin.y}, isHorizontal ? colorB : colorA, {uvMax.x, uvMin.y})});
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
