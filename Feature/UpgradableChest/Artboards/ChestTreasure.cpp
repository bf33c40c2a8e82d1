/*
 * Draws the gold and gems in three acts: a heap that lifts over the rim, a fountain that scatters
 * pieces on the ground, and one big gem that rises and hovers. Each picture follows from the
 * arguments alone: indexes and Chance fix the kind, place and timing of a piece, so it keeps its
 * way between pictures. The tier, turned into a number from zero by Worth, sets how many pieces
 * fly, the size of the prize and the colors. Since y grows downwards, heights are subtracted.
 */
#include "Artboards/ChestTreasure.h"

#include "Activity/ChestTier.h"
#include "Artboards/ChestDrawing.h"
#include "Artboards/ChestEffects.h"
#include "Maths/Numbers.h"
#include "Tweens/Ease.h"
#include "Widgets/VectorPainter.h"

#include <optional>

namespace {

using ChestEffects::Chance;

constexpr Color CoinFace{1, 0.84f, 0.27f, 1}, CoinShine{1, 0.95f, 0.62f, 1}, CoinEdge{0.8f, 0.48f, 0.06f, 1};
constexpr Color GemShadow{0.16f, 0.08f, 0.3f, 1};
constexpr std::array<Color, 4> GemColors{
    {{0.25f, 0.83f, 0.55f, 1}, {0.25f, 0.75f, 1, 1}, {1, 0.4f, 0.68f, 1}, {0.3f, 0.9f, 0.93f, 1}}};

Color GemColor(int number) { return GemColors[std::size_t(number) % GemColors.size()]; }
// Tiers outside the known range count as the nearest one, so the result is never negative and can
// be used in counts and color numbers.
int Worth(int tier) { return std::clamp(tier, ChestTier::Common, ChestTier::Mega) - ChestTier::Common; }

// Flat is 1 when it is seen from the front, and near 0 when it is seen from its edge.
void DrawCoin(VectorPainter& painter, float radius, float flat) {
    // The lower limit keeps a coin seen from its edge from vanishing: with a radius of 16 it is
    // still 2.4 high on either side of its middle.
    const Vector2 radii(radius, radius * std::max(flat, 0.15f));
    // The same ellipse a little lower, mostly covered by the face, gives the coin its thickness.
    painter.Ellipse({0, radius * 0.2f}, radii).Draw(CoinEdge, CoinEdge, 2.5f);
    painter.Ellipse({0, 0}, radii).Draw(CoinFace, CoinEdge, 2.5f);
    painter.Ellipse({0, 0}, radii * 0.58f).Fill(CoinShine);
}

void DrawGem(VectorPainter& painter, float radius, Color color) {
    const auto kept = painter.Keep();
    // The outline is laid out for a radius of 10, and scaling fits it to the one asked for.
    painter.Scale(radius / 10);
    const std::vector<Vector2> outline{{-10, -3}, {-5.5f, -8.5f}, {5.5f, -8.5f}, {10, -3}, {0, 9.5f}};
    painter.Polygon(outline).Fill(color);
    painter.Polygon({{-3.8f, -3}, {0, -8.5f}, {3.8f, -3}}).Fill(Mix(color, Color::White, 0.75f));
    // Neither side is painted yet: the Fill on the next line paints them together with the middle
    // facet.
    painter.Polygon({{-10, -3}, {-5.5f, -8.5f}, {-3.8f, -3}}).Polygon({{10, -3}, {5.5f, -8.5f}, {3.8f, -3}});
    painter.Polygon({{-3.8f, -3}, {3.8f, -3}, {0, 9.5f}}).Fill(Mix(color, Color::White, 0.4f));
    painter.Polygon({{3.8f, -3}, {10, -3}, {0, 9.5f}}).Fill(Mix(color, GemShadow, 0.22f));
    // The width is divided by the radius to make up for the scaling: a radius of 18 gives 1.39 *
    // 1.8 = 2.5. Above 31.25 the limit of 0.8 takes over, and the line grows with the gem.
    painter.Polygon(outline).Stroke(Mix(color, GemShadow, 0.55f), std::max(0.8f, 25 / radius));
}

// Only lays out the shape and leaves the painting to the caller, so that DrawCharm can use it for
// both the outline and the filling. Numbers past 3 begin again with the heart.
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

// A suit of cards, or else a star. The outline comes first, so that it doesn't show between the parts of the shape.
void DrawCharm(VectorPainter& painter, std::optional<int> suit, Color color) {
    const auto shape = [&]() -> VectorPainter& {
        // Both branches must have the same type, so the painter that Star returns is cast to void,
        // like the result of DrawSuit.
        suit ? DrawSuit(painter, *suit, 15) : void(painter.Star({0, 0}, 18));
        return painter;
    };
    shape().Stroke(Color::White, 6);
    shape().Fill(color);
}

// Where a piece is that is thrown in an arc and bounces once. The flight is over at 1, the bounce at 1.3.
Vector2 Thrown(Vector2 from, Vector2 to, float height, float flight) {
    // Zero at both ends and 1 in the middle, so the height given is the top of the arc.
    const auto arc = [](float part) { return 4 * part * (1 - part); };
    // Thrown from x = 0 to 100, a piece comes down at 88 and covers the last 12 while it bounces.
    // After 1.3 Clamp01 holds it at its goal, where it stays.
    const float along = flight < 1 ? 0.88f * Eased(Ease::OutQuad, flight) : Mix(0.88f, 1, Clamp01((flight - 1) / 0.3f));
    const float y = flight < 1 ? Mix(from.y, to.y, flight) - height * arc(flight) : to.y - 26 * arc(Clamp01((flight - 1) / 0.3f));
    return {Mix(from.x, to.x, along), y};
}

void DrawTwinkles(VectorPainter& painter, float seconds) {
    constexpr int Count = 7;
    for (int i = 0; i < Count; ++i) {
        // The steps of 2.4 put the stars out of time with each other, and each is hidden while its
        // sine isn't positive, about half of the time.
        const float shine = std::sin(seconds * 9 + float(i) * 2.4f), angle = float(i) * 6.283f / Count + 0.4f;
        if (shine <= 0) continue;
        painter.Star(Vector2(std::cos(angle), std::sin(angle) * 0.8f) * Mix(62, 96, Chance(i, 1)), 17 * shine, 4, 0.28f);
        painter.Draw(Color::White, CoinFace, 1.5f);
    }
}

}  // namespace

