/*
 * Turns styled text into positioned glyphs and those into textured quads. Layout looks in the
 * cache and otherwise lets Fit choose a size and Make run Pango, which yields a TextLayout in
 * layout units that doesn't depend on the drawing scale. Draw takes such a layout at a given
 * scale, fetches glyph pictures from the atlas and stacks shadow, outline and face. Trim empties
 * an atlas that has grown too far and raises _edition, since quads made before then point at
 * pictures that are gone.
 */
#include "Text/TextEngine.h"

#include "Logging/Log.h"
#include "Text/AppFonts.h"
#include "Text/GlyphAtlas.h"
#include "Text/RichText.h"
#include "Text/Trimmed.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <set>
#include <unordered_map>
#include <utility>

#include <fmt/format.h>
#include <pango/pangocairo.h>

namespace {

// For each of the two rounds, so up to twice as many are held.
constexpr std::size_t KeptLayouts = 2000;
constexpr std::size_t KeptPages = 3;

// Our face has a light, a middle and a bold cut; the light one is too thin to read at arm's length.
constexpr const char* ReadingFace = "Quicksand Medium,Noto Sans";
constexpr const char* BoldFace = "Quicksand,Noto Sans";

// Pango counts in 1024ths, so 1.5 becomes 1536. The clamp keeps the product within an int, for
// infinite lengths too.
int ToPango(float length) { return int(std::lround(std::clamp(length, -1e5f, 1e5f) * PANGO_SCALE)); }
float FromPango(int units) { return float(units) / PANGO_SCALE; }

struct GObjectDeleter {
    void operator()(void* object) const { g_object_unref(object); }
};

// Pango's attributes for the runs of a text.
class Attributes {
public:
    Attributes() : _list(pango_attr_list_new()) {}
    Attributes(const Attributes&) = delete;
    Attributes& operator=(const Attributes&) = delete;
    ~Attributes() { pango_attr_list_unref(_list); }

    // Takes over the attribute. The range is in bytes, and G_MAXUINT as its end means up to the
    // end of the text.
    void Add(PangoAttribute* attribute, std::size_t start, std::size_t end) {
        attribute->start_index = guint(start);
        attribute->end_index = guint(end);
        pango_attr_list_insert(_list, attribute);
    }
    PangoAttrList* Get() const { return _list; }

private:
    PangoAttrList* _list;
};

// A bold tag never makes a text lighter: 400 becomes 700, but 900 stays.
int WeightOf(const TextStyle& style, const RichTextRun& run) { return run.Bold ? std::max(style.Weight, 700) : style.Weight; }
bool IsForReading(int weight) { return weight < 600; }

// The pointer may lead into the style's own string, so it is good only as long as the style is.
const char* FacesOf(const TextStyle& style, const RichTextRun& run) {
    if (!style.Family.empty()) return style.Family.c_str();
    return IsForReading(WeightOf(style, run)) ? ReadingFace : BoldFace;
}

void AddFont(Attributes& attributes, const TextStyle& style, const RichTextRun& run, float size, std::size_t end) {
    const int weight = WeightOf(style, run);
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, FacesOf(style, run));
    // Our own faces are asked for in two weights only: 500 becomes 400 and 600 becomes 700. A
    // family named by the style gets its weight unchanged.
    pango_font_description_set_weight(font, PangoWeight(style.Family.empty() ? (IsForReading(weight) ? 400 : 700) : weight));
    pango_font_description_set_style(font, run.Italic || style.Italic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
    // An absolute size doesn't go through the font map's resolution. At least 1, so that a tiny
    // size doesn't become 0.
    pango_font_description_set_absolute_size(font, std::max(1, ToPango(run.Size.value_or(size))));
    // The attribute copies the description, which is why it is freed here.
    attributes.Add(pango_attr_font_desc_new(font), run.Start, end);
    pango_font_description_free(font);
}

void AddTint(Attributes& attributes, Color tint, std::size_t start, std::size_t end) {
    const auto wide = [](float part) { return guint16(std::lround(std::clamp(part, 0.0f, 1.0f) * 65535)); };
    attributes.Add(pango_attr_foreground_new(wide(tint.R), wide(tint.G), wide(tint.B)), start, end);
    // Pango's alpha starts at 1, so a fully clear tint comes back as 1/65535, which can't be seen.
    attributes.Add(pango_attr_foreground_alpha_new(std::max<guint16>(1, wide(tint.A))), start, end);
}

void AddWordSpacing(Attributes& attributes, const std::string& text, const TextStyle& style) {
    // The attribute on a blank takes the place of the general letter spacing instead of adding to
    // it, so it carries the sum of both. It has to be added after the general one.
    for (std::size_t blank = text.find(' '); blank != std::string::npos; blank = text.find(' ', blank + 1))
        attributes.Add(pango_attr_letter_spacing_new(ToPango(style.LetterSpacing + style.WordSpacing)), blank, blank + 1);
}

// Pango shapes all the rest of a word again for each line that it breaks off, so the cost grows with the square of the word's
// length. An attribute that changes nothing cuts very long words into pieces that are shaped apart.
void SplitLongWords(Attributes& attributes, const std::string& text) {
    constexpr std::size_t longestPiece = 256;  // bytes
    for (std::size_t start = 0, at = 0; at < text.size(); ++at) {
        // In UTF-8 the later bytes of a character look like 10xxxxxx; a cut there would split the
        // character. A word of 600 plain letters is cut at 256 and 512.
        const bool beginsCharacter = (text[at] & 0xC0) != 0x80;
        if (text[at] == ' ') start = at;
        if (at - start < longestPiece || !beginsCharacter) continue;
        if (g_unichar_ismark(g_utf8_get_char(&text[at]))) continue;  // an accent stays with its letter
        attributes.Add(pango_attr_fallback_new(TRUE), start, at);
        start = at;
    }
}

// What Pango told of a run and doesn't belong to its font.
struct RunLook {
    std::optional<Color> Tint;
    bool Underlined = false, Struck = false;

