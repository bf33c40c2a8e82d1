/*
 * Draws the chest of a given pose from vector shapes, in the colors of its tier. The origin is in
 * the middle of the chest's foot and y grows downwards, so the parts have negative heights.
 * DrawChest paints from back to front: wings, lining, lid with its ornaments, heap, body, emblem,
 * then a flash or a glint. Whatever belongs to the lid goes through the same raising step, while
 * the body stays in place. Body and Lid only lay out an outline, which callers fill, clip or
 * stroke.
 */
#include "Artboards/ChestDrawing.h"

#include "Activity/ChestTier.h"
#include "Artboards/ChestTreasure.h"
#include "Maths/Numbers.h"
#include "Widgets/VectorPainter.h"

namespace {

// Takes the color as 0xRRGGBB, with the alpha apart: 0x3f9df5 becomes 63, 157, 245.
constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
    return WithAlpha(ToColor({std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb)}), alpha);
}

constexpr Color Ink = Hex(0x3b2340);
constexpr float Seam = -146;                       // where the lid lies on the body
constexpr float LidDepth = 140, WideOpen = 1.75f;  // radians

// One look per tier, from Common upwards. The order matters, as Of picks by position.
constexpr std::array<ChestLook, 4> Looks{{
    {Hex(0xd0925a),
     Hex(0xa86a3a),
     Hex(0xe0a66c),
     Hex(0xbd7e48),
     Hex(0x9fb0c3),
     Hex(0x71839a),
     Hex(0x4d5b6e),
     {Hex(0xe0a66c), Hex(0xffd27a), Hex(0x9fb0c3)}},
    {Hex(0x3f9df5),
     Hex(0x2a74cf),
     Hex(0x66b8ff),
     Hex(0x3b8fe6),
     Hex(0xf2f6fb),
     Hex(0xb5c5d9),
     Hex(0xffd24a),
     {Hex(0x3f9df5), Hex(0x7ce3ff), Hex(0xffd24a)}},
    {Hex(0x9a62f2),
     Hex(0x6e3acb),
     Hex(0xb98aff),
     Hex(0x8b55e6),
     Hex(0xffd05a),
     Hex(0xe59a20),
     Hex(0xff6fb5),
     {Hex(0xb98aff), Hex(0xff6fb5), Hex(0xffd05a)}},
    {Hex(0xffb92e),
     Hex(0xec8a0c),
     Hex(0xffd75e),
     Hex(0xfbab1c),
     Hex(0xff5d86),
     Hex(0xcf3563),
     Hex(0x5fe6ee),
     {Hex(0xff5d86), Hex(0x5fe6ee), Hex(0xfff09a)}},
}};

// The sides lean in from 122 at the seam to 112 near the foot, and the lower corners are rounded.
VectorPainter& Body(VectorPainter& painter) {
    return painter.Begin({-122, Seam})
        .Line({122, Seam})
        .Curve({122, -80}, {118, -50}, {112, -18})
        .Curve({109, -4}, {100, 0}, {88, 0})
        .Line({-88, 0})
        .Curve({-100, 0}, {-109, -4}, {-112, -18})
        .Curve({-118, -50}, {-122, -80}, {-122, Seam})
        .Close();
}

// The more it is worth, the higher it is vaulted.
float LidHeight(int tier) { return tier == ChestTier::Common ? 68.0f : 92.0f; }

// Reaches 4 below the seam, so no gap shows between a closed lid and the body. A Common lid is
// lower with a broad flat top, 176 wide; the others have 104.
VectorPainter& Lid(VectorPainter& painter, int tier) {
    const float top = Seam - LidHeight(tier), shoulder = Seam - LidHeight(tier) * 0.55f;
    const float flat = tier == ChestTier::Common ? 88 : 52;
    return painter.Begin({-130, Seam + 4})
        .Curve({-134, shoulder}, {-flat - 34, top}, {-flat, top})
        .Line({flat, top})
        .Curve({flat + 34, top}, {134, shoulder}, {130, Seam + 4})
        .Close();
}

// A side of -1 mirrors the wing through the negative scale, so one set of feathers serves both.
void DrawWing(VectorPainter& painter, float side) {
    const auto kept = painter.Keep();
    painter.Move({side * 108, -108}).Scale({side * 1.25f, 1.25f});
    const std::array<std::pair<float, float>, 3> feathers{{{-8, 44}, {-32, 58}, {-56, 66}}};
    for (const auto& [angle, length] : feathers) {
        const auto feather = painter.Keep();
        painter.Turn(angle);
        // The feather starts slightly behind the pivot, so the roots overlap: one of length 66
        // reaches from about -6.6 to 88.4.
        painter.Ellipse({length * 0.62f, 0}, {length * 0.72f, 15});
        painter.Draw(Hex(0xffffff), Hex(0xffc9d8), 4);
    }
}

