#include "FlowImage/Cores/FrameCore.h"

#include "Display/Texture.h"

// The inner area, widened or heightened to the rectangle's aspect.
Rect FrameCore::WantedWindow(const Rect& rect) const {
    const Sprite* sprite = GetSprite();
    if (!sprite) return OuterUv();
    const Rect inner = sprite->InnerUv();
    const Vector2 texels = inner.Size() * Vector2(sprite->Texture()->Width(), sprite->Texture()->Height());
    if (texels.x <= 0 || texels.y <= 0 || rect.Width <= 0 || rect.Height <= 0) return inner;
    const float widerBy = (rect.Width / rect.Height) / (texels.x / texels.y);
    const Vector2 half = inner.Size() / 2.0f * (widerBy < 1 ? Vector2(1, 1 / widerBy) : Vector2(widerBy, 1));
    return Rect::Between(inner.Centre() - half, inner.Centre() + half);
}

void FrameCore::CalculateMinMaxUV(std::optional<Rect> pixelAdjustedRect) {
    const Rect window = WantedWindow(GetDrawingDimensions(pixelAdjustedRect)), outer = OuterUv();
    MinUV = glm::clamp(window.Min(), outer.Min(), outer.Max());
    MaxUV = glm::clamp(window.Max(), outer.Min(), outer.Max());
}

void FrameCore::OnPopulateMesh(MeshBuilder& builder) {
    Rect rect = GetDrawingDimensions();
    CalculateMinMaxUV(rect);
    if (const Vector2 window = WantedWindow(rect).Size(); GetSprite() && window.x != 0 && window.y != 0) {
        const Vector2 half = rect.Size() / 2.0f * glm::min(window, OuterUv().Size()) / window;
        rect = Rect::Between(-half, half);
    }
    builder.AddQuad(rect, Rect::Between(MinUV, MaxUV), VertexColor());
}
