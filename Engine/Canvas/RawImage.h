// Shows a texture in its rectangle, or a part of it.
#pragma once
#include "Assets/Asset.h"
#include "Canvas/Graphic.h"
#include "Display/Texture.h"

class RawImage : public Graphic {
public:
    const std::shared_ptr<Texture>& GetTexture() const { return _texture.Share(); }
    void SetTexture(std::shared_ptr<Texture> texture);
    const Rect& UvRect() const { return _uvRect; }
    // Picks the part of the texture to show. The material stays as it is, only the vertices are
    // built again.
    void SetUvRect(const Rect& rect);

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override { return GetTexture(); }

private:
    Asset<Texture> _texture;
    // In fractions of the texture: {0.5, 0, 0.5, 1} would be its right half.
    Rect _uvRect{0, 0, 1, 1};

public:
    using Serialised = Extends<RawImage, Graphic, &RawImage::_texture, &RawImage::_uvRect>;
};
