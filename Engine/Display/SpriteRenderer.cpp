/*
 * Offers its sprite as a coloured mesh to the draw list, and builds that mesh again only when the
 * sprite or colour has changed since the last build.
 */
#include "Display/SpriteRenderer.h"

#include "Runtime/Engine.h"

Bounds SpriteRenderer::LocalBounds() const {
    if (!_sprite) return {};
    // A sprite of 200 by 100 pixels with a central pivot and 100 pixels per unit reaches from (-1,
    // -0.5) to (1, 0.5).
    const Vector2 min = -_sprite->Pivot() / _sprite->PixelsPerUnit();
    return {{min, 0}, {min + _sprite->Size(), 0}};
}

void SpriteRenderer::Show(DrawList& list, const View&) {
    if (!_sprite || _color.A <= 0) return;
    if (_builtSprite != _sprite.Share() || _builtColor != _color) Build();
    auto item = ItemOf(0);
    item.Mesh = &_mesh;
    item.Texture = _sprite->Texture().get();
    item.Merges = true;
    if (!item.Material) item.Material = &GetEngine().Get<Display>().FlatMaterial();
    list.Add(item);
}

void SpriteRenderer::Build() {
    _builtSprite = _sprite.Share();
    _builtColor = _color;
    _mesh.Clear();
    for (const auto& vertex : _sprite->Vertices()) _mesh.Positions.emplace_back(vertex, 0);
    for (const auto& uv : _sprite->Uvs()) _mesh.Uvs[0].emplace_back(uv, 0, 0);
    _mesh.Colors.assign(_mesh.Positions.size(), ToColor32(_color));
    _mesh.Indices.assign(_sprite->Triangles().begin(), _sprite->Triangles().end());
}
