/*
 * Draws into a picture's own pixels through a Cairo context. Moves, turns and scales act on what
 * is added after them, so they have to come before the shape they are meant for. Shape methods
 * extend the current path and return the painter for chaining; filling, stroking or clipping then
 * uses the path up. The pixels are not copied, so the picture must outlive the painter and keep
 * its buffer.
 */
#include "Widgets/VectorPainter.h"

#include "Display/Texture.h"
#include "Text/AppFonts.h"

#include <cmath>
#include <numbers>
#include <string>

#include <cairo/cairo.h>

namespace {

constexpr double Radians = std::numbers::pi / 180;

cairo_surface_t* SurfaceOf(const Picture& picture) {
    // Cairo wants a writable pointer even for a picture that is only read, as in DrawPicture. Rows
    // follow each other without gaps, 4 bytes for a pixel: a width of 10 gives a stride of 40. The
    // surface doesn't own these pixels.
    auto* pixels = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(picture.Pixels.data()));
    return cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, picture.Width, picture.Height, picture.Width * 4);
}

}  // namespace

Paint Paint::Linear(Vector2 from, Vector2 to, std::vector<Stop> stops) {
    Paint paint(Color::Clear);
    paint.Stops = std::move(stops);
    paint.From = from;
    paint.To = to;
    return paint;
}

Paint Paint::Radial(Vector2 centre, float radius, std::vector<Stop> stops) {
    // Use takes a positive radius as the sign of a radial gradient; the equal centres make its
    // rings concentric.
    Paint paint = Linear(centre, centre, std::move(stops));
    paint.Radius = radius;
    return paint;
}

