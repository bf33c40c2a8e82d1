/*
 * Draws a speech bubble that shows one of six animated feelings, picked by a number in the view
 * model. Draw works out the bubble's size from the time, moves the painter to the tip of the tail,
 * draws the bubble and then hands over to the chosen function with the origin at the bubble's
 * centre. The feelings keep no state: each picture follows from the age alone. DrawnArea and Draw
 * share one offset, so they have to change together.
 */
#include "Reactions/Artboards/EmoteArtboard.h"

#include "Reactions/Artboards/ReactionShapes.h"
#include "Reactions/Widgets/EmoteReactionVectaUI.h"
#include "Tweens/Ease.h"

namespace {

// The closing takes the last 0.25 seconds and so starts at 1.65, after the confetti has gone at
// 1.3 and the drop of DrawDisappointed has come to rest at 1.4.
constexpr float EmoteSeconds = 1.9f;
const Vector2 BubbleCentre{30, -46};  // from the tip of its tail

void DrawBubble(VectorPainter& painter) {
    const auto outline = [&](float drop) -> VectorPainter& {
        const Vector2 down{0, drop};
        painter.Begin(down + Vector2(5, -24)).Curve(down + Vector2(7, -15), down + Vector2(5, -7), down);
        painter.Curve(down + Vector2(9, -2), down + Vector2(17, -7), down + Vector2(22, -14)).Close();
        return painter;
    };
    // Tail and circle go through each layer together: both shadows, both ink lines, both white
    // fills. Finishing one shape before the other would leave an ink line across the joint. The
    // white also covers the inner half of the 5 wide stroke, so 2.5 remains visible.
    outline(4).Fill(ReactionColors::Shadow);
    painter.Circle(BubbleCentre + Vector2(0, 4), 35).Fill(ReactionColors::Shadow);
    outline(0).Stroke(ReactionColors::Ink, 5);
    painter.Circle(BubbleCentre, 33).Stroke(ReactionColors::Ink, 5);
    outline(0).Fill(Color::White);
    painter.Circle(BubbleCentre, 33).Fill(Color::White);
}

// The feelings are drawn around the origin, within a radius of 26.

void DrawDrop(VectorPainter& painter, Vector2 tip, float size) {
    // The tip is the top of the drop. Its lower curve reaches about 0.7 + 0.75 * 0.45 = 1.04 sizes
    // below it, so the size is roughly the height.
    const auto at = [&](float x, float y) { return tip + Vector2(x, y) * size; };
    painter.Begin(tip)
        .Curve(at(0.15f, 0.3f), at(0.38f, 0.5f), at(0.38f, 0.7f))
        .Curve(at(0.38f, 1.15f), at(-0.38f, 1.15f), at(-0.38f, 0.7f));
    painter.Curve(at(-0.38f, 0.5f), at(-0.15f, 0.3f), tip).Close().Draw(ReactionColors::Blue, Color::White, 1.2f);
}

void DrawFace(VectorPainter& painter, Color light, Color dark) {
    painter.Circle({0, 0}, 24).Fill(Paint::Linear({0, -24}, {0, 20}, {{0, light}, {1, dark}}));
}

// A mouth or a closed eye. It bends downwards in the middle by so much.
void DrawBow(VectorPainter& painter, Vector2 middle, float halfWidth, float bend) {
    const auto at = [&](float x, float y) { return middle + Vector2(x * halfWidth, y); };
    // Both control points lie at the full bend, so the curve itself gets three quarters of the
    // way: a bend of 4 lowers the middle by 3. A negative bend arches upwards, as in the eyes of
    // DrawHappy and the mouth of DrawSad.
    painter.Begin(at(-1, 0)).Curve(at(-0.5f, bend), at(0.5f, bend), at(1, 0)).Stroke(ReactionColors::Ink, 2.8f);
}

void DrawCelebrating(VectorPainter& painter, float age) {
    constexpr Color colors[] = {ReactionColors::Rose, ReactionColors::Blue, ReactionColors::Green, ReactionColors::Violet};
    // The pieces fly out from 0.1 to 0.8 seconds, then shrink from 0.9 to 1.3. At 1.1 they have
    // half their size, and once nothing is left the loop is skipped.
    const float burst = Eased(Ease::OutCubic, Clamp01((age - 0.1f) / 0.7f)), left = 1 - Clamp01((age - 0.9f) / 0.4f);
    for (int i = 0; i < 12 && left > 0; ++i) {
        // Restores the transform after each piece; otherwise the moves would add up and carry the
        // star along.
        const auto thrown = painter.Keep();
        painter.Move(Heading(30.0f * float(i)) * (i % 2 ? 42.0f : 50.0f) * burst).Turn(age * 260 + 50.0f * float(i)).Scale(left);
        painter.Box({-4, -2.5f, 8, 5}, 1.5f).Fill(colors[i % 4]);
    }
    painter.Turn(10 * std::sin(age * 9));
    const auto gold = Paint::Linear({0, -24}, {0, 18}, {{0, ReactionColors::PaleGold}, {1, ReactionColors::Gold}});
    painter.Star({0, 1}, 25, 5, 0.56f).Draw(gold, ReactionColors::DeepGold, 2.5f);
    for (const float side : {-1.0f, 1.0f}) painter.Ellipse({side * 5, -1}, {1.8f, 2.6f}).Fill(ReactionColors::Ink);
    DrawBow(painter, {0, 5}, 4, 4.5f);
}

void DrawHappy(VectorPainter& painter, float age) {
    painter.Turn(7 * std::sin(age * 7));
    DrawFace(painter, ReactionColors::PaleGold, ReactionColors::Gold);
    for (const float side : {-1.0f, 1.0f}) {
        DrawBow(painter, {side * 9, -4}, 4.5f, -6);
        painter.Ellipse({side * 16, 4}, {4.5f, 3}).Fill(WithAlpha(ReactionColors::Rose, 0.55f));
    }
    painter.Begin({-9, 4}).Curve({-8, 19}, {8, 19}, {9, 4}).Close().Fill(ReactionColors::Ink);
    painter.Ellipse({0, 12}, {4.5f, 2.8f}).Fill(ReactionColors::PaleRose);
}

void DrawDisappointed(VectorPainter& painter, float age) {
    DrawFace(painter, ReactionColors::PaleGold, ReactionColors::Gold);
    for (const float side : {-1.0f, 1.0f}) DrawBow(painter, {side * 9, -2}, 4.5f, 3);
    DrawBow(painter, {0, 12}, 6, -3);
    DrawDrop(painter, {17, -25 + 7 * Eased(Ease::OutCubic, Clamp01(age / 1.4f))}, 17);
}

void DrawRainCloud(VectorPainter& painter, float age) {
    for (int i = 0; i < 3; ++i) {
        // Each drop falls 1.6 times a second, 0.37 of a fall apart from its neighbour. It keeps
        // its size for three quarters of the way and then shrinks: at 0.875 it is half as large.
        // Drawing the drops first lets them come out from behind the cloud.
        const float fall = std::fmod(age * 1.6f + 0.37f * float(i), 1.0f);
        DrawDrop(painter, {-12.0f + 12.0f * float(i), 4 + 12 * fall}, 11 * std::min(1.0f, 4 * (1 - fall)));
    }
    painter.Circle({-14, -2}, 10)
        .Circle({-2, -11}, 13)
        .Circle({13, -3}, 11)
        .Box({-14, -4, 27, 12})
        .Fill(ToColor({140, 138, 178}));
    for (const float side : {-1.0f, 1.0f}) painter.Circle({side * 6 - 1, -6}, 2).Fill(ReactionColors::Ink);
    DrawBow(painter, {-1, 2.5f}, 4, -4);
}

void DrawQuestioning(VectorPainter& painter, float age) {
    painter.Turn(12 * std::sin(age * 5));
    painter.Begin({-10, -10})
        .Curve({-9, -23}, {12, -23}, {11, -9})
        .Curve({10, -2}, {0, -2}, {0, 6})
        .Stroke(ReactionColors::Violet, 8);
    painter.Circle({0, 18}, 4.8f).Fill(ReactionColors::Violet);
}

void DrawSad(VectorPainter& painter, float age) {
    DrawFace(painter, ToColor({214, 234, 255}), ReactionColors::PaleBlue);
    for (const float side : {-1.0f, 1.0f}) {
        painter.Ellipse({side * 9, -1}, {2.8f, 3.6f}).Fill(ReactionColors::Ink);
        painter.Begin({side * 6, -11}).Line({side * 14, -7.5f}).Stroke(ReactionColors::Ink, 2.2f);
    }
    DrawBow(painter, {0, 14}, 6.5f, -7);
    // One tear takes 0.9 seconds. Squaring the fall makes it speed up, while the size grows over
    // the first quarter and shrinks over the last fifth, which hides the jump back to the start.
    const float fall = std::fmod(age, 0.9f) / 0.9f;
    DrawDrop(painter, {13, 1 + 11 * fall * fall}, 12 * std::min({1.0f, 4 * fall, 5 * (1 - fall)}));
}

}  // namespace

