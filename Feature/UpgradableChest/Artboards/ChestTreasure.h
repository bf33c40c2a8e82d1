#pragma once
#include "Maths/Vector.h"

class VectorPainter;

// What is in the chest, which stands on the origin. Seconds count from the moment when its lid gives way.
namespace ChestTreasure {
// Coins and gems that rise over the rim, as far as the height says, from 0 to 1. The chest's front hides the rest.
void DrawHeap(VectorPainter& painter, Vector2 rim, int tier, float height);
// More of them fly out, bounce on the ground and stay there. The better the chest, the more.
void DrawFountain(VectorPainter& painter, Vector2 mouth, int tier, float seconds, bool showsSuits);
// One large gem comes last, and hovers over the chest.
void DrawPrize(VectorPainter& painter, Vector2 mouth, int tier, float seconds);
}  // namespace ChestTreasure
