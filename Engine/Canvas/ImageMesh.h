// The meshes of images. All take the rectangle to fill and the color; sizes are in canvas units.
#pragma once
#include "Canvas/ImageFill.h"
#include "Display/Sprite.h"
#include "Maths/Vector.h"

class MeshBuilder;

void BuildSimpleImage(MeshBuilder& builder, Rect rect, const Rect& uv, Color32 color);
void BuildSlicedImage(MeshBuilder& builder, const Rect& rect, const Sprite& sprite, float pixelsPerUnit, bool fillCentre,
                      Color32 color);
void BuildTiledImage(MeshBuilder& builder, const Rect& rect, const Sprite& sprite, float pixelsPerUnit, Color32 color);
void BuildFilledImage(MeshBuilder& builder, const Rect& rect, const Rect& uv, const ImageFill& fill, Color32 color);

// The border in canvas units, made smaller where the rectangle has no room for both sides.
Sides FittedBorder(const Sprite& sprite, float pixelsPerUnit, Vector2 size);