    explicit RunLook(const PangoItem* item) {
        // Collected apart and applied at the end, because alpha may come before or after the color
        // in the list.
        float alpha = 1;
        for (const GSList* entry = item->analysis.extra_attrs; entry; entry = entry->next) {
            auto* attribute = static_cast<PangoAttribute*>(entry->data);
            const auto whole = [&] { return reinterpret_cast<PangoAttrInt*>(attribute)->value; };
            switch (attribute->klass->type) {
                case PANGO_ATTR_FOREGROUND: {
                    const PangoColor color = reinterpret_cast<PangoAttrColor*>(attribute)->color;
                    Tint = Color{float(color.red) / 65535, float(color.green) / 65535, float(color.blue) / 65535, 1};
                    break;
                }
                case PANGO_ATTR_FOREGROUND_ALPHA:
                    alpha = float(whole()) / 65535;
                    break;
                case PANGO_ATTR_UNDERLINE:
                    Underlined = whole() != PANGO_UNDERLINE_NONE;
                    break;
                case PANGO_ATTR_STRIKETHROUGH:
                    Struck = whole() != 0;
                    break;
                default:
                    break;
            }
        }
        // An alpha without a color is dropped, as there is no tint to carry it.
        if (Tint) Tint->A = alpha;
    }
};

// Tells once of each face that the app doesn't have, and of each character that is in none of its fonts.
class MissingLetters {
public:
    // As Pango takes them: separated by commas.
    void CheckFaces(std::string_view names) {
        if (_checkedFaces.contains(names)) return;
        // Remembered by the whole list, so that the fonts are searched only once for it and not
        // for every run.
        _checkedFaces.emplace(names);
        // The end of the names counts as a last comma: "A, B" gives "A" and then, trimmed, "B".
        // The step past the end stops the loop.
        for (std::size_t start = 0; start <= names.size();) {
            const std::size_t end = std::min(names.find(',', start), names.size());
            const std::string name(Trimmed(names.substr(start, end - start)));
            if (AppFonts::FileOf(name).empty())
                Log::Engine().Error("The app has no font \"" + name + "\". Its texts are in another one.");
            start = end + 1;
        }
    }

