/*
 * Draws a rotating burst of rays with drifting sparkles, started and ended by triggers in the view
 * model. While it shines, Shine renews the movement every second. A round number ties delayed
 * calls to the start or exit that scheduled them, so older ones do nothing.
 */
#include "Reactions/Artboards/LevelBarFlareArtboard.h"

#include "Reactions/Artboards/ReactionShapes.h"
#include "Reactions/Widgets/WorldLevelIncreasedProgressBarFlareVectaView.h"
#include "Tweens/Ease.h"

namespace {

using FlareView = WorldLevelIncreasedProgressBarFlareVectaView;

constexpr float FlareOpenSeconds = 0.35f, FlareLeaveSeconds = 0.45f, FlareRadius = 140;
const Vector2 FlareStretch{1.4f, 1};  // the bar is wider than high

void DrawRays(VectorPainter& painter, float age) {
    // Limits the stretch to the rays. The sparkles keep their shape, and only their positions are
    // multiplied by FlareStretch.
    const auto stretched = painter.Keep();
    painter.Scale(FlareStretch);
    const auto fading = [](Color inner, Color outer, float radius) {
        return Paint::Radial({0, 0}, radius, {{0, inner}, {0.45f, WithAlpha(outer, 0.85f)}, {1, WithAlpha(outer, 0)}});
    };
    painter.Circle({0, 0}, 0.65f * FlareRadius).Fill(fading(Color::White, ReactionColors::Gold, 0.65f * FlareRadius));
    for (int i = 0; i < 14; ++i) {
        // The width counts to either side, so rays span 13 and 7 degrees in turn.
        const float degrees = 360.0f / 14 * float(i) + 28 * age, width = i % 2 ? 3.5f : 6.5f;
        painter.Begin({0, 0}).Line(Heading(degrees - width) * FlareRadius).Line(Heading(degrees + width) * FlareRadius).Close();
    }
    // All the rays form one path with a single fill, so they don't build up in layers where they
    // meet.
    painter.Fill(fading(Color::White, ReactionColors::PaleGold, FlareRadius));
}

}  // namespace

LevelBarFlareArtboard::LevelBarFlareArtboard() : VectaArtboard(2 * FlareRadius * FlareStretch) {
    auto& model = AddViewModel();
    model.Add(FlareView::PlayTrigger).Fired.Subscribe(*this, [this] {
        _began = Time();
        _left = Never;
        Shine(++_round);
    });
    model.Add(FlareView::BeginExitTrigger).Fired.Subscribe(*this, [this] { Leave(); });
    model.Add(FlareView::ExitedTrigger);
}

void LevelBarFlareArtboard::Shine(int round) {
    // A newer start or an exit has raised _round, which ends this chain.
    if (round != _round) return;
    MoveFor(1);
    After(1, [this, round] { Shine(round); });
}

void LevelBarFlareArtboard::Leave() {
    Start(_left, FlareLeaveSeconds);
    // A start during the 0.45 seconds of leaving raises _round again, and the exit is then not
    // reported.
    After(FlareLeaveSeconds, [this, round = ++_round] {
        if (round == _round) ViewModelInstance()->GetTrigger(FlareView::ExitedTrigger)->Fire();
    });
}

void LevelBarFlareArtboard::Draw(VectorPainter& painter) {
    const float opened = Eased(Ease::OutCubic, Part(_began, FlareOpenSeconds)), gone = Part(_left, FlareLeaveSeconds);
    if (opened <= 0.01f || gone >= 1) return;
    const auto faded = painter.Fade(1 - gone);
    painter.Move(Size() / 2.0f).Scale(opened * (1 - 0.25f * gone));
    DrawRays(painter, Passed(_began));
    for (int i = 0; i < 12; ++i) {
        // Offsets of 0.41 put the sparkles at different stages, so they don't all restart at once.
        const float way = std::fmod(Passed(_began) * 1.1f + 0.41f * float(i), 1.0f);
        DrawSparkle(painter, Heading(137.5f * float(i)) * FlareStretch * Mix(45, 120, way), (i % 3 ? 7.0f : 11.0f) * Swell(way));
    }
}
