#pragma once
#include "Canvas/Image.h"

#include <array>
#include <optional>

// The four lines on each axis that cut a sliced image into nine cells, in canvas units and in the texture.
struct NineSlice {
    // Nothing unless the image's own sprite has a border.
    static std::optional<NineSlice> Of(const Image* image);
    // Borders in canvas units follow the snapping to pixels, and shrink where two opposite ones don't fit.
    static Sides GetAdjustedBorders(const Image& image, Sides border, const Rect& adjustedRect);

    // Keeps the borders at the ends of a shorter stretch of one axis. If it has no room for them, they lose their inner parts.
    void Narrow(int axis, float start, float length);
    void AddTo(MeshBuilder& builder, Color32 color) const;

    Rect Area;  // the image's rectangle
    std::array<Vector2, 4> Positions, Uvs;
};
