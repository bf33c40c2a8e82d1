/*
 * Redraws only what a change touches: a new texture dirties the material, a new UV rectangle the
 * vertices, which are then built as one simple image.
 */
#include "Canvas/RawImage.h"

#include "Canvas/ImageMesh.h"

void RawImage::SetTexture(std::shared_ptr<Texture> texture) {
    if (texture == GetTexture()) return;
    _texture = std::move(texture);
    SetMaterialDirty();
}

void RawImage::SetUvRect(const Rect& rect) {
    if (rect == _uvRect) return;
    _uvRect = rect;
    SetVerticesDirty();
}

void RawImage::OnPopulateMesh(MeshBuilder& builder) {
    BuildSimpleImage(builder, PixelAdjustedRect(), _uvRect, ToColor32(GetColor()));
}
