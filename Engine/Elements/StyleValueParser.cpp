/*
 * Turns the text of style values into typed values, with an overload of ParseStyleValue for each
 * type, so the type of the output chooses the grammar. Larger values are cut up by
 * SplitOutsideBrackets and their parts go to the overloads for simpler types; keywords are looked
 * up in small tables and have to match in case. Unreadable text gives false instead of an
 * exception. The output may have been changed by then, so use it only after true.
 */
#include "Elements/StyleValueParser.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

// Reads the number at the front and hands back the rest as the unit: "12px" gives 12 and "px". The
// text must be trimmed already, since leading blanks make it fail.
bool ParseNumber(std::string_view text, float& value, std::string_view& unit) {
    // std::from_chars takes a minus sign but no plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto end = text.data() + text.size();
    // The fixed format knows no exponents, so "1e3" is read as 1 with the unit "e3", which the
    // callers refuse. "inf" and "nan" do parse as numbers, hence the test for finite values.
    const auto [rest, error] = std::from_chars(text.data(), end, value, std::chars_format::fixed);
    if (error != std::errc() || !std::isfinite(value)) return false;
    unit = {rest, std::size_t(end - rest)};
    return true;
}

template <class T>
struct Word {
    std::string_view Text;
    T Value;
};

// The table comes as an array reference, so a call can pass a braced list and only has to name T.
// The value is left alone when no word fits, so callers can go on to try other forms.
template <class T, std::size_t N>
bool ParseWord(std::string_view text, T& value, const Word<T> (&words)[N]) {
    text = Trimmed(text);
    const auto found = std::ranges::find(words, text, &Word<T>::Text);
    if (found == std::end(words)) return false;
    value = found->Value;
    return true;
}

// The inside of "name(…)".
bool OpenFunction(std::string_view text, std::string_view name, std::string_view& inside) {
    // The bracket has to follow the name at once, so "rgb" doesn't open "rgba(…)". For
    // "url(a.png)" the inside has 10 - 3 - 2 = 5 characters.
    if (!text.starts_with(name) || !text.substr(name.size()).starts_with('(') || !text.ends_with(')')) return false;
    inside = text.substr(name.size() + 1, text.size() - name.size() - 2);
    return true;
}

bool ParseHexColor(std::string_view digits, Color& value) {
    unsigned number = 0;
    const auto end = digits.data() + digits.size();
    // Each character has to be a hex digit. Text that is empty or too long for the number can get
    // past this test, but the switch on the length refuses it.
    if (std::from_chars(digits.data(), end, number, 16).ptr != end) return false;
    const auto channel = [&](int shift, int bits) {
        // Shifts first, then masks, then scales to 0 to 1. For "f80" the green channel is 8 / 15,
        // about 0.53.
        return float(number >> shift & ((1u << bits) - 1)) / float((1u << bits) - 1);
    };
    switch (digits.size()) {
        // One digit out of 15 equals the doubled digit out of 255, as 8 / 15 is 136 / 255, so the
        // short form needs no expansion.
        case 3:
            value = {channel(8, 4), channel(4, 4), channel(0, 4), 1};
            return true;
        case 6:
            value = {channel(16, 8), channel(8, 8), channel(0, 8), 1};
            return true;
        case 8:
            value = {channel(24, 8), channel(16, 8), channel(8, 8), channel(0, 8)};
            return true;
        default:
            return false;
    }
}

// The inside of "calc(100% - 8px)".
bool ParseSum(std::string_view text, StyleLength& sum) {
    // Terms stand at even places and signs at odd ones, so a sign needs blanks around it. "100% -
    // 8px" gives three parts, and the result has -8 pixels next to the percentage.
    const auto parts = SplitOutsideBrackets(text);
    sum = {};
    for (std::size_t i = 0; i < parts.size(); i += 2) {
        const auto sign = i == 0 ? "+" : parts[i - 1];
        StyleLength term;
        // "auto" has no amount to add. A nested "calc(…)" works, since each term goes through the
        // whole parser for lengths.
        if ((sign != "+" && sign != "-") || !ParseStyleValue(parts[i], term) || term.IsAuto) return false;
        const float factor = sign == "+" ? 1 : -1;
        sum = {sum.Pixels + factor * term.Pixels, sum.Percent + factor * term.Percent};
    }
    // Refuses an empty sum and one that ends in a sign, such as "100% -".
    return parts.size() % 2 == 1;
}