    void Add(std::uint32_t character) {
        if (!_characters.insert(character).second) return;
        // The longest that GLib writes for a character; it adds no terminating zero, hence the
        // length below.
        char letter[6];
        const int length = g_unichar_to_utf8(character, letter);
        _new += fmt::format(" {} (U+{:04X})", std::string_view(letter, std::size_t(length)), character);
    }
    void TellOfNew() {
        // Taking the text out empties it, while _characters still knows the letters and keeps them
        // from being reported again.
        if (!_new.empty()) Log::Engine().Warning("The app's fonts don't have" + std::exchange(_new, {}));
    }

private:
    std::set<std::string, std::less<>> _checkedFaces;
    std::set<std::uint32_t> _characters;
    std::string _new;
};

// The room is negative when a line is wider than its box; a centered line then sticks out equally
// on both sides.
float AlignmentShift(TextAlignment alignment, float room) {
    if (alignment == TextAlignment::Left) return 0;
    return alignment == TextAlignment::Right ? room : room / 2;
}

void AppendBytes(std::string& key, const auto& value) { key.append(reinterpret_cast<const char*>(&value), sizeof value); }

// Must hold everything in the style that Fit and Make read: two texts that differ only in
// something left out would share one layout. The zero byte separates text and family; what follows
// has a fixed length and needs no separator.
std::string LayoutKey(std::string_view text, const TextStyle& style, Vector2 box) {
    std::string key;
    key.reserve(text.size() + style.Family.size() + 64);
    key += text;
    key += '\0';
    key += style.Family;
    const TextSizeLimits limits = style.AutoSize.value_or(TextSizeLimits{});
    for (const float value : {style.Size, style.LetterSpacing, style.WordSpacing, style.LineSpacing, style.HorizontalScale,
                              limits.Min, limits.Max, box.x, box.y})
        AppendBytes(key, value);
    AppendBytes(key, style.Weight);
    for (const int value : {int(style.Italic), int(style.RichText), int(style.Wraps), int(style.BreaksWords), int(style.Overflow),
                            int(style.Alignment)})
        key += char(value);
    return key;
}

}  // namespace

// The text shaper's own objects, and the layouts of the last texts asked for: those of the present and of the last round.
struct TextEngine::Shaper {
    std::shared_ptr<PangoFontMap> Fonts = AppFonts::NewMap();
    // Declared after Fonts, so it is created from a finished font map and released before it.
    std::unique_ptr<PangoContext, GObjectDeleter> Context;
    std::unordered_map<std::string, std::shared_ptr<const TextLayout>> Recent, Older;
    std::size_t LayoutsMade = 0;
    MissingLetters Missing;

    Shaper() {
        // At 72 dots per inch a point is as long as a unit.
        pango_cairo_font_map_set_resolution(PANGO_CAIRO_FONT_MAP(Fonts.get()), 72);
        Context.reset(pango_font_map_create_context(Fonts.get()));
        // Without hinting a text is equally wide at every scale.
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        pango_cairo_context_set_font_options(Context.get(), options);
        cairo_font_options_destroy(options);
        // Otherwise Pango would round the letters to whole units, and small texts would be spaced
        // unevenly.
        pango_context_set_round_glyph_positions(Context.get(), FALSE);
    }

    std::shared_ptr<const TextLayout> Fit(std::string_view text, const TextStyle& style, Vector2 box);
    std::shared_ptr<const TextLayout> Make(std::string_view text, const TextStyle& style, float size, Vector2 box);
};

TextEngine::TextEngine(const std::string& fontFolder) : _atlas(std::make_unique<GlyphAtlas>()) {
    // Must come before the Shaper, which makes its font map from the loaded fonts as it is
    // constructed.
    AppFonts::Load(fontFolder);
    _shaper = std::make_unique<Shaper>();
}
TextEngine::~TextEngine() = default;