void DrawCrown(VectorPainter& painter, const ChestLook& look) {
    const auto kept = painter.Keep();
    // Sinks the crown 8 below the top of the lid. The lid is painted afterwards and hides its
    // foot.
    painter.Move({0, Seam - LidHeight(ChestTier::Mega) + 8});
    painter.Polygon({{-44, 0}, {-52, -44}, {-24, -22}, {0, -56}, {24, -22}, {52, -44}, {44, 0}});
    painter.Draw(Paint::Linear({0, -56}, {0, 0}, {{0, Hex(0xfff3a6)}, {1, Hex(0xffc02e)}}), Hex(0xe58a10), 5);
    for (const Vector2& tip : {Vector2(-52, -46), Vector2(0, -58), Vector2(52, -46)}) {
        painter.Circle(tip, 8);
        painter.Draw(look.Trim, look.TrimShade, 3);
    }
}

// On the lid's corners, like the ears of an owl.
void DrawHorn(VectorPainter& painter, const ChestLook& look, float side) {
    const auto kept = painter.Keep();
    // Mirrored for the left side, like the wings.
    painter.Move({side * 92, Seam - 62}).Scale({side, 1});
    painter.Begin({-26, 0}).Curve({-16, -30}, {2, -50}, {34, -58}).Curve({30, -30}, {26, -8}, {16, 18}).Close();
    painter.Draw(look.Trim, look.TrimShade, 5);
}

// The plate is centered on the seam, so it covers lid and body alike when the chest is closed. It
// has to be drawn after both.
void DrawEmblem(VectorPainter& painter, const ChestLook& look, int tier) {
    painter.Box({-29, Seam - 28, 58, 56}, tier == ChestTier::Common ? 14 : 26);
    painter.Draw(Paint::Linear({0, Seam - 28}, {0, Seam + 28}, {{0, look.Trim}, {1, look.TrimShade}}), look.TrimShade, 4);
    const Vector2 middle{0, Seam};
    switch (tier) {
        case ChestTier::Common:
            painter.Circle({0, Seam - 6}, 8).Box({-4, Seam - 4, 8, 19}, 3).Fill(look.Gem);
            break;
        case ChestTier::Rare:
            painter.Star(middle, 20, 5, 0.52f).Draw(look.Gem, Hex(0xe59a20), 3);
            break;
        case ChestTier::Epic:
            painter.Polygon({{-17, Seam - 6}, {-9, Seam - 16}, {9, Seam - 16}, {17, Seam - 6}, {0, Seam + 17}});
            painter.Draw(look.Gem, Hex(0xffffff, 0.85f), 3);
            break;
        // A heart, drawn as two curves from its lower tip to the notch and back.
        default:
            painter.Begin({0, Seam + 17})
                .Curve({-32, Seam - 2}, {-17, Seam - 24}, {0, Seam - 9})
                .Curve({17, Seam - 24}, {32, Seam - 2}, {0, Seam + 17})
                .Close();
            painter.Draw(look.Gem, Hex(0xffffff, 0.9f), 3);
    }
}

// Blinking and happy eyes are single strokes and return early. The others are open, and amazed
// ones are larger: 13.75 by 17.5 instead of 11 by 14.
void DrawEye(VectorPainter& painter, float x, ChestPose::Mood mood) {
    const Vector2 eye{x, -82};
    switch (mood) {
        case ChestPose::Mood::Blinking:
            return painter.Begin({x - 10, eye.y + 2})
                .Curve({x - 5, eye.y + 7}, {x + 5, eye.y + 7}, {x + 10, eye.y + 2})
                .Stroke(Ink, 6);
        case ChestPose::Mood::Happy:
            return painter.Begin({x - 12, eye.y + 5})
                .Curve({x - 7, eye.y - 11}, {x + 7, eye.y - 11}, {x + 12, eye.y + 5})
                .Stroke(Ink, 7);
        default:
            break;
    }
    const float size = mood == ChestPose::Mood::Amazed ? 1.25f : 1;
    painter.Ellipse(eye, Vector2(11, 14) * size).Fill(Ink);
    painter.Circle(eye + Vector2(-3, -5) * size, 4.5f * size).Fill(Color::White);
    painter.Circle(eye + Vector2(4, 5) * size, 2.2f * size).Fill(Hex(0xffffff, 0.8f));
}