void ChestTreasure::DrawHeap(VectorPainter& painter, Vector2 rim, int tier, float height) {
    const auto kept = painter.Keep();
    // At height 0 the heap lies 66 below its place at the rim, and at 1 it is all the way up.
    painter.Move(rim + Vector2(0, 66 * (1 - height)));
    int piece = 0;
    // The upper row is drawn first, so the lower ones lie in front of it: 4, 6 and then 8 pieces.
    // The piece number runs on through the rows, so no two pieces share their chances.
    for (int row = 2; row >= 0; --row) {
        const int count = 8 - 2 * row;
        for (int i = 0; i < count; ++i, ++piece) {
            const auto placed = painter.Keep();
            painter.Move({(float(i) - float(count - 1) / 2) * 27, -4 - 16 * float(row) - 7 * Chance(piece, 1)});
            painter.Turn(60 * (Chance(piece, 2) - 0.5f));
            // Pieces 1, 6, 11 and 16 are gems, and piece / 5 gives each of them another of the
            // four colors.
            piece % 5 == 1 ? DrawGem(painter, 18, GemColor(piece / 5 + Worth(tier))) : DrawCoin(painter, 18, 0.75f);
        }
    }
}

void ChestTreasure::DrawFountain(VectorPainter& painter, Vector2 mouth, int tier, float seconds, bool showsSuits) {
    const int count = 18 + 6 * Worth(tier);
    for (int i = 0; i < count; ++i) {
        const float order = float(i) / float(count);  // later pieces land in front of earlier ones
        // A piece starts between 0.05 and 0.47 s and flies for 0.62 to 0.78 s. With 18 pieces,
        // number 9 has order 0.5 and starts at 0.26 s. Even the last has come to rest by about 1.5
        // s.
        const float flight = (seconds - 0.05f - 0.42f * order) / Mix(0.62f, 0.78f, Chance(i, 5));
        if (flight <= 0) continue;
        // Turning runs from -1.3 up to 0 and stays there, so the spin ends just as the bounce
        // does, and only the small tilt by chance remains.
        const float side = i % 2 == 0 ? 1 : -1, reach = Chance(i, 6), turning = std::min(flight, 1.3f) - 1.3f;
        // Two of seven may land close to the middle; the others keep at least 105 away from it.
        const Vector2 to(side * Mix(i % 7 < 2 ? 10 : 105, 176, reach), Mix(2, 44, order));
        const auto kept = painter.Keep();
        painter.Move(Thrown(mouth + Vector2(side * 50 * reach, -24), to, Mix(220, 320, Chance(i, 7)), flight));
        painter.Turn(side * 260 * turning + 30 * (Chance(i, 8) - 0.5f)).Scale(std::min(1.0f, 0.3f + flight * 6));
        // Of nine pieces in a row six are coins, two are gems, and the one with i % 9 == 4 is a
        // charm. Charms take the suits in turn: piece 4 is a heart, piece 13 a diamond.
        if (i % 3 != 1) {
            DrawCoin(painter, 16, std::abs(std::cos(turning * 8 + 0.9f)));
        } else if (i % 9 != 4) {
            DrawGem(painter, 17, GemColor(i / 3));
        } else {
            DrawCharm(painter, showsSuits ? std::optional(i / 9) : std::nullopt, ChestLook::Of(tier).Confetti[0]);
        }
    }
}

void ChestTreasure::DrawPrize(VectorPainter& painter, Vector2 mouth, int tier, float seconds) {
    // The prize sets out at 0.38 s and has arrived at 0.88 s.
    const float part = Clamp01((seconds - 0.38f) / 0.5f);
    if (part <= 0) return;
    // OutBack shoots past 1 before it settles, so the gem rises a little too high and sinks back
    // to 158 above the mouth, where the sine keeps it bobbing by 4.
    const float risen = Eased(Ease::OutBack, part);
    const auto kept = painter.Keep();
    painter.Move(mouth + Vector2(0, -30 - 128 * risen + 4 * std::sin(seconds * 6))).Scale(Mix(0.2f, 1, risen));
    painter.Circle({0, 0}, 105).Fill(Paint::Radial({0, 0}, 105, {{0.4f, Color::White}, {1, WithAlpha(CoinShine, 0)}}));
    {
        // The inner block ends the turn before the twinkles are drawn, so only the gem is tilted.
        const auto turned = painter.Keep();
        painter.Turn(-50 * (1 - risen));
        DrawGem(painter, 46 + 5 * float(Worth(tier)), GemColor(Worth(tier)));
    }
    DrawTwinkles(painter, seconds);
}
