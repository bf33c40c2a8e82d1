// Shows a texture in its rectangle, or a part of it.
#pragma once
#include "Canvas/Graphic.h"

class RawImage : public Graphic {
public:
    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    void SetTexture(std::shared_ptr<const Texture> texture);
    const Rect& UvRect() const { return _uvRect; }
    void SetUvRect(const Rect& rect);

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override { return _texture; }

private:
    std::shared_ptr<const Texture> _texture;
    Rect _uvRect{0, 0, 1, 1};

public:
    using Serialised = Extends<RawImage, Graphic, &RawImage::_uvRect>;
};
