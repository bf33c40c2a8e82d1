/*
 * Turns float colours into bytes, clamping first: 1.5 gives 255, not a wrapped value.
 */
#include "Maths/Colour.h"

#include "Maths/Numbers.h"

Color32 ToColor32(Colour colour) {
    const auto toByte = [](float part) { return std::uint8_t(RoundToInt(Clamp01(part) * 255)); };
    return {toByte(colour.R), toByte(colour.G), toByte(colour.B), toByte(colour.A)};
}
