/*
 * Draws the microphone button and its optional skip button, and turns taps on them into triggers
 * of the view model. Triggers fired from outside choose the look, and the look decides the colors,
 * the sign, the motion and whether taps count. Each drawing works from the look, the level and the
 * moments of the last change and presses, so no animation state is stored between frames. Looks
 * that move without end keep asking for frames until the next change.
 */
#include "UI/Speaking/MicrophoneArtboard.h"

#include "Theme/KivoTheme.h"
#include "UI/Speaking/SpeakingVectaView.h"

namespace {

// Places are in the units of the artboard, which is 300 wide and 136 high, so the microphone sits
// in its middle.
const Vector2 MicCentre{150, 68}, SkipCentre{256, 70};
constexpr float MicRadius = 42, SkipRadius = 26, RippleReach = 22;
constexpr float MicPressSeconds = 0.22f, MicChangeSeconds = 0.3f, RippleSeconds = 1.4f;

// The face of a round button, the edge that it stands on, and its sign. The same as in Styles/Tokens.css.
struct RoundButtonColors {
    Color Face, Edge, Sign;
};

RoundButtonColors PrimaryColors() { return {ToColor({0x5b, 0x54, 0xf0, 0xff}), ToColor({0x3f, 0x38, 0xc2, 0xff}), Color::White}; }
RoundButtonColors ListeningColors() {
    return {ToColor({0xff, 0x8a, 0x4c, 0xff}), ToColor({0xdd, 0x65, 0x26, 0xff}), Color::White};
}

RoundButtonColors PlainColors() {
    if (KivoTheme::IsDark())
        return {ToColor({0x34, 0x2e, 0x4e, 0xff}), ToColor({0x0e, 0x0b, 0x1b, 0xff}), ToColor({0xb1, 0xac, 0xff, 0xff})};
    return {Color::White, ToColor({0xcf, 0xc7, 0xe6, 0xff}), ToColor({0x5b, 0x54, 0xf0, 0xff})};
}

RoundButtonColors DisabledColors() {
    if (KivoTheme::IsDark())
        return {ToColor({0x44, 0x3c, 0x63, 0xff}), ToColor({0x29, 0x24, 0x3f, 0xff}), ToColor({0x8a, 0x83, 0xa8, 0xff})};
    return {ToColor({0xdd, 0xd7, 0xef, 0xff}), ToColor({0xb9, 0xb1, 0xd6, 0xff}), ToColor({0x98, 0x91, 0xb8, 0xff})};
}

// Around the origin. Leaves the painter on the face, which sinks onto its edge as it is pressed.
void DrawRoundButton(VectorPainter& painter, float radius, float sunk, const RoundButtonColors& colors) {
    // The face travels exactly this far: at sunk 1 it covers the edge, at 0 the edge shows below
    // it. For the microphone's radius of 42 that is 6 units.
    const float depth = radius / 7;
    painter.Circle({0, depth + 3}, radius + 7)
        .Fill(Paint::Radial({0, depth + 3}, radius + 7, {{0.75f, {0.1f, 0.08f, 0.2f, 0.3f}}, {1, {0.1f, 0.08f, 0.2f, 0}}}));
    painter.Circle({0, depth}, radius).Fill(colors.Edge);
    // This move outlasts the function, so that the sign drawn next sinks with the face. Callers
    // keep the painter's state around the call.
    painter.Move({0, depth * sunk});
    painter.Circle({0, 0}, radius)
        .Fill(Paint::Linear({0, -radius}, {0, radius}, {{0, Mix(colors.Face, Color::White, 0.12f)}, {1, colors.Face}}));
}

void DrawMicrophoneSign(VectorPainter& painter, Color color) {
    painter.Box({-8, -23, 16, 29}, 8).Fill(color);
    painter.Arc({0, -3}, 15.5f, 0, 180).Stroke(color, 4.5f);
    painter.Begin({0, 13}).Line({0, 21}).Stroke(color, 4.5f);
    painter.Begin({-7, 21}).Line({7, 21}).Stroke(color, 4.5f);
}

Rect SquareAround(Vector2 centre, float radius) { return {centre.x - radius, centre.y - radius, 2 * radius, 2 * radius}; }

}  // namespace

