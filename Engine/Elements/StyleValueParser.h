// Reads single values of a sheet, such as "12px", "#ff8800" or "0.3s". Each returns whether the text was valid.
#pragma once
#include "Elements/StyleProperties.h"
#include "Text/Trimmed.h"

// Splits at white space, or at another separator, but not inside parentheses.
std::vector<std::string_view> SplitOutsideBrackets(std::string_view text, char at = ' ');

bool ParseStyleValue(std::string_view text, float& value);  // a number, with "px", "deg", "s" or "ms" as it may be
bool ParseStyleValue(std::string_view text, int& value);
bool ParseStyleValue(std::string_view text, bool& value);  // "italic" or "normal"
bool ParseStyleValue(std::string_view text, StyleLength& value);
bool ParseStyleValue(std::string_view text, StylePoint& value);
bool ParseStyleValue(std::string_view text, Vector2& value);
bool ParseStyleValue(std::string_view text, Color& value);
bool ParseStyleValue(std::string_view text, std::string& value);
bool ParseStyleValue(std::string_view text, DisplayStyle& value);
bool ParseStyleValue(std::string_view text, PositionStyle& value);
bool ParseStyleValue(std::string_view text, FlexDirection& value);
bool ParseStyleValue(std::string_view text, FlexWrap& value);
bool ParseStyleValue(std::string_view text, FlexAlign& value);
bool ParseStyleValue(std::string_view text, FlexJustify& value);
bool ParseStyleValue(std::string_view text, OverflowStyle& value);
bool ParseStyleValue(std::string_view text, VisibilityStyle& value);
bool ParseStyleValue(std::string_view text, WhiteSpace& value);
bool ParseStyleValue(std::string_view text, TextOverflow& value);
bool ParseStyleValue(std::string_view text, TextAlignment& value);
bool ParseStyleValue(std::string_view text, ImageFit& value);
bool ParseStyleValue(std::string_view text, StyleEasing& value);
bool ParseStyleValue(std::string_view text, StyleProperty& value);
bool ParseStyleValue(std::string_view text, BoxShadow& value);
bool ParseStyleValue(std::string_view text, BoxGradient& value);
bool ParseStyleValue(std::string_view text, TextShadow& value);

// Lists are cut at commas; "none" is an empty one.
template <class T>
bool ParseStyleValue(std::string_view text, std::vector<T>& values) {
    values.clear();
    if (Trimmed(text) == "none") return true;
    for (const auto part : SplitOutsideBrackets(text, ',')) {
        T value{};
        if (!ParseStyleValue(part, value)) return false;
        values.push_back(std::move(value));
    }
    return true;
}