// Lengths first, then the color: "0px 4px 12px #00000040".
bool ParseLengthsAndColor(std::string_view text, std::vector<float>& lengths, Color& color) {
    // A part that is no number is tried as a color, wherever it stands. Without one, the color
    // keeps what the caller put there.
    for (const auto part : SplitOutsideBrackets(text)) {
        float length = 0;
        if (ParseStyleValue(part, length))
            lengths.push_back(length);
        else if (!ParseStyleValue(part, color))
            return false;
    }
    // Two lengths are the least for an offset; the callers set the upper limit.
    return lengths.size() >= 2;
}

}  // namespace

// Cuts at a sign that stands outside round brackets: "rgb(1, 2, 3), white" at ',' gives "rgb(1, 2,
// 3)" and "white". A blank as the sign stands for any white space. Empty parts are dropped, and
// the parts are views that live only as long as the text.
std::vector<std::string_view> SplitOutsideBrackets(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    const auto isCut = [at](char sign) { return at == ' ' ? std::string_view(" \t\r\n").contains(sign) : sign == at; };
    int depth = 0;
    std::size_t begin = 0;
    // Goes one step past the end, so that the last part is added by the same lines as the others.
    for (std::size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size()) {
            depth += (text[i] == '(') - (text[i] == ')');
            if (depth > 0 || !isCut(text[i])) continue;
        }
        const auto part = Trimmed(text.substr(begin, i - begin));
        if (!part.empty()) parts.push_back(part);
        begin = i + 1;
    }
    return parts;
}

bool ParseStyleValue(std::string_view text, float& value) {
    std::string_view unit;
    if (!ParseNumber(Trimmed(text), value, unit)) return false;
    // Times are kept in seconds, so "150ms" becomes 0.15. The other units leave the number as it
    // is, and "%" is refused.
    if (unit == "ms") value /= 1000;
    return unit.empty() || unit == "px" || unit == "deg" || unit == "s" || unit == "ms";
}

bool ParseStyleValue(std::string_view text, int& value) {
    if (ParseWord<int>(text, value, {{"normal", 400}, {"bold", 700}})) return true;
    text = Trimmed(text);
    // The whole text has to be used up, so "12px" fails. Empty text needs its own test, because
    // nothing would be left over there either.
    return !text.empty() && std::from_chars(text.data(), text.data() + text.size(), value).ptr == text.data() + text.size();
}

bool ParseStyleValue(std::string_view text, bool& value) {
    return ParseWord<bool>(text, value, {{"normal", false}, {"italic", true}});
}

bool ParseStyleValue(std::string_view text, StyleLength& value) {
    text = Trimmed(text);
    if (text == "auto" || text == "none") {
        value = StyleLength::Auto();
        return true;
    }
    if (std::string_view sum; OpenFunction(text, "calc", sum)) return ParseSum(sum, value);
    float number = 0;
    std::string_view unit;
    if (!ParseNumber(text, number, unit)) return false;
    value = unit == "%" ? Percent(number) : StyleLength(number);
    // Unlike the overload for float, a bare number counts only if it is 0: "0" is fine and "8" is
    // not. Units of time and angle are refused too.
    return unit == "%" || unit == "px" || (unit.empty() && number == 0);
}

// "none" gives the default point, and a single value sets X and leaves Y at its default.
bool ParseStyleValue(std::string_view text, StylePoint& value) {
    value = {};
    if (Trimmed(text) == "none") return true;
    const auto parts = SplitOutsideBrackets(text);
    if (parts.empty() || parts.size() > 2 || !ParseStyleValue(parts[0], value.X)) return false;
    return parts.size() == 1 || ParseStyleValue(parts[1], value.Y);
}

