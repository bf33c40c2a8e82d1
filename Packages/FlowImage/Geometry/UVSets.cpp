/*
 * Turns or flips a sprite by reordering the sides of its rectangles, so that bent shapes can work
 * in terms of along and across.
 */
#include "FlowImage/Geometry/UVSets.h"

// Rotate90, for one, makes the top side the shape's start and the left side its lower edge. Normal
// and Rect change nothing.
Vector4 Shift4(Vector4 sides, UVSets uvSet) {
    switch (uvSet) {
        case UVSets::Rotate90:
            return {sides.w, sides.x, sides.y, sides.z};
        case UVSets::Rotate180:
            return {sides.z, sides.w, sides.x, sides.y};
        case UVSets::Rotate270:
            return {sides.y, sides.z, sides.w, sides.x};
        case UVSets::FlipX:
            return {sides.z, sides.y, sides.x, sides.w};
        case UVSets::FlipY:
            return {sides.x, sides.w, sides.z, sides.y};
        default:
            return sides;
    }
}

Vector2 OrientedUv(UVSets uvSet, float along, float across) {
    // After a quarter turn the start and end are bottom and top sides, so the value along the
    // shape is the vertical coordinate.
    const bool isUpright = uvSet == UVSets::Rotate90 || uvSet == UVSets::Rotate270;
    return isUpright ? Vector2(across, along) : Vector2(along, across);
}

OrientedSlices::OrientedSlices(const Sprite& sprite, UVSets uvSet)
    : Outer(Shift4({sprite.OuterUv().Min(), sprite.OuterUv().Max()}, uvSet)),
      Inner(Shift4({sprite.InnerUv().Min(), sprite.InnerUv().Max()}, uvSet)),
      Border(Shift4({sprite.Border().Left, sprite.Border().Bottom, sprite.Border().Right, sprite.Border().Top}, uvSet)) {}
