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
    Rect ClipArea;  // within the element that cuts off
    ElementTransform ClipFrame;
    bool operator==(const PaintSurroundings&) const = default;
};

struct ElementPaint {
    std::vector<ElementQuad> Quads;
    float PixelsPerUnit = 0;  // both as when the quads were made
    int TextEdition = 0;
    bool IsDirty = true;       // the quads have to be made again
    bool IsChanged = true;     // they, or their place, or something below the element
    bool IsRearranged = true;  // something below came or went

    // As last drawn
    PaintSurroundings Outer;
    std::size_t FirstVertex = 0;
    int Clip = -1;  // its own, for what lies in it
    bool IsDrawn = false, IsSeen = false;
};
