/*
 * Turns a sprite and its display settings into a mesh. The sprite setters mark the material as
 * well, since the texture is taken along with it, while the other settings mark only the vertices.
 * OnPopulateMesh then picks the mesh function for the image type.
 */
#include "Canvas/Image.h"

#include "Canvas/Canvas.h"
#include "Canvas/ImageMesh.h"
#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
    if (sprite == GetSprite()) return;
    _sprite = std::move(sprite);
    SetAllDirty();
}

void Image::SetOverrideSprite(std::shared_ptr<Sprite> sprite) {
    if (sprite == _overrideSprite) return;
    _overrideSprite = std::move(sprite);
    SetAllDirty();
}

// Clamped before the comparison, so 1.5 on a full image changes nothing and causes no rebuild.
void Image::SetFillAmount(float amount) { Change(_fill.Amount, Clamp01(amount)); }

void Image::SetFill(FillMethod method, int origin, bool clockwise) {
    Change(_fill.Method, method);
    Change(_fill.Origin, origin);
    Change(_fill.Clockwise, clockwise);
}

float Image::PixelsPerUnit() const {
    const float reference = GetCanvas() ? GetCanvas()->ReferencePixelsPerUnit() : 100;
    const float own = ActiveSprite() ? ActiveSprite()->PixelsPerUnit() : 100;
    // A sprite of 200 pixels per unit on a canvas with reference 100 gives 2; a multiplier of 2
    // makes that 4. The lower bound keeps the divisions by this value away from zero.
    return std::max(0.01f, own / reference * _pixelsPerUnitMultiplier);
}

void Image::SetNativeSize() {
    if (ActiveSprite()) GetRectTransform().SetSize(ActiveSprite()->Area().Size() / PixelsPerUnit());
}

std::shared_ptr<const Texture> Image::MainTexture() const { return ActiveSprite() ? ActiveSprite()->Texture() : nullptr; }

Rect Image::SpriteRect() const {
    const Rect rect = PixelAdjustedRect();
    const bool keepsAspect = _preserveAspect && (_imageType == ImageType::Simple || _imageType == ImageType::Filled);
    if (!keepsAspect || !ActiveSprite() || rect.Width <= 0 || rect.Height <= 0) return rect;
    const Vector2 picture = ActiveSprite()->Area().Size();
    // The smaller scale fits both ways. A 200 by 100 picture in a 100 by 100 rectangle is scaled
    // by 0.5 to 100 by 50, and a pivot of 0.5 puts half of the spare 50 below it.
    const Vector2 size = picture * std::min(rect.Width / picture.x, rect.Height / picture.y);
    const Vector2 corner = rect.Min() + (rect.Size() - size) * GetRectTransform().Pivot();
    return Rect::Between(corner, corner + size);
}

void Image::OnPopulateMesh(MeshBuilder& builder) {
    const Rect rect = SpriteRect();
    const Color32 color = ToColor32(GetColor());
    const Sprite* sprite = ActiveSprite().get();
    const Rect uv = sprite ? sprite->OuterUv() : Rect{0, 0, 1, 1};
    // Slicing and tiling need a sprite; without one, these types fall through to the plain quad at
    // the end. A fill works without a sprite too.
    if (sprite && _imageType == ImageType::Sliced)
        return BuildSlicedImage(builder, rect, *sprite, PixelsPerUnit(), _fillCentre, color);
    if (sprite && _imageType == ImageType::Tiled) return BuildTiledImage(builder, rect, *sprite, PixelsPerUnit(), color);
    if (_imageType == ImageType::Filled) return BuildFilledImage(builder, rect, uv, _fill, color);
    BuildSimpleImage(builder, rect, uv, color);
}