std::shared_ptr<const TextLayout> TextEngine::Layout(std::string_view text, const TextStyle& style, Vector2 box) {
    std::string key = LayoutKey(text, style, box);
    const auto recent = _shaper->Recent.find(key);
    if (recent != _shaper->Recent.end()) return recent->second;

    // A full round becomes the older one, and what was in the older one is dropped. Layouts still
    // in use elsewhere live on through their shared pointers.
    if (_shaper->Recent.size() >= KeptLayouts) {
        _shaper->Older = std::move(_shaper->Recent);
        _shaper->Recent.clear();
    }
    const auto older = _shaper->Older.find(key);
    // What is found in the older round moves on into the recent one, so a text that is asked for
    // regularly is not laid out again.
    auto layout = older != _shaper->Older.end() ? older->second : _shaper->Fit(text, style, box);
    _shaper->Recent.emplace(std::move(key), layout);
    return layout;
}

std::size_t TextEngine::LayoutsMade() const { return _shaper->LayoutsMade; }

// Sizes between the limits are tried in halves of a unit.
std::shared_ptr<const TextLayout> TextEngine::Shaper::Fit(std::string_view text, const TextStyle& style, Vector2 box) {
    if (!style.AutoSize) return Make(text, style, style.Size, box);
    TextStyle whole = style;
    // Cut or shortened text would seem to fit at every size, so the trials measure the full text.
    whole.Overflow = TextOverflow::Visible;
    const auto fits = [&](int halves) {
        const Vector2 size = Make(text, whole, float(halves) / 2, box)->Size();
        return size.x <= box.x + 0.01f && size.y <= box.y + 0.01f;
    };
    // Counted in halves, and never below size 1. If the upper limit is below the lower one, the
    // lower one holds.
    int low = std::max(2, int(std::ceil(style.AutoSize->Min * 2)));
    int high = std::max(low, int(std::floor(style.AutoSize->Max * 2)));
    while (low < high) {
        // Rounds up, since with low 4 and high 5 a middle of 4 would repeat forever. Limits of 10
        // and 12 give 20 to 24 halves: if 22 fits and 23 doesn't, the size is 11.
        const int middle = (low + high + 1) / 2;
        if (fits(middle))
            low = middle;
        else
            high = middle - 1;
    }
    // The lowest size was not necessarily tried: a text that doesn't fit even there is made at
    // that size, with the overflow that the style asks for.
    return Make(text, style, float(low) / 2, box);
}

