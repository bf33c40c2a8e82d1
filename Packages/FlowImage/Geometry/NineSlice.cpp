#include "FlowImage/Geometry/NineSlice.h"

#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"

std::optional<NineSlice> NineSlice::Of(const Image* image) {
    const Sprite* sprite = image ? image->GetSprite().get() : nullptr;
    if (!sprite || sprite->Border() == Sides()) return std::nullopt;

    const Rect area = image->PixelAdjustedRect();
    const float perUnit = image->PixelsPerUnit();
    const Sides& padding = sprite->Padding();
    Sides border = sprite->Border();
    for (float* side : {&border.Left, &border.Bottom, &border.Right, &border.Top}) *side /= perUnit;
    border = GetAdjustedBorders(*image, border, area);
    const Vector2 near(border.Left, border.Bottom), far(border.Right, border.Top);
    return NineSlice{
        .Area = area,
        .Positions = {area.Min() + Vector2(padding.Left, padding.Bottom) / perUnit, area.Min() + near, area.Max() - far,
                      area.Max() - Vector2(padding.Right, padding.Top) / perUnit},
        .Uvs = {sprite->OuterUv().Min(), sprite->InnerUv().Min(), sprite->InnerUv().Max(), sprite->OuterUv().Max()},
    };
}

Sides NineSlice::GetAdjustedBorders(const Image& image, Sides border, const Rect& adjustedRect) {
    const Vector2 ownSize = image.GetRectTransform().Size(), size = adjustedRect.Size();
    const auto adjust = [&](int axis, float& near, float& far) {
        float scale = ownSize[axis] != 0 ? size[axis] / ownSize[axis] : 1;
        if (const float both = (near + far) * scale; both != 0 && size[axis] < both) scale *= size[axis] / both;
        near *= scale;
        far *= scale;
    };
    adjust(0, border.Left, border.Right);
    adjust(1, border.Bottom, border.Top);
    return border;
}

void NineSlice::Narrow(int axis, float start, float length) {
    const float min = Area.Min()[axis], max = Area.Max()[axis], end = start + length;
    float near = Positions[1][axis] - min, far = max - Positions[2][axis];
    if (length < near + far && near + far > 0) {
        const float kept = Clamp01(length / (near + far));
        Uvs[1][axis] = Mix(Uvs[0][axis], Uvs[1][axis], kept);
        Uvs[2][axis] = Mix(Uvs[3][axis], Uvs[2][axis], kept);
        near *= kept;
        far *= kept;
    }
    Positions[0][axis] += start - min;
    Positions[1][axis] = start + near;
    Positions[2][axis] = end - far;
    Positions[3][axis] += end - max;
}

void NineSlice::AddTo(MeshBuilder& builder, Color32 color) const {
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            const auto cell = [&](const auto& lines) {
                return Rect::Between({lines[x].x, lines[y].y}, {lines[x + 1].x, lines[y + 1].y});
            };
            builder.AddQuad(cell(Positions), cell(Uvs), color);
        }
}
