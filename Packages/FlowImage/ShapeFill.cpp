/*
 * Gathers an image's present settings into one value for a rebuild.
 */
#include "FlowImage/ShapeFill.h"

// The sprite is only borrowed. The multiplier's floor of 0.01 keeps it above zero.
ShapeFill ShapeFill::Of(const Image& image) {
    const ::Sprite* sprite = image.ActiveSprite().get();
    return {
        .Area = image.PixelAdjustedRect(),
        .Sprite = sprite,
        .Uv = sprite ? sprite->OuterUv() : Rect{0, 0, 1, 1},
        .Color = image.GetColor(),
        .Type = image.Type(),
        .PixelsPerUnit = image.PixelsPerUnit(),
        .Multiplier = std::max(image.PixelsPerUnitMultiplier(), 0.01f),
        .Amount = image.FillAmount(),
    };
}
