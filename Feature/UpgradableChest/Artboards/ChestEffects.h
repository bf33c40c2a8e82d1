#pragma once
#include "Maths/Vector.h"

#include <array>

class VectorPainter;

// What flies and shines behind the chest. Seconds count from the moment when it began; before and after there is nothing.
namespace ChestEffects {
inline constexpr float BurstSeconds = 1.4f;

using Colors = std::array<Color, 3>;

// The same number from 0 to 1 each time, so that every piece keeps its way from picture to picture.
float Chance(int piece, int what);

// Around the chest's middle.
void DrawBurst(VectorPainter& painter, const Colors& colors, float seconds, float strength);
void DrawConfetti(VectorPainter& painter, const Colors& colors, float seconds, int count);
// Around the mouth of the open chest.
void DrawBeams(VectorPainter& painter, float seconds);
}  // namespace ChestEffects
