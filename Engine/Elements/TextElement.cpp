#include "Elements/TextElement.h"

#include "Elements/ElementPainter.h"
#include "Elements/Panel.h"
#include "Text/TextEngine.h"

// The text is given a hair more room than it measured, so that rounding never breaks a line.
constexpr float Spare = 0.05f;

void TextElement::SetText(std::string text) {
    if (_text == text) return;
    _text = std::move(text);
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
    const auto layout = GetPanel()->Text().Layout(_text, FontStyle(), {maxWidth, Unlimited});
    if (!layout->Lines().empty()) _baseline = layout->Lines().front().Baseline;
    return layout->Size();
}

Rect TextElement::TextArea() const {
    const Style& style = Resolved();
    const float width = Parent() ? Parent()->Bounds().Width : 0;  // which percentages of padding count from
    const float left = style.PaddingLeft.Of(width) + style.BorderLeft, top = style.PaddingTop.Of(width) + style.BorderTop;
    return {left, top, Bounds().Width - left - style.PaddingRight.Of(width) - style.BorderRight,
            Bounds().Height - top - style.PaddingBottom.Of(width) - style.BorderBottom};
}

std::shared_ptr<const TextLayout> TextElement::LayOut() const {
    const Rect area = TextArea();
    return GetPanel()->Text().Layout(_text, FontStyle(),
                                     {std::max(area.Width, 0.0f) + Spare, std::max(area.Height, 0.0f) + Spare});
}

// In a box higher than its text, as a button's, that stands in the middle.
Vector2 TextElement::PlaceOf(const TextLayout& layout) const {
    const Rect area = TextArea();
    return {area.X, area.Y + std::max(area.Height - layout.Size().y, 0.0f) / 2};
}

Vector2 TextElement::CaretAt(std::size_t offset) const {
    if (!IsShown() || Bounds().Width <= 0) return Vector2(0);
    const auto layout = LayOut();
    const Vector2 top = layout->CaretAt(offset);
    float height = 0;
    for (const auto& line : layout->Lines())
        if (line.Place.Y <= top.y) height = line.Place.Height;
    return PlaceOf(*layout) + top + Vector2(0, height);
}

void TextElement::Paint(ElementPainter& painter) {
    if (_text.empty()) return;
    const auto layout = LayOut();
    painter.DrawText(*layout, PlaceOf(*layout));
}