bool ParseStyleValue(std::string_view text, Vector2& value) {
    value = {1, 1};
    if (Trimmed(text) == "none") return true;
    const auto parts = SplitOutsideBrackets(text);
    if (parts.empty() || parts.size() > 2) return false;
    // With a single part, front and back are the same, so "2" gives (2, 2). "none" gives (1, 1),
    // which changes nothing as a factor.
    return ParseStyleValue(parts[0], value.x) && ParseStyleValue(parts.back(), value.y);
}

bool ParseStyleValue(std::string_view text, Color& value) {
    text = Trimmed(text);
    if (ParseWord<Color>(text, value, {{"transparent", Color::Clear}, {"white", Color::White}, {"black", Color::Black}}))
        return true;
    if (text.starts_with('#')) return ParseHexColor(text.substr(1), value);
    std::string_view inside;
    // Both names take three or four channels.
    if (!OpenFunction(text, "rgba", inside) && !OpenFunction(text, "rgb", inside)) return false;
    std::vector<float> channels;
    if (!ParseStyleValue(inside, channels) || channels.size() < 3 || channels.size() > 4) return false;
    // The colors run from 0 to 255 but alpha from 0 to 1, so "rgba(255, 0, 0, 0.5)" becomes (1, 0,
    // 0, 0.5).
    value = {channels[0] / 255, channels[1] / 255, channels[2] / 255, channels.size() == 4 ? channels[3] : 1};
    return true;
}

// Takes any text, so it never fails. The url goes before the quotes, which lets url("a.png") end
// up as a.png.
bool ParseStyleValue(std::string_view text, std::string& value) {
    text = Trimmed(text);
    std::string_view inside;
    if (OpenFunction(text, "url", inside)) text = Trimmed(inside);
    // The length test keeps a lone quote from counting as both the opening and the closing one.
    if (text.size() >= 2 && (text[0] == '"' || text[0] == '\'') && text.back() == text[0]) text = text.substr(1, text.size() - 2);
    // The quotes are gone by now, so a quoted "none" gives an empty string as well.
    value = text == "none" ? "" : text;
    return true;
}

bool ParseStyleValue(std::string_view text, DisplayStyle& value) {
    return ParseWord<DisplayStyle>(text, value, {{"flex", DisplayStyle::Flex}, {"none", DisplayStyle::None}});
}
bool ParseStyleValue(std::string_view text, PositionStyle& value) {
    return ParseWord<PositionStyle>(text, value, {{"relative", PositionStyle::Relative}, {"absolute", PositionStyle::Absolute}});
}
bool ParseStyleValue(std::string_view text, FlexDirection& value) {
    return ParseWord<FlexDirection>(text, value,
                                    {{"row", FlexDirection::Row},
                                     {"column", FlexDirection::Column},
                                     {"row-reverse", FlexDirection::RowReverse},
                                     {"column-reverse", FlexDirection::ColumnReverse}});
}
bool ParseStyleValue(std::string_view text, FlexWrap& value) {
    return ParseWord<FlexWrap>(text, value, {{"nowrap", FlexWrap::NoWrap}, {"wrap", FlexWrap::Wrap}});
}
bool ParseStyleValue(std::string_view text, FlexAlign& value) {
    return ParseWord<FlexAlign>(text, value,
                                {{"auto", FlexAlign::Auto},
                                 {"stretch", FlexAlign::Stretch},
                                 {"flex-start", FlexAlign::Start},
                                 {"center", FlexAlign::Centre},
                                 {"flex-end", FlexAlign::End},
                                 {"baseline", FlexAlign::Baseline}});
}
bool ParseStyleValue(std::string_view text, FlexJustify& value) {
    return ParseWord<FlexJustify>(text, value,
                                  {{"flex-start", FlexJustify::Start},
                                   {"center", FlexJustify::Centre},
                                   {"flex-end", FlexJustify::End},
                                   {"space-between", FlexJustify::SpaceBetween},
                                   {"space-around", FlexJustify::SpaceAround}});
}
bool ParseStyleValue(std::string_view text, OverflowStyle& value) {
    return ParseWord<OverflowStyle>(text, value, {{"visible", OverflowStyle::Visible}, {"hidden", OverflowStyle::Hidden}});
}
bool ParseStyleValue(std::string_view text, VisibilityStyle& value) {
    return ParseWord<VisibilityStyle>(text, value, {{"visible", VisibilityStyle::Visible}, {"hidden", VisibilityStyle::Hidden}});
}
bool ParseStyleValue(std::string_view text, WhiteSpace& value) {
    return ParseWord<WhiteSpace>(text, value, {{"normal", WhiteSpace::Normal}, {"nowrap", WhiteSpace::NoWrap}});
}
bool ParseStyleValue(std::string_view text, TextOverflow& value) {
    return ParseWord<TextOverflow>(text, value, {{"clip", TextOverflow::Visible}, {"ellipsis", TextOverflow::Ellipsis}});
}
bool ParseStyleValue(std::string_view text, TextAlignment& value) {
    return ParseWord<TextAlignment>(
        text, value, {{"left", TextAlignment::Left}, {"center", TextAlignment::Centre}, {"right", TextAlignment::Right}});
}
bool ParseStyleValue(std::string_view text, ImageFit& value) {
    // The table is compared with the whole text, so "100% 100%" needs exactly one blank between
    // its halves.
    return ParseWord<ImageFit>(text, value,
                               {{"100% 100%", ImageFit::Stretch}, {"contain", ImageFit::Contain}, {"cover", ImageFit::Cover}});
}
bool ParseStyleValue(std::string_view text, StyleEasing& value) {
    return ParseWord<StyleEasing>(text, value,
                                  {{"ease", StyleEasing::Ease},
                                   {"linear", StyleEasing::Linear},
                                   {"ease-in", StyleEasing::EaseIn},
                                   {"ease-out", StyleEasing::EaseOut},
                                   {"ease-in-out", StyleEasing::EaseInOut},
                                   {"ease-out-back", StyleEasing::EaseOutBack},
                                   {"ease-in-back", StyleEasing::EaseInBack},
                                   {"ease-out-bounce", StyleEasing::EaseOutBounce}});
}

