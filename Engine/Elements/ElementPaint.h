// What drawing keeps for each element.
#pragma once
#include "Elements/ElementQuad.h"

#include <vector>

struct ElementPaint {
    std::vector<ElementQuad> Quads;
    float PixelsPerUnit = 0;  // both as when they were made
    int TextEdition = 0;
    bool IsDirty = true;    // the quads have to be made again
    bool IsChanged = true;  // they, or their place, or something below the element
};
