/*
 * Paints the sad mascot from plain shapes and animates it in an endless sigh. All movement derives
 * from _sighBegan: Draw turns the time since then into a few numbers and hands them to the
 * helpers, which keep no state. Transforms build up along the way, from artboard to neck to head,
 * and later shapes cover earlier ones, so the order of the calls matters.
 */
#include "UI/Quit/SadKivoArtboard.h"

#include <numbers>

namespace {

constexpr float SighSeconds = 3.2f;

const Color Wool = ToColor({176, 146, 240}), WoolLight = ToColor({204, 178, 250}), WoolShade = ToColor({140, 112, 220});
const Color Fleece = ToColor({255, 236, 220}), FleeceShade = ToColor({246, 208, 192}), Blush = ToColor({255, 140, 150});
const Color KivoInk = ToColor({58, 36, 48}), Horn = ToColor({255, 196, 72}), Scarf = ToColor({240, 96, 84});
const Color Tear = ToColor({110, 204, 255});

// Rises from 0 to 1 and falls back.
float Swell(float part) { return std::sin(part * std::numbers::pi_v<float>); }

void DrawCurl(VectorPainter& painter, Vector2 centre, float radius) {
    // The light comes from the upper left: for a radius of 16 the bright spot lies 4 left of the
    // centre and 6.4 above it. The far rim is about 1.47 radii from that spot, so a gradient of
    // 1.5 radii just about reaches full shade there.
    const Vector2 shine = centre + Vector2(-0.25f, -0.4f) * radius;
    painter.Circle(centre, radius).Fill(Paint::Radial(shine, radius * 1.5f, {{0, WoolLight}, {0.6f, Wool}, {1, WoolShade}}));
}

// Draws the right half, then its mirror image.
template <class Draw>
void DrawOnBothSides(VectorPainter& painter, const Draw& draw) {
    // The left side is painted second and covers the right one where they overlap. Its shading is
    // mirrored too.
    for (const float side : {1.0f, -1.0f}) {
        // Restores the transform at the end of each pass, or the flip would carry over into
        // whatever is drawn next.
        const auto mirrored = painter.Keep();
        painter.Scale({side, 1});
        draw();
    }
}

// The neck is at the origin, here and below.
void DrawBody(VectorPainter& painter) {
    DrawOnBothSides(painter, [&] {
        painter.Box({5, 36, 18, 19}, 8).Fill(WoolShade);
        DrawCurl(painter, {15, 31}, 17);
        DrawCurl(painter, {22, 14}, 16);
    });
    // Covers the inner edges of the curls on both sides, and must itself come before the scarf and
    // star that lie on it.
    DrawCurl(painter, {0, 24}, 22);
    painter.Ellipse({0, 1}, {30, 10}).Fill(Scarf);
    painter.Star({0, 15}, 9).Draw(Horn, Horn, 2.5f);
    DrawOnBothSides(painter, [&] {
        painter.Begin({30, 12}).Curve({35, 24}, {26, 32}, {14, 33}).Stroke(WoolShade, 13);
        painter.Circle({8, 33}, 7.5f).Draw(Fleece, FleeceShade, 1.5f);
    });
}

void DrawEar(VectorPainter& painter, float droopDegrees) {
    const auto turned = painter.Keep();
    // Moving before turning makes the ear swing about its root at (50, -50) instead of about the
    // neck.
    painter.Move({50, -50}).Turn(droopDegrees);
    painter.Ellipse({22, 0}, {25, 12}).Draw(Fleece, FleeceShade, 1.5f);
    painter.Ellipse({25, 0}, {16, 6}).Fill(Blush);
}

void DrawEye(VectorPainter& painter, Vector2 centre, float openness) {
    const auto kept = painter.Keep();
    // Squashes the eye about its own centre. The floor of 0.12 leaves a thin line when it is shut,
    // where 0 would make it vanish.
    painter.Move(centre).Scale({1, std::max(openness, 0.12f)});
    painter.Ellipse({0, 0}, {10, 11.5f}).Fill(Paint::Linear({0, -4}, {0, 12}, {{0, KivoInk}, {1, ToColor({140, 84, 62})}}));
    painter.Circle({-3, -4}, 4.2f).Fill(Color::White);
    painter.Circle({4, 3}, 2).Fill(Color::White);
    painter.Ellipse({0, 10}, {9.5f, 3}).Fill(WithAlpha(Tear, 0.9f));
}

void DrawFace(VectorPainter& painter, float openness, float quiver) {
    painter.Ellipse({0, -33}, {43, 35}).Fill(Paint::Radial({0, -40}, 48, {{0.65f, Fleece}, {1, FleeceShade}}));
    // Not drawn with DrawOnBothSides, because the highlights should sit on the same side in both
    // eyes.
    for (const float x : {-19.0f, 19.0f}) DrawEye(painter, {x, -34}, openness);
    DrawOnBothSides(painter, [&] {
        painter.Ellipse({30, -18}, {8, 5.5f}).Fill(WithAlpha(Blush, 0.55f));
        painter.Begin({11, -55}).Curve({16, -50}, {22, -48}, {28, -48}).Stroke(KivoInk, 2.6f);
    });
    painter.Ellipse({0, -23}, {4.6f, 3.4f}).Fill(WoolShade);
    // The control points lie above the ends, which turns the mouth down. Quiver pushes them in
    // opposite directions, so 1.2 gives -14.8 and -17.2 and the mouth tilts while its corners stay
    // put.
    painter.Begin({-7, -10}).Curve({-4, -16 + quiver}, {4, -16 - quiver}, {7, -10}).Stroke(KivoInk, 2.6f);
}

void DrawHead(VectorPainter& painter, float sigh, float openness, float quiver) {
    DrawOnBothSides(painter, [&] {
        // The ears hang at 42 degrees at rest and at 56 when the sigh is deepest. They and these
        // curls come before the face, which overlaps them, and the fringe comes after it.
        DrawEar(painter, 42 + 14 * sigh);
        for (const Vector2& curl : {Vector2(38, -17), Vector2(45, -36), Vector2(42, -58)}) DrawCurl(painter, curl, 15);
    });
    DrawFace(painter, openness, quiver);
    DrawCurl(painter, {0, -90}, 18);
    DrawOnBothSides(painter, [&] {
        DrawCurl(painter, {20, -85}, 16);
        painter.Begin({27, -86}).Line({32, -98}).Stroke(Horn, 13);
        DrawCurl(painter, {33, -70}, 14);
        DrawCurl(painter, {17, -73}, 13);
    });
    DrawCurl(painter, {0, -73}, 14);
}

void DrawTear(VectorPainter& painter, float grown, float fallen) {
    if (grown <= 0 || fallen >= 1) return;
    // Fully opaque for the first three quarters of the fall, then fading: at 0.875 it is half
    // gone.
    const auto faded = painter.Fade(Clamp01(4 * (1 - fallen)));
    // The square makes the drop speed up: halfway through its time it has fallen only 11 of the 44
    // units.
    painter.Move({25 + 4 * fallen, -24 + 44 * fallen * fallen}).Scale(grown);
    painter.Begin({0, -2}).Curve({9, 9}, {5, 14}, {0, 14}).Curve({-5, 14}, {-9, 9}, {0, -2}).Fill(Tear);
    painter.Circle({-1.6f, 9}, 1.4f).Fill(Color::White);
}

}  // namespace

