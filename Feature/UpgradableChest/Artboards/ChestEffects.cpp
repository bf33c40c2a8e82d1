/*
 * Paints the burst, the confetti and the beams as functions of the seconds passed and keeps
 * nothing between calls. Each shape is worked out anew from its index, with Chance in place of a
 * random generator, so any moment can be drawn in any order. The origin is the middle of the
 * effect, and y grows downwards.
 */
#include "Artboards/ChestEffects.h"

#include "Maths/Numbers.h"
#include "Widgets/VectorPainter.h"

#include <numbers>

namespace {

constexpr float Circle = 2 * std::numbers::pi_v<float>;
constexpr Color Gold{1, 0.82f, 0.34f, 1};

// Zero points straight up and angles grow clockwise, since y grows downwards: a quarter of Circle
// gives {1, 0}.
Vector2 Towards(float angle) { return {std::sin(angle), -std::cos(angle)}; }

void DrawRay(VectorPainter& painter, float angle, float halfWidth, float length, Color color) {
    painter.Polygon({{0, 0}, Towards(angle - halfWidth) * length, Towards(angle + halfWidth) * length});
    // The color holds for the first fifth and is clear at the full length, so the flat end of the
    // triangle doesn't show.
    painter.Fill(Paint::Radial({0, 0}, length, {{0.2f, color}, {1, WithAlpha(color, 0)}}));
}

}  // namespace

float ChestEffects::Chance(int piece, int what) {
    // Only the fraction of this is returned. Since floor rounds down, negative values work too:
    // -3.25 gives 0.75.
    const float mixed = std::sin(float(piece) * 12.9898f + float(what) * 78.233f) * 43758.547f;
    return mixed - std::floor(mixed);
}

void ChestEffects::DrawBurst(VectorPainter& painter, const Colors& colors, float seconds, float strength) {
    const float part = seconds / BurstSeconds;
    if (part < 0 || part >= 1) return;
    // Growth is fast at first, while the light fades: at 0.7 s part is 0.5, grown is 0.875 and
    // left is 0.25, so the ring has a radius of 262.5 and a width of 6.5.
    const float grown = 1 - std::pow(1 - part, 3.0f), left = (1 - part) * (1 - part);
    constexpr int Rays = 14;
    for (int i = 0; i < Rays; ++i) {
        const float angle = Circle * float(i) / Rays + part * 0.5f;
        DrawRay(painter, angle, 0.11f, Mix(120, 230 + 70 * strength, grown),
                WithAlpha(i % 2 == 0 ? colors[0] : Color::White, 0.8f * left));
    }
    painter.Circle({0, 0}, Mix(70, 290, grown)).Stroke(WithAlpha(colors[2], 0.8f * left), 26 * left);
}

void ChestEffects::DrawConfetti(VectorPainter& painter, const Colors& colors, float seconds, int count) {
    const float part = seconds / BurstSeconds;
    if (part < 0 || part >= 1) return;
    for (int i = 0; i < count; ++i) {
        // Each piece stays within its own share of the circle, so chance can't crowd them all on
        // one side.
        const float angle = Circle * (float(i) + Chance(i, 1)) / float(count);
        const float way = Mix(140, 330, Chance(i, 2)) * (1 - std::exp(-4 * seconds));
        // Full size until part reaches 0.6, then shrinking to nothing at the end.
        const float size = Mix(6, 13, Chance(i, 3)) * std::min(1.0f, (1 - part) * 2.5f);
        const auto kept = painter.Keep();
        painter.Move(Towards(angle) * way + Vector2(0, 90 * seconds * seconds)).Turn(360 * seconds * (Chance(i, 4) - 0.5f));
        const Color color = i % 5 == 4 ? Color::White : colors[std::size_t(i % 3)];
        if (i % 3 == 0)
            painter.Star({0, 0}, size * 1.35f).Fill(color);
        else if (i % 3 == 1)
            painter.Circle({0, 0}, size * 0.6f).Fill(color);
        else
            painter.Box({-size * 0.4f, -size * 0.8f, size * 0.8f, size * 1.6f}, 2).Fill(color);
    }
}

void ChestEffects::DrawBeams(VectorPainter& painter, float seconds) {
    // There is no upper limit as in the burst: the beams turn for as long as they are drawn, and
    // only the ring below ends, after 0.45 s.
    if (seconds <= 0) return;
    const float grown = 1 - std::exp(-9 * seconds);
    constexpr int Beams = 16;
    for (int i = 0; i < Beams; ++i) {
        const bool isLong = i % 2 == 0;
        DrawRay(painter, Circle * float(i) / Beams + seconds * 0.35f, isLong ? 0.12f : 0.07f, (isLong ? 295.0f : 250.0f) * grown,
                isLong ? Gold : Color::White);
    }
    if (const float part = seconds / 0.45f; part < 1)
        painter.Circle({0, 0}, Mix(110, 280, 1 - (1 - part) * (1 - part)))
            .Stroke(WithAlpha(Color::White, 1 - part), 30 * (1 - part));
}
