// A text broken into lines and placed in its box. Places count from the box's top left corner, y downwards.
#pragma once
#include "Maths/Vector.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

typedef struct _PangoFont PangoFont;
typedef struct _PangoLayout PangoLayout;

// One line; Start and End are byte offsets in the shown text.
struct TextLine {
    std::size_t Start = 0, End = 0;
    Rect Place;
    float Baseline = 0;
};

class TextLayout {
public:
    TextLayout(const TextLayout&) = delete;
    TextLayout& operator=(const TextLayout&) = delete;
    ~TextLayout();

    const std::string& Text() const { return _text; }  // without tags
    Vector2 Size() const { return _size; }             // of the text itself, not of its box
    float FontSize() const { return _fontSize; }       // the one that was chosen when the size adapts
    const std::vector<TextLine>& Lines() const { return _lines; }

    // The upper end of the caret before the character at a byte offset of the shown text; past the end means after the last.
    Vector2 CaretAt(std::size_t offset) const;

private:
    friend class TextEngine;
    TextLayout() = default;

    struct Glyph {
        PangoFont* Font;
        std::uint32_t Index;
        Vector2 Pen;
        std::optional<Color> Tint;
    };
    struct Bar {  // an underline or a stroke through the text
        Rect Place;
        std::optional<Color> Tint;
    };

    std::string _text;
    Vector2 _size{0, 0};
    float _fontSize = 0, _horizontalScale = 1;
    std::vector<TextLine> _lines;
    std::vector<Glyph> _glyphs;
    std::vector<Bar> _bars;
    PangoLayout* _layout = nullptr;  // keeps the fonts alive
};
