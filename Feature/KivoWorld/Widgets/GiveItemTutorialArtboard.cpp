/*
 * Animates the tutorial hand from two time stamps, the start of the round and the start of hiding.
 * The view model's bool begins a round, and a timer begins the next one while the bool stays true.
 * The trigger merely clears the bool, whose change then starts the fade-out. Draw works out
 * opacity, press and position from the time stamps and changes no state.
 */
#include "Widgets/GiveItemTutorialArtboard.h"

#include "Widgets/GiveItemTutorialView.h"

namespace {

constexpr float TutorialRoundSeconds = 2, TutorialHideSeconds = 0.2f;
const Vector2 DragFrom{80, 210}, DragTo{80, 40};
const Color GloveColor = Color::White, GloveInk{0.17f, 0.15f, 0.28f, 1}, CuffColor{0.36f, 0.33f, 0.94f, 1};

float EaseBothEnds(float part) { return part * part * (3 - 2 * part); }

// The fingertip is at the origin.
void DrawGlove(VectorPainter& painter) {
    painter.Box({-8, 62, 46, 20}, 7).Draw(CuffColor, GloveInk, 3);
    painter.Begin({-8, 40}).Line({-8, 4}).Curve({-8, -7}, {8, -7}, {8, 4}).Line({8, 25});
    painter.Curve({10, 18}, {21, 19}, {21, 28}).Curve({24, 22}, {33, 24}, {33, 32}).Curve({37, 27}, {45, 30}, {45, 38});
    painter.Curve({45, 52}, {43, 61}, {35, 68}).Line({-3, 68}).Curve({-11, 61}, {-20, 50}, {-24, 42});
    painter.Curve({-27, 33}, {-16, 29}, {-8, 40}).Close().Draw(GloveColor, GloveInk, 3);
    // The creases start at points of the outline above where two fingers meet, so they have to
    // move with it.
    for (const Vector2& gap : {Vector2(8, 25), Vector2(21, 28), Vector2(33, 32)})
        painter.Begin(gap).Line(gap + Vector2(0, 9)).Stroke(GloveInk, 2.5f);
}

// Each arrow shows until the hand has passed it.
void DrawDragTrail(VectorPainter& painter, float handY) {
    for (int i = 0; i < 4; ++i) {
        // The tips lie at y = 40, 72, 104 and 136. With the hand at 151 the lowest arrow has (151
        // - 136) / 30 = half its strength, and at 136 it is gone.
        const float y = DragTo.y + 32.0f * float(i);
        const auto faded = painter.Fade(Clamp01((handY - y) / 30));
        for (const auto& [color, width] : {std::pair(GloveInk, 11.0f), std::pair(GloveColor, 6.0f)})
            painter.Begin({DragTo.x - 14, y + 12}).Line({DragTo.x, y}).Line({DragTo.x + 14, y + 12}).Stroke(color, width);
    }
}

}  // namespace

GiveItemTutorialArtboard::GiveItemTutorialArtboard()
    : VectaArtboard({160, 320}), _isPlaying(AddViewModel().Add<VectaBool>(GiveItemTutorialView::TutorialBoolName)) {
    _isPlaying.Changed.Subscribe(*this, [this](bool isPlaying) { isPlaying ? BeginRound() : Hide(); });
    ViewModelInstance()->Add(GiveItemTutorialView::TapHideName).Fired.Subscribe(*this, [this] { _isPlaying.Set(false); });
}

void GiveItemTutorialArtboard::BeginRound() {
    _hidden = Never;
    Start(_roundBegan, TutorialRoundSeconds);
    // Hiding leaves this timer running. If round 1 is hidden and round 2 begins before the timer
    // fires, the old callback finds 1 != 2 and stops, so two loops cannot run side by side.
    After(TutorialRoundSeconds, [this, round = ++_round] {
        if (round == _round && _isPlaying.Get()) BeginRound();
    });
}

void GiveItemTutorialArtboard::Hide() { Start(_hidden, TutorialHideSeconds); }

void GiveItemTutorialArtboard::Draw(VectorPainter& painter) {
    // The hand fades out from 1.6 s to 1.85 s, before the round of 2 s ends, so its jump back to
    // DragFrom is not seen.
    const float alpha =
        Part(_roundBegan, 0.25f) * (1 - Part(_roundBegan, 0.25f, 1.6f)) * (1 - Part(_hidden, TutorialHideSeconds));
    if (alpha <= 0) return;
    // Pressing takes 0.3 s to 0.5 s and letting go 1.45 s to 1.65 s; the drag runs between them,
    // from 0.55 s to 1.4 s.
    const float pressed = EaseBothEnds(Part(_roundBegan, 0.2f, 0.3f)) - EaseBothEnds(Part(_roundBegan, 0.2f, 1.45f));
    const Vector2 fingertip = glm::mix(DragFrom, DragTo, EaseBothEnds(Part(_roundBegan, 0.85f, 0.55f)));

    const auto faded = painter.Fade(alpha);
    DrawDragTrail(painter, fingertip.y);
    painter.Circle(fingertip, 24 * pressed).Fill(Color{1, 1, 1, 0.55f});
    // The origin moves to the fingertip first, so that turning and shrinking the glove (1.1 down
    // to 0.95) leave the tip in place.
    painter.Move(fingertip).Turn(-22).Scale(1.1f - 0.15f * pressed);
    DrawGlove(painter);
}