MicrophoneArtboard::MicrophoneArtboard()
    : VectaArtboard({300, 136}),
      _layout(_model.Add<VectaEnum>(SpeakingVectaView::LayoutEnumPath, VectaName{SpeakingVectaView::MicOnlyLayout})),
      _level(_model.Add<VectaNumber>(SpeakingVectaView::WaveformInputNumPath)),
      _micPressed(_model.Add(SpeakingVectaView::MicPointerDownPath)),
      _skipPressed(_model.Add(SpeakingVectaView::SkipPointerDownPath)) {
    const auto on = [this](const char* trigger, std::function<void()> run) {
        _model.Add(trigger).Fired.Subscribe(*this, std::move(run));
    };
    on(SpeakingVectaView::ButtonsActivateMicOnTrigPath, [this] { Show(Look::Listening); });
    on(SpeakingVectaView::ButtonsActivateMicOffTrigPath, [this] { Show(Look::Waiting); });
    // Ends listening or thinking, but doesn't wake a button that was disabled.
    on(SpeakingVectaView::ButtonsDisableMicOffTrigPath,
       [this] { Show(_look == Look::Disabled ? Look::Disabled : Look::Waiting); });
    // Disabled while the microphone is still on: what it heard is being answered.
    on(SpeakingVectaView::ButtonsDisableTrigPath, [this] { Show(_look == Look::Listening ? Look::Thinking : Look::Disabled); });
    // Colors are looked up at each drawing, so a new theme needs a redraw and nothing else.
    KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { Changed(); });
}

void MicrophoneArtboard::Show(Look look) {
    // Asking for the present look again must not restart its animation.
    if (std::exchange(_look, look) == look) return;
    Start(_changedAt, MicChangeSeconds);
    // The new number makes a loop still pending from an earlier look stop at its next turn.
    KeepMoving(++_changes);
}

// Keeps frames coming while bars or dots move. Each turn asks for 0.3 s of motion and comes back
// after 0.15 s, so the motion doesn't run out between turns. A turn that carries an old number, or
// finds a look that stands still, ends the loop.
void MicrophoneArtboard::KeepMoving(int change) {
    if (change != _changes || (_look != Look::Listening && _look != Look::Thinking)) return;
    MoveFor(MicChangeSeconds);
    After(MicChangeSeconds / 2, [this, change] { KeepMoving(change); });
}

bool MicrophoneArtboard::HasSkipButton() const { return _layout.Get().Name == SpeakingVectaView::WithSkipButtonLayout; }

void MicrophoneArtboard::OnPointerDown(Vector2 point) {
    if (!TakesTaps()) return;
    // The target is wider than the button: 42 + 22 = 64 units, and 26 * 1.4 = 36.4 for the skip
    // button. The centres lie about 106 apart, so the two targets don't overlap.
    if (glm::distance(point, MicCentre) <= MicRadius + RippleReach) {
        Start(_micPressedAt, MicPressSeconds);
        _micPressed.Fire();
    } else if (HasSkipButton() && glm::distance(point, SkipCentre) <= SkipRadius * 1.4f) {
        Start(_skipPressedAt, MicPressSeconds);
        _skipPressed.Fire();
    }
}

std::vector<VectaPart> MicrophoneArtboard::Parts() const {
    // Lists the buttons under the same condition as OnPointerDown, so a button that ignores taps
    // isn't offered as a part.
    if (!TakesTaps()) return {};
    std::vector<VectaPart> parts{{"microphone", "", SquareAround(MicCentre, MicRadius), true}};
    if (HasSkipButton()) parts.push_back({"skip", "", SquareAround(SkipCentre, SkipRadius), true});
    return parts;
}

Rect MicrophoneArtboard::DrawnArea() const {
    // A square as high as the artboard, from x 82 to 218. With the skip button it reaches on to
    // the right edge, which makes it 218 wide.
    Rect area = SquareAround(MicCentre, Height() / 2);
    if (HasSkipButton()) area.Width = Width() - area.X;
    return area;
}

void MicrophoneArtboard::Draw(VectorPainter& painter) {
    // Ripples come first, so that the button covers their inner part.
    if (_look == Look::Listening) DrawRipples(painter);
    DrawMicButton(painter);
    if (HasSkipButton()) DrawSkipButton(painter);
}