void DrawFace(VectorPainter& painter, ChestPose::Mood mood) {
    for (const float side : {-1.0f, 1.0f}) {
        DrawEye(painter, side * 46, mood);
        painter.Ellipse({side * 72, -58}, {14, 9}).Fill(Hex(0xff6f8f, 0.45f));
    }
    const bool isOpen = mood == ChestPose::Mood::Happy || mood == ChestPose::Mood::Amazed;
    // Calm and blinking faces share the closed smile, so a blink changes nothing but the eyes.
    if (!isOpen) return painter.Begin({-15, -64}).Curve({-9, -51}, {9, -51}, {15, -64}).Stroke(Ink, 6);
    painter.Begin({-19, -68}).Curve({-19, -36}, {19, -36}, {19, -68}).Close();
    painter.Draw(Ink, Ink, 5);
    painter.Ellipse({0, -49}, {10, 6}).Fill(Hex(0xff7d93));
}

void DrawBody(VectorPainter& painter, const ChestLook& look, const ChestPose& pose) {
    // The outline is laid out three times, to fill, to clip and to stroke.
    Body(painter).Fill(Paint::Linear({0, Seam}, {0, 0}, {{0, look.Body}, {1, look.BodyShade}}));
    {
        const auto kept = painter.Keep();
        // Lets the bands and planks be plain boxes that run past the edges; the curved outline
        // trims them.
        Body(painter).Clip();
        if (pose.Tier == ChestTier::Common)  // planks
            for (const float y : {-98.0f, -50.0f}) painter.Begin({-130, y}).Line({130, y}).Stroke(look.BodyShade, 4);
        for (const float side : {-1.0f, 1.0f}) {
            painter.Box({side * 104 - 13, Seam, 26, 150}).Fill(look.Trim);
            // The shade lies on the outer edge of each band: the right one spans 91 to 117 and its
            // shade 109 to 117, the left one mirrors that.
            painter.Box({side * 104 - 13 + (side > 0 ? 18.0f : 0.0f), Seam, 8, 150}).Fill(look.TrimShade);
        }
        painter.Box({-130, -16, 260, 20}).Fill(look.TrimShade);
        painter.Box({-130, Seam, 260, 12}).Fill(Hex(0x000000, 0.16f));  // the lid's shadow
    }
    // Stroked after the clip has ended, or the outer half of the line would be cut off. It also
    // covers the ends of the bands.
    Body(painter).Stroke(Mix(look.BodyShade, Ink, 0.45f), 5);
    DrawFace(painter, pose.Face);
}

// Built like the body: fill, trimmed details, then the outline on top.
void DrawLid(VectorPainter& painter, const ChestLook& look, int tier) {
    const float top = Seam - LidHeight(tier);
    Lid(painter, tier).Fill(Paint::Linear({0, top}, {0, Seam}, {{0, look.Lid}, {1, look.LidShade}}));
    {
        const auto kept = painter.Keep();
        Lid(painter, tier).Clip();
        for (const float side : {-1.0f, 1.0f}) painter.Box({side * 104 - 13, top, 26, 110}).Fill(look.Trim);
        painter.Begin({-84, top + 17}).Line({40, top + 17}).Stroke(Hex(0xffffff, 0.4f), 9);
        painter.Begin({62, top + 17}).Line({66, top + 17}).Stroke(Hex(0xffffff, 0.4f), 9);
        painter.Box({-140, Seam - 14, 280, 20}).Fill(look.Trim);
        painter.Box({-140, Seam - 1, 280, 7}).Fill(look.TrimShade);
        if (tier == ChestTier::Rare)
            for (const float x : {-74.0f, -50.0f, 50.0f, 74.0f}) painter.Circle({x, Seam - 7}, 4).Fill(look.TrimShade);
    }
    Lid(painter, tier).Stroke(Mix(look.BodyShade, Ink, 0.45f), 5);
}

// The lid turns about hinges at the back. Its front edge rises and its vault tips away, until only a strip of that is left.
float LidRise(float lid) { return LidDepth * std::sin(lid * WideOpen); }
// A fully open lid has turned past upright, where the cosine is about -0.18 and would flip it
// over. The floor of 0.4 takes hold from about two thirds of the way.
float LidFlattening(float lid) { return std::max(std::cos(lid * WideOpen), 0.4f); }

