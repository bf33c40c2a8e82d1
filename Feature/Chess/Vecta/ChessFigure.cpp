/*
 * Draws a chess piece as a character with a face, from plain shapes in coordinates whose origin is
 * the middle of its foot and where up is negative y. Draw picks a palette, calls the function for
 * the type, and puts the face on top. Each of those functions lists overlapping parts for
 * DrawSolid, which strokes them all before it fills any, so that they merge into one body with one
 * outline. Trim and details are painted over that body afterwards.
 */
#include "Vecta/ChessFigure.h"

#include "Widgets/VectorPainter.h"

#include <functional>
#include <vector>

namespace {

// Visible widths outside the body, in the units of a square that is 100 wide.
constexpr float OutlineWidth = 4.5f, RimWidth = 2.4f;

struct Palette {
    Color Light, Shade, Outline, Ink, Trim;
    Color Rim = Color::Clear;  // around the outline, where that alone would sink into the board
};

// Splits 0xRRGGBB into bytes and makes it opaque: 0xffb938 gives 255, 185, 56.
constexpr Color Hex(unsigned rgb) { return ToColor({std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), 255}); }

// The theme matters to black pieces only. Just the black palette of the dark theme sets a rim; the
// others keep the clear one, which DrawSolid takes as none.
Palette PaletteOf(const ChessFigure& figure) {
    if (figure.Color == ChessPieceColor::White)
        return {Hex(0xffffff), Hex(0xdcd3f8), Hex(0x4a4180), Hex(0x3d356e), Hex(0xffb938)};
    if (figure.IsDarkTheme) return {Hex(0x352c70), Hex(0x1c1642), Hex(0x0a0818), Hex(0xffffff), Hex(0xff9a62), Hex(0xd9d2ff)};
    return {Hex(0x554aa8), Hex(0x312872), Hex(0x1a1440), Hex(0xffffff), Hex(0xff9a62)};
}

// Adds one part of a figure to the painter's present shape.
using Part = std::function<void(VectorPainter&)>;

// The outline runs around all parts together, not around each.
void DrawSolid(VectorPainter& painter, const Palette& palette, const std::vector<Part>& parts) {
    // Strokes all parts in one color. The width is doubled because a stroke lies half inside its
    // edge, where the fill later covers it: 4.5 is stroked as 9.
    const auto outline = [&](Color color, float width) {
        for (const auto& part : parts) {
            // Each part is called again for each pass, since it adds its shape to the painter
            // anew.
            part(painter);
            painter.Stroke(color, width * 2);
        }
    };
    const bool hasRim = palette.Rim.A > 0;
    // The rim goes first and reaches 5.7 from the edge. The outline then covers the inner 3.3,
    // which leaves a rim of 2.4.
    if (hasRim) outline(palette.Rim, OutlineWidth + RimWidth / 2);
    outline(palette.Outline, hasRim ? OutlineWidth - RimWidth / 2 : OutlineWidth);
    // One gradient in figure coordinates for all parts, so the shading runs across the whole body
    // and shows no seams where parts overlap.
    const Paint fill = Paint::Linear({-18, -80}, {16, 0}, {{0, palette.Light}, {0.45f, palette.Light}, {1, palette.Shade}});
    for (const auto& part : parts) {
        part(painter);
        painter.Fill(fill);
    }
}

Part Box(float left, float top, float width, float height, float radius) {
    // Captures by value, because the part is called after this function has returned.
    return [=](VectorPainter& painter) { painter.Box({left, top, width, height}, radius); };
}
Part Ball(float x, float y, float radius) {
    return [=](VectorPainter& painter) { painter.Circle({x, y}, radius); };
}
// Swings in from the foot to the neck.
Part Skirt(float footWidth, float neckWidth, float height) {
    // The foot is at -6, inside the base box that reaches from -13 to 0, so the lower edge never
    // shows.
    return [=](VectorPainter& painter) {
        const float foot = footWidth / 2, neck = neckWidth / 2;
        painter.Begin({-foot, -6})
            .Curve({-foot, -height * 0.45f}, {-neck, -height * 0.5f}, {-neck, -height})
            .Line({neck, -height})
            .Curve({neck, -height * 0.5f}, {foot, -height * 0.45f}, {foot, -6})
            .Close();
    };
}

// Repaints a part that DrawSolid has already drawn, this time in the trim color with an outline of
// its own.
void DrawTrim(VectorPainter& painter, const Palette& palette, const Part& part) {
    part(painter);
    painter.Draw(palette.Trim, palette.Outline, 3);
}