VectorPainter::VectorPainter(Picture& picture) {
    cairo_surface_t* surface = SurfaceOf(picture);
    _context = cairo_create(surface);
    // The context holds a reference of its own, so the surface lives until the destructor releases
    // the context.
    cairo_surface_destroy(surface);
    cairo_set_line_cap(_context, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(_context, CAIRO_LINE_JOIN_ROUND);
}
VectorPainter::~VectorPainter() { cairo_destroy(_context); }

VectorPainter::Kept::Kept(cairo_t* context, float alpha) : _context(context), _alpha(alpha) {
    cairo_save(_context);
    // Drawing now goes to a layer of its own. At alpha 0.5, two overlapping shapes don't show
    // through each other, since the finished layer is blended once.
    if (_alpha < 1) cairo_push_group(_context);
}
VectorPainter::Kept::~Kept() {
    // The same test as in the constructor, so each pushed group is popped, and before the state
    // saved ahead of it is restored.
    if (_alpha < 1) {
        cairo_pop_group_to_source(_context);
        cairo_paint_with_alpha(_context, _alpha);
    }
    cairo_restore(_context);
}

VectorPainter& VectorPainter::Move(Vector2 by) {
    cairo_translate(_context, by.x, by.y);
    return *this;
}
VectorPainter& VectorPainter::Turn(float degrees) {
    cairo_rotate(_context, degrees * Radians);
    return *this;
}
// Nothing can be drawn at scale 0, and Cairo would stop working.
VectorPainter& VectorPainter::Scale(Vector2 factor) {
    // A factor of 0 becomes 0.0001, which keeps the matrix invertible. Larger negative factors
    // pass unchanged and mirror the drawing.
    const auto usable = [](float part) { return std::abs(part) < 1e-4f ? 1e-4 : double(part); };
    cairo_scale(_context, usable(factor.x), usable(factor.y));
    return *this;
}

VectorPainter& VectorPainter::Begin(Vector2 point) {
    cairo_move_to(_context, point.x, point.y);
    return *this;
}
VectorPainter& VectorPainter::Line(Vector2 to) {
    cairo_line_to(_context, to.x, to.y);
    return *this;
}
VectorPainter& VectorPainter::Curve(Vector2 handle1, Vector2 handle2, Vector2 to) {
    cairo_curve_to(_context, handle1.x, handle1.y, handle2.x, handle2.y, to.x, to.y);
    return *this;
}
VectorPainter& VectorPainter::Close() {
    cairo_close_path(_context);
    return *this;
}

VectorPainter& VectorPainter::Ellipse(Vector2 centre, Vector2 radii) {
    // The unit circle is stretched only while its path is built. Cairo keeps the finished points
    // when the transform is restored, so a later stroke has an even width instead of a stretched
    // one.
    const auto kept = Keep();
    Move(centre).Scale(radii);
    cairo_new_sub_path(_context);
    cairo_arc(_context, 0, 0, 1, 0, 2 * std::numbers::pi);
    return Close();
}

VectorPainter& VectorPainter::Arc(Vector2 centre, float radius, float fromDegrees, float toDegrees) {
    cairo_new_sub_path(_context);
    // The new sub-path keeps a line from being drawn from the previous point. Cairo raises an end
    // angle that is below the start by full turns: from 270 to 90 runs clockwise through 360 to
    // 450.
    cairo_arc(_context, centre.x, centre.y, std::max(radius, 0.0f), fromDegrees * Radians, toDegrees * Radians);
    return *this;
}

VectorPainter& VectorPainter::Box(const Rect& rect, float radius) {
    // At most half the shorter side: a 40 x 10 box with radius 8 gets 5, and its short ends become
    // half circles. Cairo joins each arc to the one before with a straight line, which draws the
    // sides.
    const double r = std::max(0.0f, std::min({radius, rect.Width / 2, rect.Height / 2}));
    const Vector2 min = rect.Min(), max = rect.Max();
    cairo_new_sub_path(_context);
    cairo_arc(_context, max.x - r, min.y + r, r, -90 * Radians, 0);
    cairo_arc(_context, max.x - r, max.y - r, r, 0, 90 * Radians);
    cairo_arc(_context, min.x + r, max.y - r, r, 90 * Radians, 180 * Radians);
    cairo_arc(_context, min.x + r, min.y + r, r, 180 * Radians, 270 * Radians);
    return Close();
}

VectorPainter& VectorPainter::Polygon(const std::vector<Vector2>& corners) {
    cairo_new_sub_path(_context);
    // With no current point after the new sub-path, the first Line only sets the start, so no
    // Begin is needed.
    for (const Vector2& corner : corners) Line(corner);
    return Close();
}

VectorPainter& VectorPainter::Star(Vector2 centre, float radius, int points, float waist) {
    std::vector<Vector2> corners;
    for (int i = 0; i < points * 2; ++i) {
        // Outer and inner corners alternate, beginning straight up. Five points give ten corners,
        // 36 degrees apart, the odd ones at radius * waist.
        const float angle = std::numbers::pi_v<float> * float(i) / float(points);
        const float reach = i % 2 == 0 ? radius : radius * waist;
        corners.push_back(centre + Vector2(std::sin(angle), -std::cos(angle)) * reach);
    }
    return Polygon(corners);
}

VectorPainter& VectorPainter::Text(std::string_view text, Vector2 middle, float size) {
    // A string_view need not end in a zero, which Cairo's text calls rely on.
    const std::string line(text);
    cairo_set_font_face(_context, AppFonts::Bold().get());
    cairo_set_font_size(_context, size);
    cairo_text_extents_t width;
    cairo_text_extents(_context, line.c_str(), &width);
    cairo_font_extents_t font;
    cairo_font_extents(_context, &font);
    // Begin sets the baseline. With an ascent of 16 and a descent of 4 it lies 6 below the middle,
    // so the line reaches 10 up and 10 down. The font's measures are used and not the text's, so
    // that labels with and without descenders sit at the same height.
    Begin({middle.x - float(width.x_advance) / 2, middle.y + float(font.ascent - font.descent) / 2});
    cairo_text_path(_context, line.c_str());
    return *this;
}

void VectorPainter::Use(const Paint& paint) {
    const Color first = paint.Stops.empty() ? Color::Clear : paint.Stops.front().Tint;
    // No stop means transparent, and a single one a solid color; a gradient needs two.
    if (paint.Stops.size() < 2) return cairo_set_source_rgba(_context, first.R, first.G, first.B, first.A);
    const Vector2 a = paint.From, b = paint.To;
    cairo_pattern_t* pattern = paint.Radius > 0 ? cairo_pattern_create_radial(a.x, a.y, 0, b.x, b.y, paint.Radius)
                                                : cairo_pattern_create_linear(a.x, a.y, b.x, b.y);
    for (const Paint::Stop& stop : paint.Stops)
        cairo_pattern_add_color_stop_rgba(pattern, stop.At, stop.Tint.R, stop.Tint.G, stop.Tint.B, stop.Tint.A);
    // The pattern is tied to the transform in force now, so a gradient's points are read in the
    // units valid at the time of filling, not when the shape was built. The context keeps its own
    // reference.
    cairo_set_source(_context, pattern);
    cairo_pattern_destroy(pattern);
}

void VectorPainter::Fill(const Paint& paint) {
    Use(paint);
    cairo_fill(_context);
}

void VectorPainter::Stroke(const Paint& paint, float width) {
    Use(paint);
    cairo_set_line_width(_context, std::max(width, 0.0f));
    cairo_stroke(_context);
}

void VectorPainter::Draw(const Paint& fill, const Paint& stroke, float width) {
    Use(fill);
    // Keeps the path for the stroke, which comes second and covers the inner half of its width
    // over the fill.
    cairo_fill_preserve(_context);
    Stroke(stroke, width);
}

// A clip can only narrow the one before; to widen it again, leave the Keep in which it was set.
void VectorPainter::Clip() { cairo_clip(_context); }

void VectorPainter::DrawPicture(const Picture& picture, const Rect& place) {
    if (picture.Pixels.empty()) return;
    // On return this also puts back the earlier source, so the context no longer refers to the
    // picture's pixels, which may be gone by the next drawing.
    const auto kept = Keep();
    Move(place.Min()).Scale(place.Size() / Vector2(picture.Width, picture.Height));
    cairo_surface_t* surface = SurfaceOf(picture);
    cairo_set_source_surface(_context, surface, 0, 0);
    cairo_paint(_context);
    cairo_surface_destroy(surface);
}
