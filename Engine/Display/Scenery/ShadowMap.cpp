/*
 * Draws the depth of the resting shadow casters from the sun and hands the map to all shaders
 * through the painter's globals. Update first works out the fit, which is the sun's direction, the
 * size limit and the box around the casters. If the fit is the same as before, only the changed
 * region is drawn into the existing map; otherwise Allocate makes a new map and view, and all of
 * it is drawn. Draw and TexelsOf need that map and view, so they come after Allocate.
 */
#include "Display/Scenery/ShadowMap.h"

#include "Display/BuiltInShaders.h"
#include "Display/Painter.h"
#include "Display/Scenery/SceneryBatches.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/matrix.hpp>

ShadowMap::ShadowMap() : _depthOnly(std::make_shared<Shader>("Depth", DepthShaderSource)) {}

void ShadowMap::Update(SceneryBatches& scenery, const Vector3& sunDirection, int largestSize, Painter& painter) {
    const auto change = scenery.TakeShadowChange();
    if (!change && sunDirection == _fit.SunDirection && largestSize == _fit.LargestSize) return;

    const Fit before = std::exchange(_fit, {.SunDirection = sunDirection, .LargestSize = largestSize});
    if (largestSize == 0 || !Enclose(scenery)) {
        _map.reset();
        painter.Globals.SetTexture("_ShadowMap", nullptr);
        painter.Globals.SetVectors("_ShadowFromWorld", {});
    } else if (_fit == before) {
        // Equal fits have the same direction and size, so only a change can have led past the
        // early return, and there is one to dereference.
        Draw(scenery, TexelsOf(*change), painter);
    } else {
        Allocate(painter.Globals);
        Draw(scenery, {0, 0, float(_map->Width()), float(_map->Height())}, painter);
    }
}

Matrix4 ShadowMap::SunToWorld() const {
    // A direction that is nearly vertical is almost parallel to the usual up axis, which would
    // leave the rotation around it undefined.
    const auto up = std::abs(_fit.SunDirection.y) > 0.99f ? Axis::Forward : Axis::Up;
    return Placed(Vector3(0), LookRotation(_fit.SunDirection, up), Vector3(1));
}

// In coarse steps, so that small changes keep the fit, and with an empty rim, whose texels stand for all that lies outside.
bool ShadowMap::Enclose(const SceneryBatches& scenery) {
    const Matrix4 toSun = glm::inverse(SunToWorld());
    std::optional<Bounds> all;
    scenery.EachCaster([&](const SceneryPiece& piece) {
        const Bounds box = piece.Rest().Box.Transformed(toSun);
        if (!all) all = box;
        all->Enclose(box);
    });
    if (!all) return false;
    constexpr float step = 2, rim = 0.5f;
    // A range from 3.2 to 7.1 becomes 2 to 8, and still does if its end moves to 7.4. The rim also
    // makes Max larger than Min, so this never equals the zero fit that is left when there are no
    // casters, and the first caster gets a map.
    _fit.Min = glm::floor((all->Min - rim) / step) * step;
    _fit.Max = glm::ceil((all->Max + rim) / step) * step;
    return true;
}

void ShadowMap::Allocate(PropertySet& globals) {
    constexpr float finestTexel = 0.015f;
    const Vector3 size = _fit.Max - _fit.Min;
    // The longer side gets the largest size unless that makes texels finer than needed: 40 units
    // at 2048 give texels of about 0.0195, but 20 units stay at 0.015 and take up only 1333.
    const float texel = std::max(finestTexel, std::max(size.x, size.y) / float(_fit.LargestSize));
    const Vector2 texels = glm::max(glm::round(Vector2(size) / texel), 1.0f);
    _map = Texture::ForShadows(int(texels.x), int(texels.y));

    const Vector3 eye(Vector2(_fit.Min + _fit.Max) / 2.0f, _fit.Min.z);
    _view = View::Orthographic(SunToWorld() * Placed(eye, NoRotation, Vector3(1)), texels, size.y / 2, 0, size.z);
    const Matrix4 toMap = Placed(Vector3(0.5f), NoRotation, Vector3(0.5f)) * _view->WorldToClip();
    globals.SetTexture("_ShadowMap", _map);
    globals.SetVectors("_ShadowFromWorld", {toMap[0], toMap[1], toMap[2], toMap[3]});
    globals.SetVector("_ShadowTexel", {1.0f / texels, texel, 0});
}

Rect ShadowMap::TexelsOf(const Bounds& box) const {
    const Bounds clip = box.Transformed(_view->WorldToClip());
    const auto toTexels = [&](const Vector3& point) { return (Vector2(point) * 0.5f + 0.5f) * _view->Pixels(); };
    // Rounded outwards with one more texel on each side: 250 to 750 becomes 249 to 751.
    return Rect::Between(glm::floor(toTexels(clip.Min)) - 1.0f, glm::ceil(toTexels(clip.Max)) + 1.0f);
}

void ShadowMap::Draw(const SceneryBatches& scenery, const Rect& texels, Painter& painter) {
    _casters.Clear();
    scenery.EachCaster([&](const SceneryPiece& piece) {
        const auto& rest = piece.Rest();
        // Unchanged pieces that reach into the region are drawn again too, since their depth there
        // belongs to the new picture as well.
        if (!TexelsOf(rest.Box).Overlaps(texels)) return;
        for (int part = 0; part < rest.Mesh->PartCount(); ++part)
            if (piece.PartThrowsShadow(part))
                _casters.Add(
                    {.Mesh = rest.Mesh.get(), .Material = &_depthOnly, .Part = part, .Place = rest.Place, .IsInView = true});
    });
    painter.Draw(_casters, {.Target = *_map, .Seen = *_view, .Region = texels});
}