bool ParseStyleValue(std::string_view text, StyleProperty& value) {
    text = Trimmed(text);
    // "all" is caught here because it names no single property and so isn't looked up by name.
    const auto found = text == "all" ? EveryProperty : FindStyleProperty(text);
    if (found) value = *found;
    return found.has_value();
}

bool ParseStyleValue(std::string_view text, BoxShadow& value) {
    std::vector<float> lengths;
    if (!ParseLengthsAndColor(text, lengths, value.Tint) || lengths.size() > 4) return false;
    // Missing lengths become 0: "0px 4px 12px #00000040" gives 0, 4, 12 and 0.
    lengths.resize(4);
    // The braces read the tint before the assignment replaces it, so the color parsed above is
    // kept.
    value = {lengths[0], lengths[1], lengths[2], lengths[3], value.Tint};
    return true;
}

bool ParseStyleValue(std::string_view text, TextShadow& value) {
    // Reset first, so "none" gives the default shadow and a shadow without a color gets the
    // default tint.
    value = {};
    if (Trimmed(text) == "none") return true;
    std::vector<float> lengths;
    if (!ParseLengthsAndColor(text, lengths, value.Tint) || lengths.size() > 3) return false;
    lengths.resize(3);
    value = {lengths[0], lengths[1], lengths[2], value.Tint};
    return true;
}

bool ParseStyleValue(std::string_view text, BoxGradient& value) {
    value = {};
    text = Trimmed(text);
    if (text == "none") return true;
    std::string_view inside;
    if (!OpenFunction(text, "linear-gradient", inside)) return false;
    // Only commas outside brackets cut, so a color such as "rgb(0, 0, 0)" stays in one piece.
    auto parts = SplitOutsideBrackets(inside, ',');
    // Three parts mean that an angle comes first, as in "90deg, white, black". It is taken off, so
    // that the colors are at 0 and 1 either way; without it the default angle stays.
    if (parts.size() == 3) {
        if (!ParseStyleValue(parts[0], value.Degrees)) return false;
        parts.erase(parts.begin());
    }
    return parts.size() == 2 && ParseStyleValue(parts[0], value.From) && ParseStyleValue(parts[1], value.To);
}
