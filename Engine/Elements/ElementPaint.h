// What drawing keeps for each element.
#pragma once
#include "Elements/ElementQuad.h"
#include "Elements/ElementTransform.h"

#include <vector>

// What an element passes on to everything in it.
struct PaintSurroundings {
    ElementTransform Transform;
    float Opacity = 1;
    int Clip = -1;
    Rect ClipArea;  // in the coordinates of the element that clips
    ElementTransform ClipFrame;
    bool operator==(const PaintSurroundings&) const = default;
};

struct ElementPaint {
    std::vector<ElementQuad> Quads;
    float PixelsPerUnit = 0;  // with the edition, the values that the quads were made for
    int TextEdition = 0;
    bool IsDirty = true;       // the quads have to be made again
    bool IsChanged = true;     // the quads, their transform or a descendant changed
    bool IsRearranged = true;  // a descendant was added or removed

    // As last drawn
    PaintSurroundings Outer;
    std::size_t FirstVertex = 0;
    int Clip = -1;  // its own, for what lies in it
    bool IsDrawn = false, IsSeen = false;
};
