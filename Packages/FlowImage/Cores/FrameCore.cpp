/*
 * Picks a window of the texture with the rectangle's aspect and draws it as one centred quad.
 * FindWindow stores the window in MinUV and MaxUV, both for a mesh and for CalculateMinMaxUV.
 */
#include "FlowImage/Cores/FrameCore.h"

#include "Display/Texture.h"

void FrameCore::CalculateMinMaxUV(std::optional<Rect> rect) {
    if (!GetImage()) return;
    ShapeFill fill = ShapeFill::Of(*GetImage());
    fill.Area = rect.value_or(fill.Area);
    FindWindow(fill);
}

Vector2 FrameCore::FindWindow(const ShapeFill& fill) {
    const Rect &outer = fill.Uv, inner = fill.Sprite ? fill.Sprite->InnerUv() : outer, &rect = fill.Area;
    Vector2 wanted = inner.Size();
    if (fill.Sprite && inner.Width > 0 && inner.Height > 0 && rect.Width > 0 && rect.Height > 0) {
        const Vector2 texels = wanted * Vector2(fill.Sprite->Texture()->Width(), fill.Sprite->Texture()->Height());
        const float widerBy = (rect.Width / rect.Height) / (texels.x / texels.y);
        // Only grows one axis, so the inner area is never cut. A square inner area in a 200 by 100
        // rectangle gets twice its width.
        wanted *= widerBy < 1 ? Vector2(1, 1 / widerBy) : Vector2(widerBy, 1);
    }
    // Around the inner area's middle, or as near to it as the sprite's edges allow.
    const Vector2 size = glm::min(wanted, outer.Size());
    MinUV = glm::clamp(inner.Centre() - size / 2.0f, outer.Min(), outer.Max() - size);
    MaxUV = MinUV + size;
    // If the sprite has just 1.5 of those 2 widths, the quad covers 0.75 of the rectangle.
    return {wanted.x > 0 ? size.x / wanted.x : 1, wanted.y > 0 ? size.y / wanted.y : 1};
}

void FrameCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const Vector2 half = fill.Area.Size() / 2.0f * FindWindow(fill), centre = fill.Area.Centre();
    builder.AddQuad(Rect::Between(centre - half, centre + half), Rect::Between(MinUV, MaxUV), fill.VertexColor());
}
