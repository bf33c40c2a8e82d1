/*
 * Builds the ring from separate quads, one for each segment and each pair of neighbouring gradient
 * times.
 */
#include "FlowImage/Cores/GradientCircleCore.h"

#include "FlowImage/Geometry/Ellipse.h"

void GradientCircleCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const Gradient gradient = _flipGradient ? _gradient.Reversed() : _gradient;
    const std::vector<float> bands = gradient.Times();
    const float arc = ToRadians(_segmentSize);
    // The offset follows the arc's middle: an arc of 90 degrees moves along 45.
    const Ellipse ellipse{fill.Area.Size(), _innerOffset * OnUnitCircle(arc / 2)};
    const auto vertex = [&](int segment, float time) {
        // Time 0 is the inner rim and 1 the outer. With an inner radius of 0.5, time 0.5 lies at
        // 0.75 of the full radius.
        const Vector2 point = ellipse.At(ellipse.Radius() * Mix(_innerRadius, 1, time), arc * float(segment) / float(_segments));
        return MakeVertUV(point, ToColor32(gradient.At(time) * fill.Color), ellipse.PlanarUv(fill.Uv, point));
    };
    for (int i = 0; i < _segments; ++i)
        for (std::size_t band = 1; band < bands.size(); ++band) {
            const float inner = bands[band - 1], outer = bands[band];
            builder.AddQuad(std::array{vertex(i, inner), vertex(i, outer), vertex(i + 1, outer), vertex(i + 1, inner)});
        }
}
