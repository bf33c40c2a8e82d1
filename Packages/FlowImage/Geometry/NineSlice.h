#pragma once
#include "FlowImage/ShapeFill.h"

#include <array>

// The four lines on each axis that cut a sliced image into nine cells, in canvas units and in the texture. Of any other image the
// outer cells are empty.
struct NineSlice {
    static NineSlice Of(const ShapeFill& fill);

    // Keeps the borders at the ends of a shorter stretch of one axis. If it has no room for them, they lose their inner parts.
    void Narrow(int axis, float start, float length);
    void AddTo(MeshBuilder& builder, Color32 color) const;

    Rect Area;  // the image's rectangle
    std::array<Vector2, 4> Positions, Uvs;
};
