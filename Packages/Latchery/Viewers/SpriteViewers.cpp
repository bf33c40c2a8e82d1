/*
 * Takes a sprite out of one field's value and passes it to the subclass's Show, which puts it on
 * an element of the same object. A value of another type arrives there as null, which empties the
 * element.
 */
#include "Latchery/Viewers/SpriteViewers.h"

#include "Canvas/Image.h"
#include "Canvas/RawImage.h"
#include "Display/SpriteRenderer.h"

void AbstractSpriteViewer::Refresh(bool isEditor) {
    const FieldValue value = GetFieldValue(_spriteField, isEditor);
    const auto* sprite = value.As<std::shared_ptr<Sprite>>();
    if (isEditor && sprite && !*sprite) return;  // a preview without a sprite leaves the authored one
    Show(sprite ? *sprite : nullptr);
}

void FieldImageSprite::Show(const std::shared_ptr<Sprite>& sprite) {
    auto* image = Object().Find<Image>();
    if (!image) return;
    // Until a sprite is shown, NeedsImmediateRefreshOnDirty answers true.
    _populatedBefore = sprite != nullptr;
    image->SetSprite(sprite);
    image->SetEnabled(_populatedBefore);
}

void FieldSpriteRenderer::Show(const std::shared_ptr<Sprite>& sprite) {
    auto* renderer = Object().Find<SpriteRenderer>();
    if (!renderer) return;
    renderer->SetSprite(sprite);
    renderer->SetEnabled(sprite != nullptr);
}

void FieldRawImage::Show(const std::shared_ptr<Sprite>& sprite) {
    auto* image = Object().Find<RawImage>();
    if (!image) return;
    image->SetTexture(sprite ? std::const_pointer_cast<Texture>(sprite->Texture()) : nullptr);
    // Otherwise the rectangle stays as it was.
    if (sprite && _useSpriteUVs) image->SetUvRect(sprite->OuterUv());
}
