#pragma once
#include "Canvas/Image.h"

// What a shape is to fill in the present rebuild, and with what.
struct ShapeFill {
    Rect Area;                        // the image's rectangle in its own space, whose origin is the pivot
    const ::Sprite* Sprite;           // the one that is seen, if any
    Rect Uv;                          // its part of the texture; the whole texture without one
    ::Color Color;                    // the image's, which every vertex is multiplied by
    ImageType Type;                   // how the sprite is laid over the shape
    float PixelsPerUnit, Multiplier;  // sprite pixels for a canvas unit, and the factor in it that is the image's own
    float Amount;                     // how far the image is filled, from 0 to 1

    static ShapeFill Of(const Image& image);

    bool IsSliced() const { return Sprite && Type == ImageType::Sliced; }
    bool IsTiled() const { return Sprite && Type == ImageType::Tiled; }
    Color32 VertexColor() const { return ToColor32(Color); }
};
