// A text broken into lines and placed in its box. Places count from the box's top left corner, y downwards.
#pragma once
#include "Text/TextStyle.h"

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

    // Whether the same text would have the same lines in another box. A box that is wider by the tolerance counts as the same.
    bool Suits(Vector2 box, float tolerance) const;
    // How far to move the text to the right so that it is aligned in a box of another width.
    float ShiftIn(float width) const;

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
    Vector2 _box{0, 0};  // that it was laid out in; as wide as the text if the width was unlimited
    TextAlignment _alignment = TextAlignment::Left;
    bool _wraps = false, _isWrapped = false;        // whether a line may be broken or cut at the box's width, and whether one was
    bool _dependsOnHeight = false, _isCut = false;  // the same for lines cut off at its height
    float _fontSize = 0, _horizontalScale = 1;
    std::vector<TextLine> _lines;
    std::vector<Glyph> _glyphs;
    std::vector<Bar> _bars;
    PangoLayout* _layout = nullptr;  // keeps the fonts alive
};
