/*
 * Finds the image on first need and keeps the reference; while there is none, each call searches
 * again and the setters do nothing.
 */
#include "FlowImage/FlowImageComponent.h"

Image* FlowImageComponent::GetImage() const {
    if (!_image) _image = Object().Find<Image>();
    return _image ? &*_image : nullptr;
}

void FlowImageComponent::SetColor(Color color) const {
    if (Image* image = GetImage()) image->SetColor(color);
}

void FlowImageComponent::SetSprite(std::shared_ptr<Sprite> sprite) const {
    if (Image* image = GetImage()) image->SetSprite(std::move(sprite));
}

void FlowImageComponent::SetVerticesDirty() const {
    if (Image* image = GetImage()) image->SetVerticesDirty();
}
