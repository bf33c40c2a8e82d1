#pragma once
#include "Display/Sprite.h"

// How a sprite lies on a shape that is bent. Rect lays it flat over the image's rectangle instead.
enum class UVSets { Normal, Rotate90, Rotate180, Rotate270, FlipX, FlipY, Rect };

// The sides of a rectangle of the texture (left, bottom, right, top) as the shape's start, lower edge, end and upper edge.
Vector4 Shift4(Vector4 sides, UVSets uvSet);
// The texture coordinate of a vertex, from one along the shape and one across it that lie between such sides.
Vector2 OrientedUv(UVSets uvSet, float along, float across);

// All slices of a sprite, shifted.
struct OrientedSlices {
    OrientedSlices(const Sprite& sprite, UVSets uvSet);

    Vector4 Outer, Inner;  // texture coordinates
    Vector4 Border;        // in the sprite's pixels, which these shapes take for canvas units
};
