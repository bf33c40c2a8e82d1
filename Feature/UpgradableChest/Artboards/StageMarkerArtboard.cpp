/*
 * Draws the star from its inputs and from two moments, one for the last change of state and one
 * for the fading. The subscriptions only note when something happened; Draw works out the rest
 * from the time passed since then.
 */
#include "Artboards/StageMarkerArtboard.h"

#include "Artboards/ChestDrawing.h"
#include "Tweens/Ease.h"

#include <numbers>

namespace {

constexpr Vector2 MarkerBoard{80, 80}, MarkerMiddle{40, 40};
constexpr float ChangeSeconds = 0.5f;

}  // namespace

StageMarkerArtboard::StageMarkerArtboard() : VectaArtboard(MarkerBoard) {
    // Any change starts the half second again, so going from 2 to 3 brings new sparks as well.
    _state.Changed.Subscribe(*this, [this](float) { Start(_changed, ChangeSeconds); });
    Inputs().Add("fade_out_trig").Fired.Subscribe(*this, [this] { Start(_fadedOut, 0.333f); });
}

void StageMarkerArtboard::Draw(VectorPainter& painter) {
    // Nothing here resets the moment, so a star that has faded out stays hidden.
    if (Part(_fadedOut, 0.333f) >= 1) return;
    const auto whole = painter.Fade(1 - Part(_fadedOut, 0.333f));
    const ChestLook& look = ChestLook::Of(int(_tier.Get()));
    const bool isEarned = _state.Get() >= 2;
    // A state that has never changed counts as a finished change: the star has its full size at
    // once and no sparks.
    const float change = Passed(_changed) >= 0 ? Part(_changed, ChangeSeconds) : 1;
    const float grown = Mix(0.5f, 1, Eased(Ease::OutBack, change));

    if (isEarned && change < 1)  // sparks fly off
        for (int i = 0; i < 8; ++i) {
            // Eight sparks, 45 degrees apart.
            const float angle = float(i) * std::numbers::pi_v<float> / 4;
            const Vector2 place = MarkerMiddle + Vector2(std::cos(angle), std::sin(angle)) * Mix(14, 37, change);
            painter.Circle(place, 3.5f * (1 - change)).Fill(look.Confetti[std::size_t(i % 3)]);
        }

    const Color veil = _isDark.Get() ? Color{1, 1, 1, 0.22f} : Color{0.2f, 0.12f, 0.3f, 0.16f};
    if (_isSelected.Get()) painter.Circle(MarkerMiddle, 28 * grown).Stroke(look.Lid, 4);
    const float size = (isEarned ? 23 : _isSelected.Get() ? 17 : 15) * grown;
    painter.Star(MarkerMiddle + Vector2(0, 1), size, 5, 0.56f);
    if (isEarned)
        painter.Draw(Paint::Linear({0, 16}, {0, 62}, {{0, look.Lid}, {1, look.Body}}), look.BodyShade, 4);
    else
        painter.Draw(veil, veil, 4);
}
