/*
 * Draws the hearts and sparkles, skipping those with a radius under half a unit, and supplies the
 * direction and swell that place and size them.
 */
#include "Reactions/Artboards/ReactionShapes.h"

#include <numbers>

void DrawHeart(VectorPainter& painter, Vector2 centre, float radius, float degrees) {
    if (radius < 0.5f) return;
    const auto placed = painter.Keep();
    // The outline is drawn for a radius of 10, so a radius of 25 scales it, rim included, by 2.5.
    painter.Move(centre).Turn(degrees).Scale(radius / 10);
    const auto outline = [&]() -> VectorPainter& {
        painter.Begin({0, 9}).Curve({-5, 5.5f}, {-10, 1.5f}, {-10, -3.5f}).Curve({-10, -9.5f}, {-2.5f, -11}, {0, -5});
        return painter.Curve({2.5f, -11}, {10, -9.5f}, {10, -3.5f}).Curve({10, 1.5f}, {5, 5.5f}, {0, 9}).Close();
    };
    // The rim goes first, so that the fill covers its inner half.
    outline().Stroke(Color::White, 3.6f);
    outline().Fill(Paint::Linear({0, -10}, {0, 4}, {{0, ReactionColors::PaleRose}, {1, ReactionColors::Rose}}));
    painter.Ellipse({-5.2f, -4.6f}, {2, 1.5f}).Fill(WithAlpha(Color::White, 0.8f));
}

void DrawSparkle(VectorPainter& painter, Vector2 centre, float radius, Color color) {
    if (radius >= 0.5f) painter.Star(centre, radius, 4, 0.36f).Fill(color);
}

// As y grows downwards, 0 degrees gives (0, -1) and 90 degrees gives (1, 0).
Vector2 Heading(float degrees) { return {std::sin(glm::radians(degrees)), -std::cos(glm::radians(degrees))}; }

float Swell(float part) { return std::sin(part * std::numbers::pi_v<float>); }
