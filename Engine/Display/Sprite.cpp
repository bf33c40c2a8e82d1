/*
 * Makes a sprite's flat triangles once, from its area, pivot and outline, so that they can be
 * shared and only read later. Load takes the settings from a JSON file, or uses the defaults for
 * any other picture.
 */
#include "Display/Sprite.h"

#include "Assets/RecordAsset.h"
#include "Display/Texture.h"

#include <atomic>

Sprite::Sprite(std::shared_ptr<const ::Texture> texture, Settings settings)
    : _texture(std::move(texture)), _settings(std::move(settings)) {
    static std::atomic<int> lastId = 0;
    _id = ++lastId;
    // This has to come first, since Area() and all that is built on it dereference the optional.
    if (!_settings.Area) _settings.Area = Rect{0, 0, float(_texture->Width()), float(_texture->Height())};

    const Vector2 size = Area().Size();
    std::vector<Vector2> corners = _settings.Outline;
    if (corners.size() < 3) corners = {{0, 0}, {0, size.y}, {size.x, size.y}, {size.x, 0}};
    const Rect uv = OuterUv();
    for (const Vector2& corner : corners) {
        // In an area of 100 by 100 pixels with a central pivot and 100 pixels per unit, the corner
        // (0, 0) lands at (-0.5, -0.5).
        _vertices.push_back((corner - Pivot()) / PixelsPerUnit());
        _uvs.push_back(uv.Min() + corner / size * uv.Size());
    }
    // A fan around the first corner, which is why the outline must be convex: four corners give 0
    // 1 2 and 0 2 3.
    for (std::size_t i = 2; i < corners.size(); ++i)
        _triangles.insert(_triangles.end(), {0, std::uint16_t(i - 1), std::uint16_t(i)});
}

struct SpriteFile {
    Asset<Texture> Picture;
    Vector2 Pivot{0.5f, 0.5f};
    Sides Border, Padding;
    float PixelsPerUnit = 100;
    std::vector<Vector2> Outline;
};

std::shared_ptr<Sprite> Sprite::Load(Assets& assets, const std::string& path) {
    if (!path.ends_with(".json")) return std::make_shared<Sprite>(assets.Load<::Texture>(path));
    const auto file = assets.Load<SpriteFile>(path);
    if (!file->Picture) throw AssetError(assets.PathOf(path) + ": a sprite needs a picture");
    return std::make_shared<Sprite>(
        file->Picture.Share(), Settings{path, {}, file->Pivot, file->Border, file->Padding, file->PixelsPerUnit, file->Outline});
}

Rect Sprite::InnerUv() const {
    const Sides& border = Border();
    return ToUv({Area().X + border.Left, Area().Y + border.Bottom, Area().Width - border.Left - border.Right,
                 Area().Height - border.Bottom - border.Top});
}

Rect Sprite::ToUv(const Rect& pixels) const {
    const Vector2 size(_texture->Width(), _texture->Height());
    return Rect::Between(pixels.Min() / size, pixels.Max() / size);
}
