#pragma once
#include "Maths/Vector.h"

#include <array>

class VectorPainter;

// What flies and shines behind the chest. Seconds count from the moment when it began; before and after there is nothing.
namespace ChestEffects {
inline constexpr float BurstSeconds = 1.4f;

using Colors = std::array<Color, 3>;

// Around the chest's middle.
void DrawBurst(VectorPainter& painter, const Colors& colors, float seconds, float strength);
void DrawConfetti(VectorPainter& painter, const Colors& colors, float seconds, int count);
// Out of the open chest, upwards.
void DrawBeams(VectorPainter& painter, float seconds);
void DrawTreasure(VectorPainter& painter, const Colors& colors, float seconds, bool showsSuits);
}  // namespace ChestEffects
