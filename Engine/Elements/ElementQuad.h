// The smallest thing that elements are drawn from: a box with round corners, its border, its shadow, a picture or a letter.
#pragma once
#include "Maths/Vector.h"

#include <array>
#include <memory>

class Texture;

struct ElementQuad {
    enum class Kind : std::uint8_t { Box, Picture, Glyph, Shadow };
    Kind Is = Kind::Box;
    Rect Place;                  // from the element's own top left
    Vector2 Anchor{0, 0};        // a glyph's text origin: snapped to a whole pixel, and the glyph moves with it
    std::array<Color, 4> Tints;  // top left, top right, bottom right, bottom left
    Vector4 Radii{0, 0, 0, 0};   // in the same order
    // Left, top, right, bottom; if there is any, only the border is drawn. For a shadow it holds the offset and spread, so that
    // the part under the box can be left out.
    Vector4 Border{0, 0, 0, 0};
    float Softness = 0;
    Rect Source{0, 0, 1, 1};  // parts of the texture, upwards from its lower left
    std::shared_ptr<const Texture> Image;
};
