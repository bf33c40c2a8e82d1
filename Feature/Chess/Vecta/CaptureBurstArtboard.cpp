/*
 * Draws two short bursts, one for points gained and one for points lost, in a 200 by 200 artboard.
 * The constructor adds a trigger for each to the view model, and firing one starts its moment.
 * Draw turns each moment into a part from 0 to 1 and paints the burst from that alone, so no
 * particle has any state.
 */
#include "Vecta/CaptureBurstArtboard.h"

#include "Activity/ChessWire.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float BurstSeconds = 0.7f;
// The center of the artboard. Both bursts spread from here.
constexpr Vector2 Middle{100, 100};
constexpr Color Gold{1, 0.75f, 0.22f, 1}, Cream{1, 0.95f, 0.75f, 1}, Coral{0.92f, 0.31f, 0.39f, 1}, Rose{1, 0.6f, 0.62f, 1};

// Fast at first, then slowing down.
float Eased(float part) { return 1 - std::pow(1 - part, 3.0f); }

// Turns run clockwise from the top, as y grows downward: 0 is straight up and 0.25 is to the
// right.
Vector2 Around(float turns, float reach) {
    const float angle = turns * 2 * std::numbers::pi_v<float>;
    return Middle + Vector2(std::sin(angle), -std::cos(angle)) * reach;
}

}  // namespace

CaptureBurstArtboard::CaptureBurstArtboard() : VectaArtboard({200, 200}) {
    auto& viewModel = AddViewModel();
    viewModel.Add(std::string(ChessWire::CorrectPointTrigger)).Fired.Subscribe(*this, [this] { Start(_gained, BurstSeconds); });
    viewModel.Add(std::string(ChessWire::IncorrectPointTrigger)).Fired.Subscribe(*this, [this] { Start(_lost, BurstSeconds); });
}

void CaptureBurstArtboard::Draw(VectorPainter& painter) {
    // Both ends are left out, so nothing is drawn before the start or after the end.
    if (const float part = Part(_gained, BurstSeconds); part > 0 && part < 1) DrawGain(painter, part);
    if (const float part = Part(_lost, BurstSeconds); part > 0 && part < 1) DrawLoss(painter, part);
}

// A ring that opens, rays, and stars that fly off.
void CaptureBurstArtboard::DrawGain(VectorPainter& painter, float part) const {
    // Distances follow the eased part, fading the plain one: halfway through, reach is already
    // 0.875 while rest is 0.5.
    const float reach = Eased(part), rest = 1 - part;
    painter.Circle(Middle, 18 + 50 * reach).Stroke(WithAlpha(Cream, rest), 15 * rest * rest + 0.5f);
    constexpr int Count = 10;
    for (int i = 0; i < Count; ++i) {
        const float turn = float(i) / Count;
        // Odd places get rays, even ones stars. A ray grows from 6 to 13 long on its way out.
        if (i % 2) {
            painter.Begin(Around(turn, 30 + 45 * reach)).Line(Around(turn, 36 + 52 * reach)).Stroke(WithAlpha(Gold, rest), 5);
        } else {
            painter.Star(Around(turn, 24 + 64 * reach), 12 * std::sqrt(rest));
            // Only even i come here, so 0, 4 and 8 are gold, 2 and 6 cream.
            painter.Fill(i % 4 ? Cream : Gold);
        }
    }
}

// Pieces that scatter and sink.
void CaptureBurstArtboard::DrawLoss(VectorPainter& painter, float part) const {
    const float reach = Eased(part), rest = 1 - part;
    painter.Circle(Middle, 20 + 36 * reach).Stroke(WithAlpha(Rose, rest), 11 * rest + 0.5f);
    constexpr int Count = 7;
    for (int i = 0; i < Count; ++i) {
        // Grows with the square of the part, like a fall, so the pieces fly out first and sink
        // later.
        const Vector2 sinking(0, 26 * part * part);
        painter.Circle(Around((float(i) + 0.3f) / Count, 20 + 50 * reach) + sinking, (i % 2 ? 6.0f : 9.0f) * rest);
        painter.Fill(i % 2 ? Rose : Coral);
    }
}
