#pragma once
#include "FlowImage/FlowImageComponent.h"

// Fills the rectangle with the sprite as a photo is cropped into a frame: undistorted, and with its focus region in view.
class CropCore final : public FlowImageCore {
public:
    Vector2 ImageOriginalSize{0, 0};        // of the source picture, if the texture was squeezed to another aspect
    Rect CropRect{0.1f, 0.1f, 0.8f, 0.8f};  // the focus region, as fractions of the sprite

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

    using Serialised = Members<CropCore, &CropCore::ImageOriginalSize, &CropCore::CropRect>;

private:
    Rect PlacePicture(const Sprite& sprite, const Rect& area) const;
};