std::shared_ptr<const TextLayout> TextEngine::Shaper::Make(std::string_view text, const TextStyle& style, float size,
                                                           Vector2 box) {
    // Per cent in size tags refer to the size being tried, so they shrink along with it.
    RichText rich = style.RichText ? RichText::Parse(text, size) : RichText::Verbatim(text);
    const std::string& plain = rich.Plain;
    const float stretch = style.HorizontalScale > 0 ? style.HorizontalScale : 1;

    // Counts each trial of Fit as well.
    ++LayoutsMade;
    Attributes attributes;
    SplitLongWords(attributes, plain);
    // Pango would otherwise put a hyphen where it breaks inside a word, which isn't in the text.
    attributes.Add(pango_attr_insert_hyphens_new(FALSE), 0, G_MAXUINT);
    if (style.LetterSpacing != 0) attributes.Add(pango_attr_letter_spacing_new(ToPango(style.LetterSpacing)), 0, plain.size());
    if (style.WordSpacing != 0) AddWordSpacing(attributes, plain, style);
    for (std::size_t i = 0; i < rich.Runs.size(); ++i) {
        const RichTextRun& run = rich.Runs[i];
        const std::size_t end = i + 1 < rich.Runs.size() ? rich.Runs[i + 1].Start : G_MAXUINT;
        Missing.CheckFaces(FacesOf(style, run));
        AddFont(attributes, style, run, size, end);
        if (run.Tint) AddTint(attributes, *run.Tint, run.Start, end);
        if (run.Underlined) attributes.Add(pango_attr_underline_new(PANGO_UNDERLINE_SINGLE), run.Start, end);
        if (run.Struck) attributes.Add(pango_attr_strikethrough_new(TRUE), run.Start, end);
    }

    const std::shared_ptr<TextLayout> result(new TextLayout);
    // The result keeps Pango's layout: CaretAt asks it for positions, and the fonts in _glyphs are
    // borrowed from its runs.
    PangoLayout* layout = result->_layout = pango_layout_new(Context.get());
    pango_layout_set_text(layout, plain.data(), int(plain.size()));
    pango_layout_set_attributes(layout, attributes.Get());
    pango_layout_set_spacing(layout, ToPango(style.LineSpacing));
    const bool ellipsis = style.Overflow == TextOverflow::Ellipsis;
    if (std::isfinite(box.x) && (style.Wraps || ellipsis)) {
        // Pango knows nothing of the stretch, so a box of 200 at stretch 2 is 100 wide to it. The
        // extra unit keeps rounding from wrapping a text that is exactly as wide as its box.
        pango_layout_set_width(layout, ToPango(std::max(0.0f, box.x) / stretch) + 1);
        pango_layout_set_wrap(layout, style.BreaksWords ? PANGO_WRAP_WORD_CHAR : PANGO_WRAP_WORD);
    }
    if (ellipsis) {
        pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
        // A negative height counts lines for each paragraph, here one; a positive one is a length.
        // A box without a bottom gets the largest length there is.
        if (!style.Wraps)
            pango_layout_set_height(layout, -1);
        else
            pango_layout_set_height(layout, std::isfinite(box.y) ? ToPango(std::max(0.0f, box.y)) : G_MAXINT);
    }

    result->_text = plain;
    result->_fontSize = size;
    result->_horizontalScale = stretch;
    PangoRectangle whole;
    pango_layout_get_extents(layout, nullptr, &whole);
    // Without a limit, lines are aligned within the widest of them.
    const float boxWidth = std::isfinite(box.x) ? box.x : FromPango(whole.width) * stretch;
    result->_box = {boxWidth, box.y};
    result->_alignment = style.Alignment;
    result->_wraps = style.Wraps || ellipsis;
    result->_isWrapped = pango_layout_is_wrapped(layout) || pango_layout_is_ellipsized(layout);
    result->_dependsOnHeight = style.Overflow != TextOverflow::Visible;

    PangoLayoutIter* at = pango_layout_get_iter(layout);
    Vector2 start{0, 0};
    do {
        PangoLayoutLine* line = pango_layout_iter_get_line_readonly(at);
        PangoRectangle extents;
        pango_layout_iter_get_line_extents(at, nullptr, &extents);
        const float top = FromPango(extents.y), height = FromPango(extents.height), width = FromPango(extents.width) * stretch;
        // Stops at the first line that ends below the box. The first line always stays, so a
        // layout has at least one.
        if (style.Overflow == TextOverflow::Truncate && !result->_lines.empty() && top + height > box.y + 0.01f) break;
        // Pango's layout stays left-aligned; the shift is made here, from the stretched width. The
        // pen starts on the baseline, not at the top of the line.
        start = {AlignmentShift(style.Alignment, boxWidth - width), FromPango(pango_layout_iter_get_baseline(at))};
        result->_lines.push_back({std::size_t(line->start_index), std::size_t(line->start_index + line->length),
                                  Rect{start.x, top, width, height}, start.y});
        result->_size = {std::max(result->_size.x, width), top + height};

        Vector2 pen = start;
        for (const GSList* entry = line->runs; entry; entry = entry->next) {
            const auto* run = static_cast<const PangoGlyphItem*>(entry->data);
            PangoFont* font = run->item->analysis.font;
            const RunLook look(run->item);
            const float runStart = pen.x;
            for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
                const PangoGlyphInfo& glyph = run->glyphs->glyphs[i];
                // A run's own offset counts upwards while y goes down here, hence the minus.
                const Vector2 offset{FromPango(glyph.geometry.x_offset) * stretch,
                                     FromPango(glyph.geometry.y_offset - run->y_offset)};
                // An empty glyph draws nothing but still moves the pen. One with the unknown flag
                // carries the character's code in its other bits; it is reported and leaves a gap
                // as wide as Pango gave it.
                const bool isEmpty = glyph.glyph == PANGO_GLYPH_EMPTY;
                if (!isEmpty && (glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG) != 0)
                    Missing.Add(glyph.glyph & ~PANGO_GLYPH_UNKNOWN_FLAG);
                else if (!isEmpty)
                    result->_glyphs.push_back({font, glyph.glyph, pen + offset, look.Tint});
                pen.x += FromPango(glyph.geometry.width) * stretch;
            }
            if (!look.Underlined && !look.Struck) continue;
            PangoFontMetrics* metrics = pango_font_get_metrics(font, nullptr);
            // Positions are heights of the bar's top edge above the baseline, so an underline's is
            // usually negative and lands below it.
            const auto addBar = [&](int position, int thickness) {
                result->_bars.push_back(
                    {{runStart, start.y - FromPango(position), pen.x - runStart, FromPango(thickness)}, look.Tint});
            };
            if (look.Underlined)
                addBar(pango_font_metrics_get_underline_position(metrics), pango_font_metrics_get_underline_thickness(metrics));
            if (look.Struck)
                addBar(pango_font_metrics_get_strikethrough_position(metrics),
                       pango_font_metrics_get_strikethrough_thickness(metrics));
            pango_font_metrics_unref(metrics);
        }
    } while (pango_layout_iter_next_line(at));
    pango_layout_iter_free(at);
    Missing.TellOfNew();
    // Fewer lines than Pango has means that the loop above stopped early.
    result->_isCut = pango_layout_is_ellipsized(layout) || std::ssize(result->_lines) < pango_layout_get_line_count(layout);
    return result;
}

