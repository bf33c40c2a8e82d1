/*
 * Draws the loudspeaker from two moments, when playing last started and when it stopped. The view
 * model's flag sets them, KeepMoving requests frames while it is on, and Draw derives the whole
 * picture from the time passed.
 */
#include "UI/Dialogue/SpeakerArtboard.h"

#include "UI/Dialogue/SpeakerVectaView.h"

#include <numbers>

namespace {

constexpr float WaveSeconds = 0.45f, SettleSeconds = 0.15f;
constexpr float FirstWaveRadius = 8, WaveSpacing = 7;
const Vector2 WaveCentre{21, 24};

// Place 0 has radius 8 and place 1 has 15; fractions lie between.
void DrawWave(VectorPainter& painter, float place, float alpha) {
    painter.Arc(WaveCentre, FirstWaveRadius + WaveSpacing * place, -42, 42).Stroke(Color{1, 1, 1, Clamp01(alpha)}, 3.5f);
}

}  // namespace

SpeakerArtboard::SpeakerArtboard()
    : VectaArtboard({48, 48}), _isPlaying(AddViewModel().Add<VectaBool>(SpeakerVectaView::IsPlayingPath)) {
    _isPlaying.Changed.Subscribe(*this, [this](bool isPlaying) {
        if (!isPlaying) return Start(_stopped, SettleSeconds);
        _stopped = Never;
        Start(_started, WaveSeconds);
        // Without this test, a stop and restart within 0.45 seconds would leave two timer chains
        // running.
        if (!_isKeptMoving) KeepMoving();
    });
}

void SpeakerArtboard::KeepMoving() {
    _isKeptMoving = _isPlaying.Get();
    if (!_isKeptMoving) return;
    // Asks for 0.9 seconds but renews after 0.45, so movement has no gaps and outlasts the
    // 0.15-second settling.
    MoveFor(2 * WaveSeconds);
    After(WaveSeconds, [this] { KeepMoving(); });
}

void SpeakerArtboard::Draw(VectorPainter& painter) {
    const float energy = Part(_started, SettleSeconds) * (1 - Part(_stopped, SettleSeconds));
    const float cycle = energy > 0 ? std::fmod(Passed(_started) / WaveSeconds, 1.0f) : 0;

    // At rest two waves stand still. Each takes the next one's place, while a new one fades in and the outermost fades out.
    const float shift = cycle * energy;
    // Invisible until shift passes 0.5; at 0.75 its alpha is 0.5 and its radius 6.25.
    DrawWave(painter, shift - 1, shift * 2 - 1);
    DrawWave(painter, shift, 1);
    DrawWave(painter, shift + 1, 1 - shift);

    painter.Move({15, 24}).Scale(1 + 0.1f * energy * std::sin(cycle * 2 * std::numbers::pi_v<float>));
    painter.Polygon({{-7, -4.5f}, {-1.5f, -4.5f}, {6, -11}, {6, 11}, {-1.5f, 4.5f}, {-7, 4.5f}})
        .Draw(Color::White, Color::White, 3.5f);
}
