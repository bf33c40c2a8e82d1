#include "Artboards/ChestEffects.h"

#include "Maths/Numbers.h"
#include "Widgets/VectorPainter.h"

#include <numbers>

namespace {

constexpr float Circle = 2 * std::numbers::pi_v<float>;
constexpr Color Gold{1, 0.82f, 0.34f, 1};

// The same number from 0 to 1 each time, so that every piece keeps its way from picture to picture.
float Chance(int piece, int what) {
    const float mixed = std::sin(float(piece) * 12.9898f + float(what) * 78.233f) * 43758.547f;
    return mixed - std::floor(mixed);
}

Vector2 Towards(float angle) { return {std::sin(angle), -std::cos(angle)}; }

void DrawRay(VectorPainter& painter, float angle, float halfWidth, float length, Color color) {
    painter.Polygon({{0, 0}, Towards(angle - halfWidth) * length, Towards(angle + halfWidth) * length});
    painter.Fill(Paint::Radial({0, 0}, length, {{0.2f, color}, {1, WithAlpha(color, 0)}}));
}

void DrawSuit(VectorPainter& painter, int suit, float size) {
    switch (suit % 4) {
        case 0:  // heart
            painter.Begin({0, size})
                .Curve({-size * 1.9f, -size * 0.2f}, {-size, -size * 1.5f}, {0, -size * 0.5f})
                .Curve({size, -size * 1.5f}, {size * 1.9f, -size * 0.2f}, {0, size})
                .Close();
            break;
        case 1:  // diamond
            painter.Polygon({{0, -size * 1.1f}, {size * 0.8f, 0}, {0, size * 1.1f}, {-size * 0.8f, 0}});
            break;
        case 2:  // clover
            painter.Circle({0, -size * 0.5f}, size * 0.5f).Circle({-size * 0.5f, size * 0.25f}, size * 0.5f);
            painter.Circle({size * 0.5f, size * 0.25f}, size * 0.5f);
            painter.Polygon({{0, 0}, {size * 0.35f, size * 1.1f}, {-size * 0.35f, size * 1.1f}});
            break;
        default:  // spade
            painter.Begin({0, -size})
                .Curve({size * 1.7f, size * 0.1f}, {size * 0.7f, size * 1.1f}, {0, size * 0.4f})
                .Curve({-size * 0.7f, size * 1.1f}, {-size * 1.7f, size * 0.1f}, {0, -size})
                .Close();
            painter.Polygon({{0, size * 0.2f}, {size * 0.35f, size * 1.1f}, {-size * 0.35f, size * 1.1f}});
    }
}

}  // namespace

void ChestEffects::DrawBurst(VectorPainter& painter, const Colors& colors, float seconds, float strength) {
    const float part = seconds / BurstSeconds;
    if (part < 0 || part >= 1) return;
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
        const float angle = Circle * (float(i) + Chance(i, 1)) / float(count);
        const float way = Mix(140, 330, Chance(i, 2)) * (1 - std::exp(-4 * seconds));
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
    const float grown = 1 - std::exp(-5 * std::max(seconds, 0.0f));
    if (grown <= 0) return;
    for (int i = -4; i <= 4; ++i) {
        const float angle = float(i) * 0.3f + 0.05f * std::sin(seconds * 3 + float(i));
        DrawRay(painter, angle, i % 2 == 0 ? 0.11f : 0.07f, (i % 2 == 0 ? 300.0f : 250.0f) * grown, WithAlpha(Gold, 0.85f));
    }
}

void ChestEffects::DrawTreasure(VectorPainter& painter, const Colors& colors, float seconds, bool showsSuits) {
    constexpr int Pieces = 18;
    for (int i = 0; i < Pieces; ++i) {
        const float time = seconds - 0.35f * Chance(i, 5);
        if (time <= 0) continue;
        const Vector2 start{Mix(-230, 230, (float(i) + Chance(i, 6)) / Pieces), Mix(-680, -420, Chance(i, 7))};
        const auto kept = painter.Keep();
        painter.Move(start * time + Vector2(0, 430 * time * time)).Turn(200 * time * (Chance(i, 8) - 0.5f));
        const float size = Mix(11, 18, Chance(i, 9)) * std::min(1.0f, time * 6);
        showsSuits ? DrawSuit(painter, i, size) : void(painter.Star({0, 0}, size * 1.2f));
        painter.Draw(i % 4 == 3 ? Gold : colors[std::size_t(i % 3)], Color::White, 3);
    }
}
