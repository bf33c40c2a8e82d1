#include "FlowImage/Cores/GradientCircleCore.h"

#include "FlowImage/Geometry/Ellipse.h"

void GradientCircleCore::OnPopulateMesh(MeshBuilder& builder) {
    const auto& keys = _gradient.ColorKeys;
    _bandLimits.clear();
    if (keys.empty() || keys.front().Time > 0) _bandLimits.push_back(0);
    for (const GradientColorKey& key : keys) _bandLimits.push_back(key.Time);
    if (_bandLimits.back() < 1) _bandLimits.push_back(1);

    const float arc = ToRadians(_segmentSize);
    const Ellipse ellipse{Size(), _innerOffset * OnUnitCircle(arc / 2)};
    const auto vertex = [&](int segment, float limit) {
        const Vector2 point = ellipse.At(ellipse.Radius() * Mix(_innerRadius, 1, limit), arc * float(segment) / float(_segments));
        return MakeVertUV(point, ToColor32(_gradient.At(_flipGradient ? 1 - limit : limit) * GetColor()),
                          ellipse.PlanarUv(OuterUv(), point));
    };
    for (int i = 0; i < _segments; ++i)
        for (std::size_t band = 1; band < _bandLimits.size(); ++band) {
            const float inner = _bandLimits[band - 1], outer = _bandLimits[band];
            builder.AddQuad(std::array{vertex(i, inner), vertex(i, outer), vertex(i + 1, outer), vertex(i + 1, inner)});
        }
}
