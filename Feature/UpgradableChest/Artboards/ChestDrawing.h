#pragma once
#include "Maths/Color.h"

#include <array>

class VectorPainter;

// What tells the tiers apart: each has colors of its own, and more to show than the one before.
struct ChestLook {
    Color Body, BodyShade;
    Color Lid, LidShade;
    Color Trim, TrimShade;
    Color Gem;
    std::array<Color, 3> Confetti;

    static const ChestLook& Of(int tier);
};

// A chest at one moment.
struct ChestPose {
    enum class Mood { Calm, Blinking, Happy, Amazed };

    int Tier = 1;
    Mood Face = Mood::Calm;
    float Lid = 0;     // 1: wide open
    float Heap = 0;    // 1: the gold stands high above the rim
    float Flash = 0;   // 1: all white
    float Glint = -1;  // where a band of light crosses it, from 0 to 1
};

// Stands on the origin, about 260 wide and 250 high.
void DrawChest(VectorPainter& painter, const ChestPose& pose);