EmoteArtboard::EmoteArtboard()
    : ReactionArtboard(EmoteSeconds), _emote(ViewModelInstance()->Add<VectaNumber>(EmoteReactionVectaUI::ActiveEmoteName)) {}

// Where there is no room over the head it lies lower, but beside the face.
Rect EmoteArtboard::DrawnArea() const {
    // X and Y are the offset (28, 108) of Draw with the sign reversed: the tail's tip lies that
    // far inside the area. The confetti needs the height, since it flies up to 50 from a centre at
    // -46.
    constexpr Rect body{-28, -108, 120, 116};
    constexpr float emptyAbove = 20, faceSlope = 0.7f;
    Rect area = AroundStart(body, emptyAbove);
    // How far the area has been pushed down from its usual place over the start point. Each unit
    // down moves it 0.7 to the right, so 30 lower is 21 further right, limited by the right edge
    // of the artboard.
    const float lowered = std::max(0.0f, area.Y - StartPoint().y - body.Y);
    area.X = std::min(area.X + faceSlope * lowered, Size().x - area.Width);
    return area;
}

void EmoteArtboard::Draw(VectorPainter& painter) {
    // In the order of EmoteBubble.
    constexpr std::array feelings{DrawCelebrating, DrawHappy, DrawDisappointed, DrawRainCloud, DrawQuestioning, DrawSad};
    const int number = ToWhole(_emote.Get());
    const float size =
        Eased(Ease::OutBack, Phase(0, 0.3f)) * (1 - Eased(Ease::InBack, Phase(EmoteSeconds - 0.25f, EmoteSeconds)));
    // The range check must come before the array is indexed, as the number comes from outside.
    if (size < 0.01f || number < 0 || number >= std::ssize(feelings)) return;

    // Moving before scaling makes the tail's tip the fixed point of the growth.
    painter.Move(DrawnArea().Min() + Vector2(28, 108)).Scale(size);
    DrawBubble(painter);
    painter.Move(BubbleCentre);
    feelings[std::size_t(number)](painter, Age());
}
