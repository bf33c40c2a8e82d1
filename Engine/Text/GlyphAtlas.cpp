/*
 * Draws a glyph once for each distinct key with Cairo and copies its picture into a page texture.
 * Find is the way in: on a miss it runs Draw, which renders into a picture of its own, asks Pack
 * for room and copies it there. Pack fills only the last page. Clear starts over with a first page
 * that holds the white spot, so pictures and page numbers handed out before no longer count; Grow
 * does the same with pages twice as large.
 */
#include "Text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

#include <pango/pangocairo.h>

namespace {

constexpr int Border = 1;  // room for the soft edge of a letter, which may reach beyond its measured ink
constexpr int Gap = 1;     // keeps neighbours apart when a page is drawn smoothed

struct CairoDeleter {
    void operator()(cairo_t* context) const { cairo_destroy(context); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_font_options_t* options) const { cairo_font_options_destroy(options); }
};
template <class T>
using Owned = std::unique_ptr<T, CairoDeleter>;

// A scaled font is bound to the transformation it was made with. Copying its face, matrix and
// options instead lets Cairo build one for this context's scale, with the same hinting settings.
void SetFont(cairo_t* context, PangoFont* font) {
    cairo_scaled_font_t* scaled = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(font));
    cairo_matrix_t matrix;
    cairo_scaled_font_get_font_matrix(scaled, &matrix);
    const Owned<cairo_font_options_t> options(cairo_font_options_create());
    cairo_scaled_font_get_font_options(scaled, options.get());
    cairo_set_font_face(context, cairo_scaled_font_get_font_face(scaled));
    cairo_set_font_matrix(context, &matrix);
    cairo_set_font_options(context, options.get());
}

// Three passes of a running mean look like a soft shadow. The picture is white, so that alpha tells everything.
void Blur(Picture& picture, int radius) {
    // A copy of the alphas, because the results overwrite the pixels that later means still need.
    std::vector<int> line;
    const auto blurLine = [&](std::uint32_t* start, int step, int count) {
        line.resize(std::size_t(count));
        for (int i = 0; i < count; ++i) line[i] = int(start[i * step] >> 24);
        int sum = 0;
        // Starts before the first pixel, so that the window is filled when writing begins. Places
        // beyond the ends count as 0: with radius 1, the alphas 0 0 255 0 0 become 0 85 85 85 0.
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[i + radius];
            if (i - radius > 0) sum -= line[i - radius - 1];
            if (i >= 0) start[i * step] = std::uint32_t(sum / (2 * radius + 1)) * 0x01010101;
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < picture.Height; ++y) blurLine(&picture.At(0, y), 1, picture.Width);
        for (int x = 0; x < picture.Width; ++x) blurLine(&picture.At(x, 0), picture.Width, picture.Height);
    }
}

}  // namespace

std::size_t GlyphAtlas::KeyHash::operator()(const GlyphKey& key) const {
    std::size_t hash = std::hash<PangoFont*>()(key.Font);
    // Three numbers share one word: fraction 3, growth 2 and softness 1 give 3 + 16 + 65536 =
    // 65555. An overlap merely costs a collision, since equality compares the fields themselves.
    for (const std::size_t part : {std::size_t(key.Glyph), std::hash<float>()(key.Scale),
                                   std::size_t(key.Fraction + key.Growth * 8 + key.Softness * 65536)})
        hash = (hash ^ part) * 0x9e3779b97f4a7c15ULL ^ (hash >> 29);
    return hash;
}

GlyphAtlas::GlyphAtlas() { Clear(); }
GlyphAtlas::~GlyphAtlas() {
    for (PangoFont* font : _fonts) g_object_unref(font);
}

void GlyphAtlas::Clear() {
    for (PangoFont* font : _fonts) g_object_unref(font);
    _fonts.clear();
    _glyphs.clear();
    _pages.clear();
    _x = _y = _rowHeight = 0;
    constexpr int spot = 4;
    const GlyphPicture packed = Pack(spot + Border, spot + Border);
    for (int y = 0; y < spot; ++y)
        for (int x = 0; x < spot; ++x)
            _pages[0]->GetPicture().At(int(packed.Source.X) + x, int(packed.Source.Y) + y) = 0xffffffff;
    _solid = packed;
    // Only the inner 2 by 2 of the 4 by 4 white pixels is used, so that smoothing reads nothing
    // but white at its edges.
    _solid.Source = {packed.Source.X + 1, packed.Source.Y + 1, spot - 2, spot - 2};
}

bool GlyphAtlas::Grow() {
    // Pages go from 512 to 1024 to 2048 pixels. At the last size nothing is cleared.
    if (_pageSize == LargestPageSize) return false;
    _pageSize *= 2;
    Clear();
    return true;
}