void DrawPawn(VectorPainter& painter, const Palette& palette) {
    // The head spans -69 to -31 and so overlaps the neck, which ends at -40. Parts must overlap
    // like this, or the outline would show between them.
    DrawSolid(painter, palette, {Box(-24, -13, 48, 13, 6), Skirt(38, 20, 40), Ball(0, -50, 19)});
}

void DrawRook(VectorPainter& painter, const Palette& palette) {
    // The three battlements are 13 wide with gaps of 6.5. They reach down to -56, well into the
    // band that starts at -64.
    DrawSolid(painter, palette,
              {Box(-28, -13, 56, 13, 6), Skirt(46, 38, 56), Box(-26, -64, 52, 16, 5), Box(-26, -76, 13, 20, 3.5f),
               Box(-6.5f, -76, 13, 20, 3.5f), Box(13, -76, 13, 20, 3.5f)});
}

void DrawKnight(VectorPainter& painter, const Palette& palette) {
    // The profile looks to the left. Kept in a variable because it serves as a body part and then
    // as the clip.
    const Part head = [](VectorPainter& p) {
        p.Begin({-19, -8})
            .Curve({-20, -24}, {-8, -30}, {-7, -39})
            .Curve({-14, -34}, {-21, -32}, {-26, -35})
            .Curve({-32, -38}, {-32, -46}, {-27, -51})
            .Curve({-21, -57}, {-20, -66}, {-12, -72})
            .Line({-9, -84})
            .Curve({-4, -84}, {0, -80}, {2, -76})
            .Curve({20, -72}, {27, -46}, {21, -8})
            .Close();
    };
    DrawSolid(painter, palette, {Box(-27, -13, 54, 13, 6), head});
    // Holds the painter's state until the end of the function, so that the clip doesn't cut off
    // the face, which is drawn next.
    const auto kept = painter.Keep();
    head(painter);
    // The mane's broad stroke follows the edge of the head. Clipping keeps it off the outline.
    painter.Clip();
    painter.Begin({2, -78}).Curve({23, -68}, {25, -40}, {20, -19}).Stroke(palette.Trim, 10);
    // A line just half a unit long, so that the stroke's width turns it into a dot.
    painter.Begin({-27, -43}).Line({-26.5f, -43}).Stroke(palette.Ink, 3.4f);
}

void DrawBishop(VectorPainter& painter, const Palette& palette) {
    const Part mitre = [](VectorPainter& p) {
        p.Begin({0, -81})
            .Curve({10, -76}, {22, -62}, {21, -50})
            .Curve({20, -36}, {10, -32}, {0, -32})
            .Curve({-10, -32}, {-20, -36}, {-21, -50})
            .Curve({-22, -62}, {-10, -76}, {0, -81})
            .Close();
    };
    // The mitre reaches down to -32, past the neck at -38, and the ball covers its tip.
    DrawSolid(painter, palette, {Box(-26, -13, 52, 13, 6), Skirt(40, 20, 38), mitre, Ball(0, -83, 5.5f)});
    // The slit in the mitre, in the outline's color.
    painter.Begin({15, -68}).Line({7, -60}).Stroke(palette.Outline, 4.5f);
}

void DrawQueen(VectorPainter& painter, const Palette& palette) {
    const Part crown = [](VectorPainter& p) {
        p.Polygon({{-18, -52}, {-29, -76}, {-14, -66}, {0, -83}, {14, -66}, {29, -76}, {18, -52}});
    };
    // The crown is in the list as well as in the trim below: here it joins the common outline,
    // there it gets its color.
    DrawSolid(painter, palette, {Box(-29, -13, 58, 13, 6), Skirt(46, 28, 40), Ball(0, -44, 20), crown});
    DrawTrim(painter, palette, crown);
    // The balls sit one or two units above the crown's points and cover them, so they must come
    // after the trim.
    for (const Vector2& tip : {Vector2(-29, -77), Vector2(0, -85), Vector2(29, -77)}) {
        painter.Circle(tip, 4.6f);
        painter.Draw(palette.Light, palette.Outline, 3);
    }
}

void DrawKing(VectorPainter& painter, const Palette& palette) {
    const Part crown = [](VectorPainter& p) {
        p.Begin({-19, -56}).Curve({-34, -74}, {-12, -82}, {0, -70}).Curve({12, -82}, {34, -74}, {19, -56}).Close();
    };
    // Together they form the cross. The post starts at -69, just below the dip of the crown at
    // -70, so the two stay joined.
    const Part post = Box(-3.6f, -93, 7.2f, 24, 2.5f), beam = Box(-10, -87.5f, 20, 7.2f, 2.5f);
    DrawSolid(painter, palette, {Box(-30, -13, 60, 13, 6), Skirt(48, 32, 42), Ball(0, -46, 21), crown, post, beam});
    DrawTrim(painter, palette, crown);
    // Filled after the crown, whose own outline would otherwise cross the foot of the post. Both
    // shapes are added first and share one fill.
    post(painter);
    beam(painter);
    painter.Fill(palette.Trim);
}

