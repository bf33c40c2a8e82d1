/*
 * Draws a shadow map of fixed size for whatever the camera has in front of it. Cast picks the
 * items that throw shadows, and SunView fits a square view from the sun around them or around what
 * the camera sees. A fingerprint of that view and the casters is compared with the last one drawn,
 * and only a different one leads to drawing and to TellShaders.
 */
#include "Display/Shadows.h"

#include "Display/Material.h"
#include "Display/Mesh.h"
#include "Display/Painter.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/common.hpp>

namespace {

constexpr int MapSize = 2048;
constexpr float Reach = 110;  // in front of the camera

// What a set of points takes up in another space.
struct Extent {
    // Starts inside out, so that the first point sets both ends.
    Vector3 Min{std::numeric_limits<float>::max()}, Max{std::numeric_limits<float>::lowest()};
    void Add(const Vector3& point) {
        Min = glm::min(Min, point);
        Max = glm::max(Max, point);
    }
    // The longer side as the sun sees it; depth doesn't count, since the map is square and depth
    // is fitted separately.
    float Width() const { return std::max(Max.x - Min.x, Max.y - Min.y); }
};

}  // namespace

Shadows::Shadows() : _map(Texture::ForShadows(MapSize)) {}

void Shadows::Cast(const DrawList& world, const Vector3& sunDirection, const View& camera, Painter& painter) {
    _casters.Clear();
    for (const auto& item : world.Items())
        if (item.CastsShadow && item.Material->CastsShadow && item.Material->State.DepthWrite) _casters.Add(item);
    // Without casters their extent would stay inside out, and SunView could make no view of it.
    if (_casters.Items().empty()) return painter.Globals.SetVectors("_ShadowFromWorld", {});

    const auto view = SunView(sunDirection, camera);
    Fingerprint fingerprint;
    fingerprint.AddValue(view.WorldToClip());
    fingerprint.Add(_casters);
    if (_drawn == fingerprint) return;
    _drawn = fingerprint;
    painter.Draw(_casters, view, *_map, {});
    TellShaders(view, painter);
}

// Looks at all that throws shadows or at all that the camera sees, whichever is smaller.
View Shadows::SunView(const Vector3& direction, const View& camera) const {
    const auto rotation = LookRotation(direction, std::abs(direction.y) > 0.99f ? Axis::Forward : Axis::Up);
    const auto fromSun = Placed(Vector3(0), rotation, Vector3(1)), toSun = glm::inverse(fromSun);
    Extent casters, seen;
    for (const auto& item : _casters.Items()) {
        const auto& bounds = item.Mesh->GetBounds();
        const auto place = toSun * item.Place;
        for (int corner = 0; corner < 8; ++corner) {
            // Each bit of the number picks one end of an axis: corner 5, which is 1 + 4, takes the
            // largest x and z and the smallest y.
            const Vector3 point(corner & 1 ? bounds.Max.x : bounds.Min.x, corner & 2 ? bounds.Max.y : bounds.Min.y,
                                corner & 4 ? bounds.Max.z : bounds.Min.z);
            casters.Add(place * Vector4(point, 1));
        }
    }
    for (int corner = 0; corner < 8; ++corner) {
        const auto pixel = camera.Pixels() * Vector2(corner & 1 ? 1 : 0, corner & 2 ? 1 : 0);
        seen.Add(toSun * Vector4(camera.ScreenToWorld({pixel, corner & 4 ? Reach : 0}), 1));
    }

    // Whole steps keep the edges still while the camera moves.
    const auto& area = seen.Width() < casters.Width() ? seen : casters;
    // A width of 37.4 is rounded up to 38, so half is 19 and a step is 38 / 2048, the width of one
    // texel. The middle then moves by whole texels only.
    const float half = std::ceil(area.Width()) / 2;
    const float step = half * 2 / MapSize;
    const Vector2 middle = glm::round(Vector2(area.Min + area.Max) * 0.5f / step) * step;
    // Depth comes from all casters even if the area is the camera's, so that one outside its sight
    // can still throw a shadow into it. From 5 to 30, the view starts at 4 and reaches 27 far,
    // which leaves 1 free at both ends.
    const Vector3 position = fromSun * Vector4(middle, casters.Min.z - 1, 1);
    return View::Orthographic(Placed(position, rotation, Vector3(1)), Vector2(MapSize), half, 0,
                              casters.Max.z - casters.Min.z + 2);
}

void Shadows::TellShaders(const View& view, Painter& painter) const {
    // Clip space runs from -1 to 1 and the map from 0 to 1, hence half the scale and a shift by
    // half.
    auto toMap = Placed(Vector3(0.5f), NoRotation, Vector3(0.5f)) * view.WorldToClip();
    painter.Globals.SetTexture("_ShadowMap", _map);
    painter.Globals.SetVectors("_ShadowFromWorld", {toMap[0], toMap[1], toMap[2], toMap[3]});
    painter.Globals.SetVector("_ShadowTexel",
                              {Distance(view.ScreenToWorld({0, 0, 0}), view.ScreenToWorld({1, 0, 0})), 1.0f / MapSize, 0, 0});
}
