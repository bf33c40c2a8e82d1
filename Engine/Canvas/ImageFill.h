// How much of a picture is shown, and from where on.
#pragma once

// Horizontal and vertical fills grow from the origin's side: 0 is left or bottom, 1 right or top. Radial ones turn around a
// corner (0 lower left, 1 upper left, 2 upper right, 3 lower right), around the middle of a side (0 bottom, 1 left, 2 top,
// 3 right), or around the centre, beginning at a side (0 bottom, 1 right, 2 top, 3 left).
enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

struct ImageFill {
    FillMethod Method = FillMethod::Radial360;
    int Origin = 0;
    bool Clockwise = true;
    float Amount = 1;
};
