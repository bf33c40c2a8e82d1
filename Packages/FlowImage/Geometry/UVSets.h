#pragma once
#include "Display/Sprite.h"

// How a sprite lies on a shape that is bent. Rect lays it flat over the image's rectangle instead.
enum class UVSets { Normal, Rotate90, Rotate180, Rotate270, FlipX, FlipY, Rect };

// A sprite's slices with their sides swapped to suit a UV set. Each vector holds left, bottom, right and top.
struct OrientedSlices {
    OrientedSlices(const Sprite& sprite, UVSets uvSet);

    Vector4 Outer, Inner;  // texture coordinates
    Vector4 Border;        // in the sprite's pixels, which these shapes take for canvas units
};