// The reference holds while further glyphs are added, as the map doesn't move its entries, but not
// beyond Clear. Blank glyphs are remembered too.
const GlyphPicture& GlyphAtlas::Find(const GlyphKey& key) {
    const auto found = _glyphs.find(key);
    if (found != _glyphs.end()) return found->second;
    if (std::ranges::find(_fonts, key.Font) == _fonts.end()) _fonts.push_back(static_cast<PangoFont*>(g_object_ref(key.Font)));
    return _glyphs.emplace(key, Draw(key)).first->second;
}

GlyphPicture GlyphAtlas::Draw(const GlyphKey& key) {
    PangoRectangle ink;
    pango_font_get_glyph_extents(key.Font, key.Glyph, &ink, nullptr);
    if (ink.width <= 0 || ink.height <= 0) return {};

    const double growth = key.Growth / 4.0;
    // Each of the three blur passes spreads the ink by the radius. Growth 6 and softness 2 give 2
    // + 6 + 1 = 9 pixels on each side.
    const int reach = int(std::ceil(std::max(growth, 0.0))) + key.Softness * 3 + Border;
    const auto pixels = [&](int units) { return double(units) / PANGO_SCALE * key.Scale; };
    const int left = int(std::floor(pixels(ink.x))) - reach;
    const int top = int(std::floor(pixels(ink.y))) - reach;
    // The shift by quarters moves the ink to the right, so only this side needs room for it.
    const int right = int(std::ceil(pixels(ink.x + ink.width) + key.Fraction / 4.0)) + reach;
    const int bottom = int(std::ceil(pixels(ink.y + ink.height))) + reach;

    // A larger glyph is cut off at the right and at the bottom, which keeps pages within the
    // largest size.
    Picture image(std::min(right - left, LargestPageSize), std::min(bottom - top, LargestPageSize));
    const Owned<cairo_surface_t> surface(cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(image.Pixels.data()), CAIRO_FORMAT_ARGB32, image.Width, image.Height, image.Width * 4));
    const Owned<cairo_t> context(cairo_create(surface.get()));
    // Set before the scale, so that this shift counts in pixels and not in layout units.
    cairo_translate(context.get(), -left + key.Fraction / 4.0, -top);
    cairo_scale(context.get(), key.Scale, key.Scale);
    SetFont(context.get(), key.Font);
    cairo_set_source_rgb(context.get(), 1, 1, 1);
    const cairo_glyph_t glyph{key.Glyph, 0, 0};
    if (key.Growth == 0 && key.Softness == 0) {
        cairo_show_glyphs(context.get(), &glyph, 1);
    } else {
        // A path has no colors, so grown and blurred glyphs come out in plain white.
        cairo_glyph_path(context.get(), &glyph, 1);
        cairo_fill_preserve(context.get());
        cairo_set_line_join(context.get(), CAIRO_LINE_JOIN_ROUND);
        // Half of a stroke lies on either side of the outline, hence twice the growth; the
        // division undoes the context's scale. With negative growth the stroke erases, and its
        // inner half makes the letter thinner.
        cairo_set_line_width(context.get(), 2 * std::abs(growth) / key.Scale);
        if (growth < 0) cairo_set_operator(context.get(), CAIRO_OPERATOR_DEST_OUT);
        if (growth != 0) cairo_stroke(context.get());
    }
    // Cairo must have finished its drawing before the pixels are read directly.
    cairo_surface_flush(surface.get());
    if (key.Softness > 0) Blur(image, key.Softness);

    GlyphPicture packed = Pack(image.Width, image.Height);
    packed.Offset = {left, top};
    // White with premultiplied alpha has four equal bytes, such as 0x80808080; a pixel like
    // 0x80800000 shows a color.
    packed.IsColored = std::ranges::any_of(image.Pixels, [](std::uint32_t pixel) { return pixel != (pixel >> 24) * 0x01010101; });
    Texture& page = *_pages[std::size_t(packed.Page)];
    for (int y = 0; y < image.Height; ++y)
        std::copy_n(&image.At(0, y), image.Width, &page.GetPicture().At(int(packed.Source.X), int(packed.Source.Y) + y));
    page.AreaChanged({int(packed.Source.X), int(packed.Source.Y), image.Width, image.Height});
    return packed;
}

// Rows from left to right, top to bottom: glyphs of one text are about equally high.
GlyphPicture GlyphAtlas::Pack(int width, int height) {
    // Without a page the size is 0, which forces the first one below.
    const int size = _pages.empty() ? 0 : _pages.back()->Width();
    if (_x + width > size) {
        _x = 0;
        _y += _rowHeight + Gap;
        _rowHeight = 0;
    }
    if (width > size || _y + height > size) {
        // A picture larger than the usual page gets a page of its own size, and later ones go on
        // filling that.
        const int side = std::max({_pageSize, width, height});
        _pages.push_back(std::make_shared<Texture>(Picture(side, side)));
        _pages.back()->Name = "Glyphs";
        _x = _y = _rowHeight = 0;
    }
    GlyphPicture packed;
    packed.Page = int(_pages.size()) - 1;
    packed.Source = {float(_x), float(_y), float(width), float(height)};
    _x += width + Gap;
    _rowHeight = std::max(_rowHeight, height);
    return packed;
}
