#pragma once
#include "Maths/Vector.h"

#include <array>

class VectorPainter;

// What flies and shines behind the chest. Seconds count from the moment when it began; before and after there is nothing.
namespace ChestEffects {
inline constexpr float BurstSeconds = 1.4f;

using Colours = std::array<Colour, 3>;

// Around the chest's middle.
void DrawBurst(VectorPainter& painter, const Colours& colours, float seconds, float strength);
void DrawConfetti(VectorPainter& painter, const Colours& colours, float seconds, int count);
// Out of the open chest, upwards.
void DrawBeams(VectorPainter& painter, float seconds);
void DrawTreasure(VectorPainter& painter, const Colours& colours, float seconds, bool showsSuits);
}  // namespace ChestEffects