// Where the eyes are: the middle between them, and how far each is from it.
struct Face {
    Vector2 Middle;
    float Reach;
};
Face FaceOf(ChessPieceType type) {
    switch (type) {
        case ChessPieceType::Pawn:
            return {{0, -50}, 7};
        case ChessPieceType::Rook:
            return {{0, -35}, 8};
        case ChessPieceType::Knight:
            // A reach of 0 marks a face seen from the side: DrawFace then draws one eye and no
            // mouth.
            return {{-10, -58}, 0};
        case ChessPieceType::Bishop:
            return {{0, -48}, 7.5f};
        case ChessPieceType::Queen:
            return {{0, -41}, 8};
        case ChessPieceType::King:
            return {{0, -44}, 8.5f};
    }
    return {};
}

// Side is -1 for the left eye and 1 for the right one.
void DrawEye(VectorPainter& painter, const Palette& palette, ChessFigureMood mood, Vector2 at, float side) {
    // Offsets are multiplied by side where the two eyes mirror each other, so a positive x points
    // away from the nose.
    switch (mood) {
        case ChessFigureMood::Calm:
            painter.Ellipse(at, {3, 4}).Fill(palette.Ink);
            break;
        case ChessFigureMood::Worried:
            painter.Circle(at, 5.4f);
            painter.Draw(Color::White, palette.Outline, 2);
            painter.Circle(at + Vector2(0, 0.6f), 2.2f).Fill(palette.Outline);
            // The brow rises toward the middle: its outer end is 7 above the eye, its inner end
            // 10.
            painter.Begin(at + Vector2(side * 6, -7)).Line(at + Vector2(side * -2, -10)).Stroke(palette.Ink, 2.6f);
            break;
        case ChessFigureMood::Cross:
            // The point of the angle is on the inner side, so the two eyes look like > and <.
            painter.Begin(at + Vector2(side * 3.5f, -3.5f))
                .Line(at + Vector2(side * -2.5f, 0))
                .Line(at + Vector2(side * 3.5f, 3.5f));
            painter.Stroke(palette.Ink, 2.8f);
            break;
        case ChessFigureMood::Dizzy:
            // Two crossing strokes make an X, which needs no mirroring.
            painter.Begin(at - Vector2(3.6f)).Line(at + Vector2(3.6f)).Stroke(palette.Ink, 2.8f);
            painter.Begin(at + Vector2(-3.6f, 3.6f)).Line(at + Vector2(3.6f, -3.6f)).Stroke(palette.Ink, 2.8f);
            break;
    }
}

void DrawFace(VectorPainter& painter, const Palette& palette, const ChessFigure& figure) {
    const auto [middle, reach] = FaceOf(figure.Type);
    // Side -1 matches the knight, which looks to the left.
    if (reach == 0) return DrawEye(painter, palette, figure.Mood, middle, -1);
    DrawEye(painter, palette, figure.Mood, middle - Vector2(reach, 0), -1);
    DrawEye(painter, palette, figure.Mood, middle + Vector2(reach, 0), 1);
    // An open mouth, 10 below the eyes. Calm and cross faces have none.
    if (figure.Mood == ChessFigureMood::Worried || figure.Mood == ChessFigureMood::Dizzy)
        painter.Ellipse(middle + Vector2(0, 10), {2.6f, 3.2f}).Fill(palette.Ink);
}

}  // namespace

// The face must come last, or the body's fill would hide it.
void ChessFigure::Draw(VectorPainter& painter) const {
    const Palette palette = PaletteOf(*this);
    switch (Type) {
        case ChessPieceType::Pawn:
            DrawPawn(painter, palette);
            break;
        case ChessPieceType::Rook:
            DrawRook(painter, palette);
            break;
        case ChessPieceType::Knight:
            DrawKnight(painter, palette);
            break;
        case ChessPieceType::Bishop:
            DrawBishop(painter, palette);
            break;
        case ChessPieceType::Queen:
            DrawQueen(painter, palette);
            break;
        case ChessPieceType::King:
            DrawKing(painter, palette);
            break;
    }
    DrawFace(painter, palette, *this);
}
