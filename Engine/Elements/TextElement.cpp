/*
 * Turns the resolved style into a TextStyle and keeps the laid-out lines, so that measuring,
 * painting and placing the caret can share them. Measure, Paint and CaretAt go through LayOut,
 * which makes new lines when the kept ones no longer suit. The element must be in a panel by then,
 * as the panel's text engine does the work.
 */
#include "Elements/TextElement.h"

#include "Elements/ElementPainter.h"
#include "Elements/Panel.h"
#include "Text/TextEngine.h"

// The text is given a hair more room than it measured, so that rounding never breaks a line.
constexpr float Spare = 0.05f;

void TextElement::SetText(std::string text) {
    if (_text == text) return;
    _text = std::move(text);
    // LayOut compares style and box but not the text, so old lines could go on being shown.
    // SetRichText needs no reset, as its flag is part of the style.
    _textLayout.reset();
    LayoutChanged();
    PaintChanged();
}

void TextElement::SetRichText(bool isOn) {
    if (std::exchange(_isRich, isOn) == isOn) return;
    LayoutChanged();
    PaintChanged();
}

bool TextElement::SetAttribute(std::string_view name, const std::string& value) {
    if (name == "text")
        SetText(value);
    else if (name == "rich-text")
        SetRichText(value != "false");
    else
        return Element::SetAttribute(name, value);
    return true;
}

TextStyle TextElement::FontStyle() const {
    const Style& style = Resolved();
    TextStyle font;
    font.Family = style.FontFamily;
    font.Size = style.FontSize;
    font.Weight = style.FontWeight;
    font.Italic = style.Italic;
    font.RichText = _isRich;
    font.Wraps = style.Wrapping == WhiteSpace::Normal;
    font.Overflow = style.Overrun;
    font.Alignment = style.TextAlign;
    font.LetterSpacing = style.LetterSpacing;
    font.LineSpacing = style.LineSpacing;
    return font;
}

Vector2 TextElement::MeasureText(float maxWidth) const { return GetPanel()->Text().Measure(_text, FontStyle(), maxWidth); }

std::optional<Vector2> TextElement::Measure(float maxWidth) {
    _baseline.reset();
    if (_text.empty()) return {};
    const auto& layout = LayOut({maxWidth, Unlimited});
    if (!layout.Lines().empty()) _baseline = layout.Lines().front().Baseline;
    return layout.Size();
}

float TextElement::MinContentWidth() const {
    auto style = FontStyle();
    if (_text.empty() || style.Overflow == TextOverflow::Ellipsis) return 0;
    // At width 0 with words kept whole, the widest piece that can't be broken sets the width.
    style.BreaksWords = false;
    return GetPanel()->Text().Measure(_text, style, 0).x;
}

const TextLayout& TextElement::LayOut(Vector2 box) const {
    auto style = FontStyle();
    // A box 100 wide is laid out as 100.05, and the tolerance of 0.1 lets nearly equal boxes share
    // lines. The returned reference holds until a call replaces the layout.
    if (!_textLayout || _textLayoutStyle != style || !_textLayout->Suits(box + Spare, 2 * Spare)) {
        _textLayout = GetPanel()->Text().Layout(_text, style, box + Spare);
        _textLayoutStyle = std::move(style);
    }
    return *_textLayout;
}

// In a box that is higher than the text, such as a button's, the text is centred vertically.
Vector2 TextElement::PlaceOf(const TextLayout& layout) const {
    // A text 20 high in an area 40 high starts 10 down; one higher than the area starts at its
    // top.
    const Rect area = ContentBounds();
    return {area.X + layout.ShiftIn(area.Width), area.Y + std::max(area.Height - layout.Size().y, 0.0f) / 2};
}

Vector2 TextElement::CaretAt(std::size_t offset) const {
    if (!IsShown() || Bounds().Width <= 0) return Vector2(0);
    const auto& layout = LayOut(ContentBounds().Size());
    const Vector2 top = layout.CaretAt(offset);
    float height = 0;
    // Lines run downwards, so the last one that starts at or above the caret gives the height.
    for (const auto& line : layout.Lines())
        if (line.Place.Y <= top.y) height = line.Place.Height;
    return PlaceOf(layout) + top + Vector2(0, height);
}

void TextElement::Paint(ElementPainter& painter) {
    if (_text.empty()) return;
    const auto& layout = LayOut(ContentBounds().Size());
    painter.DrawText(layout, PlaceOf(layout));
}
