// How a text looks. Lengths are in the units of whoever shows it (canvas or panel units).
#pragma once
#include "Maths/Vector.h"

#include <optional>
#include <string>

enum class TextAlignment { Left, Centre, Right };

// What happens to text that doesn't fit: it runs over, ends in "…", or loses the lines that don't fit.
enum class TextOverflow { Visible, Ellipsis, Truncate };

// For automatic sizing: the font size is the largest within these limits that fits the box.
struct TextSizeLimits {
    float Min = 0, Max = 0;
    bool operator==(const TextSizeLimits&) const = default;
};

struct TextStyle {
    std::string Family;  // empty: the app's own face. Missing glyphs come from fallback fonts.
    float Size = 16;
    int Weight = 400;
    bool Italic = false;
    bool RichText = true;  // <b> <i> <u> <s> <color=#RRGGBB> <size=20> <size=120%> <br>
    bool Wraps = true;
    bool BreaksWords = true;  // a word that is wider than the box is broken; otherwise it sticks out
    TextOverflow Overflow = TextOverflow::Visible;
    TextAlignment Alignment = TextAlignment::Left;
    float LetterSpacing = 0, WordSpacing = 0, LineSpacing = 0;  // added to the font's own
    float HorizontalScale = 1;
    std::optional<TextSizeLimits> AutoSize;
    bool operator==(const TextStyle&) const = default;
};

// Color, outline and shadow. Changing them needs no new layout.
struct TextLook {
    Color Face = Color::White;
    float FaceDilate = 0;
    Color Outline = Color::Clear;
    float OutlineWidth = 0;
    Color Underlay = Color::Clear;  // a shadow, also of the outline
    float UnderlayDilate = 0, UnderlaySoftness = 0;
    Vector2 UnderlayOffset{0, 0};  // y downwards
    bool operator==(const TextLook&) const = default;
};