TextLayout::~TextLayout() {
    if (_layout) g_object_unref(_layout);
}

// Tells whether the layout would come out the same in another box, so that it needn't be made
// again. A cut one is only good for its own box, as a little more room could show more text.
bool TextLayout::Suits(Vector2 box, float tolerance) const {
    if (_isCut) return box == _box;
    if (_dependsOnHeight && _size.y > box.y) return false;
    // Lines that were broken need a box no wider than before, or words might move up. Made for 100
    // with a widest line of 90, a wrapped text suits widths from 90 to 100 and the tolerance.
    return !_wraps || (_size.x <= box.x && (!_isWrapped || box.x <= _box.x + tolerance));
}

// Laid out right-aligned in 100 and shown in 120, the text moves by 20; a centered one moves by
// 10.
float TextLayout::ShiftIn(float width) const { return AlignmentShift(_alignment, width - _box.x); }

Vector2 TextLayout::CaretAt(std::size_t offset) const {
    offset = std::min(offset, _text.size());
    // Finds the first line that starts behind the offset; the one before it holds the caret. With
    // lines starting at 0 and 6, offset 5 is in the first and 6 in the second. Offsets in lines
    // that were cut off go to the last one kept.
    const auto after = std::ranges::upper_bound(_lines, offset, {}, &TextLine::Start);
    const std::size_t index = after == _lines.begin() ? 0 : std::size_t(after - _lines.begin()) - 1;
    int x = 0;
    pango_layout_line_index_to_x(pango_layout_get_line_readonly(_layout, int(index)), int(offset), FALSE, &x);
    // The upper end of the caret: y is the top of the line, not its baseline.
    return {_lines[index].Place.X + FromPango(x) * _horizontalScale, _lines[index].Place.Y};
}