// Jumps to 1 at the press and falls back to 0 within 0.22 s. A negative time means that there is
// no press to show.
float MicrophoneArtboard::Sunk(Moment pressed) const { return Passed(pressed) < 0 ? 0 : 1 - Part(pressed, MicPressSeconds); }

void MicrophoneArtboard::DrawRipples(VectorPainter& painter) const {
    for (const float delay : {0.0f, RippleSeconds / 2}) {
        // The second ring runs half a period behind the first. 1.05 s after the change the parts
        // are 0.75 and 0.25, so the radii are 58.5 and 47.5, and the wider ring is the fainter.
        // Until its delay is over, a ring stays at the button's own radius.
        const float part = std::fmod(std::max(Passed(_changedAt) - delay, 0.0f) / RippleSeconds, 1.0f);
        painter.Circle(MicCentre + Vector2(0, 2), MicRadius + RippleReach * part)
            .Fill(WithAlpha(ListeningColors().Face, 0.55f * (1 - part)));
    }
}

void MicrophoneArtboard::DrawMicButton(VectorPainter& painter) const {
    // The moves and scales below must not reach what is drawn after this button.
    const auto kept = painter.Keep();
    // The sine is 0 at both ends of the change, so the button swells by up to 8 percent and comes
    // back to its size.
    const float change = Part(_changedAt, MicChangeSeconds), bounce = 0.08f * std::sin(change * glm::pi<float>());
    const auto colors = _look == Look::Waiting     ? PrimaryColors()
                        : _look == Look::Listening ? ListeningColors()
                        : _look == Look::Thinking  ? PlainColors()
                                                   : DisabledColors();
    // Looks that take no taps shrink to 0.88 instead and stay there.
    painter.Move(MicCentre).Scale(TakesTaps() ? 1 + bounce : 1 - 0.12f * change);
    DrawRoundButton(painter, MicRadius, Sunk(_micPressedAt), colors);
    if (_look == Look::Listening)
        DrawBars(painter);
    else if (_look == Look::Thinking)
        DrawDots(painter);
    else
        DrawMicrophoneSign(painter, colors.Sign);
}

void MicrophoneArtboard::DrawBars(VectorPainter& painter) const {
    constexpr float tallest[] = {9, 16, 22, 16, 9}, speeds[] = {9.1f, 11.3f, 7.9f, 12.7f, 10.2f};
    // The level counts from 0 to 100. The second factor lets the bars grow from nothing as
    // listening begins.
    const float level = Clamp01(_level.Get() / 100) * Part(_changedAt, MicChangeSeconds);
    for (int i = 0; i < 5; ++i) {
        const float x = 11 * float(i - 2);
        // The wave runs from 0.24 to 1, so at full level the middle bar's half height swings
        // between about 5.8 and 22.5. At level 0 a stub of 0.5 remains. Different speeds and
        // phases keep the bars out of step.
        const float half = 0.5f + tallest[i] * level * (0.62f + 0.38f * std::sin(Passed(_changedAt) * speeds[i] + float(i)));
        painter.Begin({x, -half}).Line({x, half}).Stroke(ListeningColors().Sign, 6.5f);
    }
}

void MicrophoneArtboard::DrawDots(VectorPainter& painter) const {
    for (int i = 0; i < 3; ++i) {
        // The negative half of the sine is cut off, so a dot rests between hops. Each dot follows
        // the one to its left by 0.9 / 7, about 0.13 s.
        const float hop = std::max(0.0f, std::sin(Passed(_changedAt) * 7 - float(i) * 0.9f));
        painter.Circle({17 * float(i - 1), 2 - 8 * hop}, 5.5f).Fill(PlainColors().Sign);
    }
}

void MicrophoneArtboard::DrawSkipButton(VectorPainter& painter) const {
    const auto kept = painter.Keep();
    const auto colors = TakesTaps() ? PlainColors() : DisabledColors();
    painter.Move(SkipCentre);
    DrawRoundButton(painter, SkipRadius, Sunk(_skipPressedAt), colors);
    painter.Polygon({{-8, -8}, {4, 0}, {-8, 8}}).Draw(colors.Sign, colors.Sign, 3);
    painter.Begin({9, -8}).Line({9, 8}).Stroke(colors.Sign, 4);
}