// The lining of the raised lid, lit from below.
void DrawInside(VectorPainter& painter, const ChestLook& look, float lid) {
    // The lining spans from the seam to the raised front edge, which is about 138 higher when the
    // lid is fully open.
    const float edge = Seam - LidRise(lid);
    painter.Polygon({{-108, Seam + 4}, {-129, edge}, {129, edge}, {108, Seam + 4}});
    painter.Draw(look.LidShade, Mix(look.BodyShade, Ink, 0.45f), 5);
    // While the lid is hardly open, the margin of 16 would push the inner edge below the seam. At
    // 0.05 it rises by only 12, so the edge stays at the seam.
    const float top = std::min(edge + 16, Seam);
    painter.Polygon({{-93, Seam + 4}, {-110, top}, {110, top}, {93, Seam + 4}});
    const Color lining = Mix(look.BodyShade, Ink, 0.7f);
    painter.Fill(Paint::Radial({0, Seam + 30}, 170, {{0.25f, Hex(0xfff0a0)}, {0.5f, Hex(0xf59a3c)}, {0.9f, lining}}));
}

}  // namespace

// Tiers out of range take the nearest look: 0 gets that of Common, 9 that of Mega.
const ChestLook& ChestLook::Of(int tier) { return Looks[std::size_t(std::clamp(tier, ChestTier::Common, ChestTier::Mega) - 1)]; }

void DrawChest(VectorPainter& painter, const ChestPose& pose) {
    const ChestLook& look = ChestLook::Of(pose.Tier);
    // Works from the last step to the first: the seam is brought to the origin, the lid is
    // flattened there, and then it moves up to its new height. Flattening about the origin alone
    // would pull the lid towards the foot. A closed lid stays as it is.
    const auto raise = [&] { painter.Move({0, Seam - LidRise(pose.Lid)}).Scale({1, LidFlattening(pose.Lid)}).Move({0, -Seam}); };

    if (pose.Tier >= ChestTier::Mega)
        for (const float side : {-1.0f, 1.0f}) DrawWing(painter, side);
    // Has to come before the lid and the heap, which are seen in front of the lining.
    if (pose.Lid > 0) DrawInside(painter, look, pose.Lid);
    {
        // Keeps the raising to the lid and its ornaments; the heap and the body must not move with
        // it.
        const auto kept = painter.Keep();
        raise();
        if (pose.Tier == ChestTier::Epic)
            for (const float side : {-1.0f, 1.0f}) DrawHorn(painter, look, side);
        if (pose.Tier >= ChestTier::Mega) DrawCrown(painter, look);
        DrawLid(painter, look, pose.Tier);
    }
    // Lies between lid and body, so the body's front hides the lower part and the treasure seems
    // to be inside.
    if (pose.Heap > 0) ChestTreasure::DrawHeap(painter, {0, Seam}, pose.Tier, pose.Heap);
    DrawBody(painter, look, pose);
    {
        const auto kept = painter.Keep();
        // Raised again, since the first raising ended with its block. The emblem hangs on the lid
        // but has to be painted over the body.
        raise();
        DrawEmblem(painter, look, pose.Tier);
    }

    // A negative glint means none, since 0 is already the start of its way.
    if (pose.Flash <= 0 && pose.Glint < 0) return;
    const auto kept = painter.Keep();
    if (pose.Flash > 0) {
        // The body is whitened before the raising and the lid after it, so the flash covers both
        // even when the lid is up. A flash also leaves out the glint.
        Body(painter).Fill(Hex(0xffffff, pose.Flash));
        raise();
        Lid(painter, pose.Tier).Fill(Hex(0xffffff, pose.Flash));
        return;
    }
    // Pose gives a glint only at rest, with the lid closed, so the lid's outline needs no raising
    // here.
    Body(painter);
    Lid(painter, pose.Tier).Clip();
    // The glint crosses from left to right: at 0.5, x is 0 and the stripes pass over the middle.
    const float x = Mix(-220.0f, 220.0f, pose.Glint);
    // A broad stripe of 44 and a narrow one of 12, with a gap of 12 between them. Both lean 60 to
    // the right at the top.
    painter.Polygon({{x - 10, 10}, {x + 34, 10}, {x + 94, -250}, {x + 50, -250}}).Fill(Hex(0xffffff, 0.35f));
    painter.Polygon({{x + 46, 10}, {x + 58, 10}, {x + 118, -250}, {x + 106, -250}}).Fill(Hex(0xffffff, 0.35f));
}