std::vector<TextQuad> TextEngine::Draw(const TextLayout& layout, const TextLook& look, float pixelsPerUnit) {
    std::vector<TextQuad> quads;
    // Bounds the size of the pictures. Beyond these limits the quads still have the right size,
    // and the pictures are merely stretched.
    const float scale = std::clamp(pixelsPerUnit, 0.1f, 16.0f);
    const auto addQuad = [&](Rect place, const GlyphPicture& picture, Color tint) {
        // Pages are square, so the width serves for both directions.
        const float part = 1.0f / float(Pages()[std::size_t(picture.Page)]->Width());
        const Rect& from = picture.Source;  // counts from the top, textures from the bottom
        // A glyph 32 pixels high at the top of a page of 512 starts at 1 - 32/512 = 0.9375.
        const Rect source{from.X * part, 1 - (from.Y + from.Height) * part, from.Width * part, from.Height * part};
        quads.push_back({place, source, tint, picture.Page});
    };
    // One layer of the text, from the outermost shadow to the face.
    const auto addLayer = [&](Color color, float growth, float softness, Vector2 shift, bool face) {
        if (color.A <= 0 && !face) return;
        for (const TextLayout::Glyph& glyph : layout._glyphs) {
            // Whole pixels and drawn fractions keep letters sharp where the text itself stands on the pixel grid.
            const Vector2 pen = (glyph.Pen + shift) * scale;
            // A pen at 10.3 rounds to 41 quarters, which is column 10 and fraction 1. Rounding
            // down keeps the fraction between 0 and 3 left of zero too: -0.3 gives column -1 and
            // fraction 3.
            const float quarters = std::round(pen.x * 4);
            const float column = std::floor(quarters / 4);
            const GlyphPicture& picture =
                _atlas->Find({glyph.Font, glyph.Index, scale, int(quarters - column * 4), int(std::lround(growth * scale * 4)),
                              int(std::lround(softness * scale / 2))});
            if (picture.Source.Width <= 0) continue;
            // A tag's color replaces the face color but is multiplied by its alpha, so the whole
            // text fades together. Shadow and outline ignore it.
            Color tint = face && glyph.Tint ? Color{glyph.Tint->R, glyph.Tint->G, glyph.Tint->B, glyph.Tint->A * color.A} : color;
            // White leaves the picture's own colors as they are; only the alpha still counts.
            if (picture.IsColored) tint = {1, 1, 1, tint.A};
            const Vector2 corner = Vector2{column, std::round(pen.y)} + picture.Offset;
            addQuad({corner.x / scale, corner.y / scale, picture.Source.Width / scale, picture.Source.Height / scale}, picture,
                    tint);
        }
        // Bars are the white spot stretched, so they grow with the layer but keep hard edges in a
        // soft shadow.
        for (const TextLayout::Bar& bar : layout._bars)
            addQuad({bar.Place.X + shift.x - growth, bar.Place.Y + shift.y - growth, bar.Place.Width + 2 * growth,
                     bar.Place.Height + 2 * growth},
                    _atlas->Solid(), face && bar.Tint ? WithAlpha(*bar.Tint, bar.Tint->A * color.A) : color);
    };
    // A clear outline counts as having no width, so that it doesn't widen the shadow either.
    const float outline = look.Outline.A > 0 ? look.OutlineWidth : 0;
    // The shadow surrounds face and outline, so the growths add up: 0.5, 1 and 0.5 make 2 units.
    addLayer(look.Underlay, look.FaceDilate + outline + look.UnderlayDilate, look.UnderlaySoftness, look.UnderlayOffset, false);
    if (outline > 0) addLayer(look.Outline, look.FaceDilate + outline, 0, {0, 0}, false);
    addLayer(look.Face, look.FaceDilate, 0, {0, 0}, true);
    return quads;
}

const std::vector<std::shared_ptr<Texture>>& TextEngine::Pages() const { return _atlas->Pages(); }

void TextEngine::Trim() {
    // After growing there is a single page again, so the check below returns at once. Only when
    // pages can't get larger do several of them remain.
    if (Pages().size() > 1 && _atlas->Grow()) ++_edition;  // texts on one page are drawn at once
    if (Pages().size() <= KeptPages) return;
    _atlas->Clear();
    // Whoever keeps quads has to compare the edition and draw again when it has changed.
    ++_edition;
}
