/*
 * Turns float colors into bytes, clamping first: 0.5 gives 127.5, which rounds to 128.
 */
#include "Maths/Color.h"

#include "Maths/Numbers.h"

Color32 ToColor32(Color color) {
    const auto toByte = [](float part) { return std::uint8_t(RoundToInt(Clamp01(part) * 255)); };
    return {toByte(color.R), toByte(color.G), toByte(color.B), toByte(color.A)};
}
