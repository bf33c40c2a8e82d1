// The colors and small shapes that the reactions share. They lie over the town, so they are the same in both themes.
#pragma once
#include "Widgets/VectorPainter.h"

struct ReactionColors {
    static constexpr Color Ink = ToColor({44, 39, 72});
    static constexpr Color Shadow = ToColor({27, 22, 48, 64});
    static constexpr Color Gold = ToColor({255, 197, 49}), PaleGold = ToColor({255, 232, 130}),
                           DeepGold = ToColor({221, 130, 22});
    static constexpr Color Rose = ToColor({255, 84, 125}), PaleRose = ToColor({255, 150, 176});
    static constexpr Color Blue = ToColor({64, 160, 250}), PaleBlue = ToColor({170, 214, 255});
    static constexpr Color Violet = ToColor({91, 84, 240}), Green = ToColor({37, 182, 122});
};

// With a white rim, which sets it off from any ground.
void DrawHeart(VectorPainter& painter, Vector2 centre, float radius, float degrees = 0);
void DrawSparkle(VectorPainter& painter, Vector2 centre, float radius, Color color = Color::White);

// A direction in degrees, clockwise from up.
Vector2 Heading(float degrees);
// Rises from 0 to 1 and falls back while the part runs from 0 to 1.
float Swell(float part);