SadKivoArtboard::SadKivoArtboard() : VectaArtboard({200, 176}) {
    AddViewModel();
    BeginSigh();
}

void SadKivoArtboard::BeginSigh() {
    Start(_sighBegan, SighSeconds);
    // Each sigh books the next one. Swell is 0 at both ends, so the restart shows no jump.
    After(SighSeconds, [this] { BeginSigh(); });
}

void SadKivoArtboard::Draw(VectorPainter& painter) {
    const float sigh = Swell(Part(_sighBegan, SighSeconds));
    // Dips from 1 to 0 and back for a single blink in each sigh.
    const float openness = 1 - Swell(Part(_sighBegan, 0.22f, 1.5f));
    // Scaled by the sigh, so the trembling fades in and out with it and is still at the restart.
    const float quiver = 1.2f * sigh * std::sin(Passed(_sighBegan) * 22);

    // Painted before the origin moves to the neck, so the shadow stays on the ground while the
    // head sinks.
    painter.Ellipse({100, 168}, {44, 7}).Fill(WithAlpha(KivoInk, 0.12f));
    painter.Move({100, 114});
    DrawBody(painter);
    painter.Move({0, 3 * sigh}).Turn(-3 * sigh);
    DrawHead(painter, sigh, openness, quiver);
    // Still in the head's frame, so the tear sinks and tilts along with the face.
    DrawTear(painter, Part(_sighBegan, 0.7f, 0.2f), Part(_sighBegan, 1.1f, 1.6f));
}
