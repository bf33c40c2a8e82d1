/*
 * Ties the name of each style property to the Style member that holds it, and turns a sheet's text
 * into typed declarations. Rows holds names and effects, AllStyleMembers the members; a property's
 * number is its index in both. Describe joins each pair into a record of functions, so that
 * callers can read, write, compare, parse or mix a value without knowing its type.
 * ParseStyleDeclaration splits shorthands into single properties, and AddOne looks these up and
 * parses them. Text that can't be used is reported by throwing std::invalid_argument.
 */
#include "Elements/StyleProperties.h"

#include "Elements/StyleValueParser.h"
#include "Maths/Numbers.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {

using enum StyleEffect;

// The overloads return the value that lies at a given part of the way from a to b, or nothing if
// there is no in-between. The part isn't clamped here: from 10 to 20, 1.1 gives 21.
std::optional<StyleValue> MixValues(float a, float b, float part) { return a + (b - a) * part; }
std::optional<StyleValue> MixValues(Color a, Color b, float part) { return Mix(a, b, part); }
std::optional<StyleValue> MixValues(const Vector2& a, const Vector2& b, float part) { return a + (b - a) * part; }
std::optional<StyleValue> MixValues(const StyleLength& a, const StyleLength& b, float part) {
    // Auto has no number to start from or end at. Pixels and percent are mixed separately, so
    // halfway from 100 pixels to 50 percent is 50 pixels plus 25 percent.
    if (a.IsAuto || b.IsAuto) return {};
    return StyleLength(Mix(a.Pixels, b.Pixels, part), Mix(a.Percent, b.Percent, part));
}
std::optional<StyleValue> MixValues(const StylePoint& a, const StylePoint& b, float part) {
    const auto x = MixValues(a.X, b.X, part), y = MixValues(a.Y, b.Y, part);
    // One axis that can't be mixed rules out the whole point.
    if (!x || !y) return {};
    return StylePoint(std::get<StyleLength>(*x), std::get<StyleLength>(*y));
}
std::optional<StyleValue> MixValues(const BoxGradient& a, const BoxGradient& b, float part) {
    return BoxGradient{Mix(a.Degrees, b.Degrees, part), Mix(a.From, b.From, part), Mix(a.To, b.To, part)};
}
std::optional<StyleValue> MixValues(const std::vector<BoxShadow>& a, const std::vector<BoxShadow>& b, float part) {
    // A shadow that the other side lacks grows out of nothing.
    std::vector<BoxShadow> mixed(std::max(a.size(), b.size()));
    for (std::size_t i = 0; i < mixed.size(); ++i) {
        const BoxShadow none{.Tint = WithAlpha((i < a.size() ? a : b)[i].Tint, 0)};
        const BoxShadow &from = i < a.size() ? a[i] : none, &to = i < b.size() ? b[i] : none;
        mixed[i] = {Mix(from.X, to.X, part), Mix(from.Y, to.Y, part), Mix(from.Blur, to.Blur, part),
                    Mix(from.Spread, to.Spread, part), Mix(from.Tint, to.Tint, part)};
    }
    return mixed;
}
// Takes the types that have no overload of their own, such as enums, strings and lists of times.
// An int like the font weight also lands here, because an exact match beats a conversion to float.
template <class T>
std::optional<StyleValue> MixValues(const T&, const T&, float) {
    return {};
}

// Effect says what has to be redone when the property changes; an inherited one also makes the
// descendants recompute their values.
struct Row {
    std::string_view Name;
    StyleEffect Effect;
    bool IsInherited = false;
};

// In the order of AllStyleMembers.
constexpr Row Rows[] = {
    {"display", Layout},
    {"position", Layout},
    {"flex-direction", Layout},
    {"flex-wrap", Layout},
    {"align-items", Layout},
    {"align-self", Layout},
    {"justify-content", Layout},
    {"overflow", Layout},
    {"row-gap", Layout},
    {"column-gap", Layout},
    {"flex-grow", Layout},
    {"flex-shrink", Layout},
    {"flex-basis", Layout},
    {"width", Layout},
    {"height", Layout},
    {"min-width", Layout},
    {"min-height", Layout},
    {"max-width", Layout},
    {"max-height", Layout},
    {"left", Layout},
    {"top", Layout},
    {"right", Layout},
    {"bottom", Layout},
    {"margin-left", Layout},
    {"margin-top", Layout},
    {"margin-right", Layout},
    {"margin-bottom", Layout},
    {"padding-left", Layout},
    {"padding-top", Layout},
    {"padding-right", Layout},
    {"padding-bottom", Layout},
    {"border-left-width", Layout | Paint},
    {"border-top-width", Layout | Paint},
    {"border-right-width", Layout | Paint},
    {"border-bottom-width", Layout | Paint},
    {"translate", Placement},
    {"scale", Placement},
    {"rotate", Placement},
    {"transform-origin", Placement},
    {"visibility", Paint, true},
    {"opacity", Placement},
    {"background-color", Paint},
    {"background-gradient", Paint},
    {"background-image", Paint},
    {"background-size", Paint},
    {"image-tint", Paint},
    {"border-color", Paint},
    {"border-top-left-radius", Paint},
    {"border-top-right-radius", Paint},
    {"border-bottom-right-radius", Paint},
    {"border-bottom-left-radius", Paint},
    {"box-shadow", Paint},
    {"color", Paint, true},
    {"font-family", Text, true},
    {"font-size", Text, true},
    {"font-weight", Text, true},
    {"font-style", Text, true},
    {"text-align", Text, true},
    {"letter-spacing", Text, true},
    {"line-spacing", Text, true},
    {"white-space", Text, true},
    {"text-outline-width", Paint, true},
    {"text-outline-color", Paint, true},
    {"text-shadow", Paint, true},
    {"text-overflow", Text},
    {"transition-property", Nothing},
    {"transition-duration", Nothing},
    {"transition-delay", Nothing},
    {"transition-timing-function", Nothing},
};
// Catches a missing or surplus row, but not two that are swapped: a name would then be tied to the
// wrong member.
static_assert(std::size(Rows) == StylePropertyCount);

// Member is a template argument, so the lambdas need no captures and the whole record can be built
// at compile time. A StyleValue passed to them has to hold the member's own type, or std::get
// throws.
template <auto Member>
constexpr StylePropertyInfo Describe(const Row& row) {
    using T = TypeOfProperty<Member>;
    return {
        row.Name,
        row.Effect,
        row.IsInherited,
        [](Style& style, const StyleValue& value) { style.*Member = std::get<T>(value); },
        [](const Style& style) -> StyleValue { return style.*Member; },
        [](Style& to, const Style& from) { to.*Member = from.*Member; },
        [](const Style& a, const Style& b) { return a.*Member == b.*Member; },
        [](std::string_view text, StyleValue& value) { return ParseStyleValue(text, value.emplace<T>()); },
        [](const StyleValue& from, const StyleValue& to, float part) {
            // The static types of both arguments pick the overload, so this is settled for each
            // property at compile time.
            return MixValues(std::get<T>(from), std::get<T>(to), part);
        },
    };
}

// Items in a braced list are evaluated from left to right, so next++ pairs the first member with
// the first row and so on. Ordinary function arguments would give no such guarantee.
constexpr auto Infos = []<auto... Members>(StyleMembers<Members...>) {
    std::size_t next = 0;
    return std::array{Describe<Members>(Rows[next++])...};
}(AllStyleMembers());

[[noreturn]] void Refuse(std::string_view name, std::string_view text) {
    throw std::invalid_argument("'" + std::string(text) + "' is no value for " + std::string(name));
}

// Both checks come before the push, so a refused value adds nothing. The sides of a shorthand that
// were added before it do stay in the list.
void AddOne(std::string_view name, std::string_view text, std::vector<StyleDeclaration>& declarations) {
    const auto property = FindStyleProperty(name);
    if (!property) throw std::invalid_argument("unknown property '" + std::string(name) + "'");
    StyleValue value;
    if (!InfoOf(*property).Parse(text, value)) Refuse(name, text);
    declarations.push_back({*property, std::move(value)});
}

// One to four values, clockwise from the top, as "padding: 4px 8px".
void AddSides(std::string_view text, const std::array<std::string_view, 4>& names, std::vector<StyleDeclaration>& declarations) {
    const auto parts = SplitOutsideBrackets(text);
    if (parts.empty() || parts.size() > 4)
        throw std::invalid_argument("expected one to four values, not '" + std::string(text) + "'");
    const auto count = parts.size();
    // A missing value is borrowed from the opposite side: bottom from top, left from right, and
    // right itself from top. So "4px 8px" gives 4, 8, 4, 8 and "1px 2px 3px" gives 1, 2, 3, 2.
    const std::array sides{parts[0], parts[count > 1 ? 1 : 0], parts[count > 2 ? 2 : 0],
                           parts[count > 3   ? 3
                                 : count > 1 ? 1
                                             : 0]};
    for (int i = 0; i < 4; ++i) AddOne(names[i], sides[i], declarations);
}

void AddGap(std::string_view text, std::vector<StyleDeclaration>& declarations) {
    const auto parts = SplitOutsideBrackets(text);
    if (parts.empty() || parts.size() > 2) Refuse("gap", text);
    // With a single value, front and back are the same part, so it sets both gaps. Of two, the
    // first is for rows.
    AddOne("row-gap", parts.front(), declarations);
    AddOne("column-gap", parts.back(), declarations);
}

void AddFlex(std::string_view text, std::vector<StyleDeclaration>& declarations) {
    // The item keeps its own size: it neither grows nor shrinks.
    if (text == "none") text = "0 0 auto";
    const auto parts = SplitOutsideBrackets(text);
    if (parts.empty() || parts.size() > 3) Refuse("flex", text);
    // As in CSS, "flex: 2" means 2 1 0. The basis falls back to 0 and not to auto, so that items
    // share the room by their growth alone.
    AddOne("flex-grow", parts[0], declarations);
    AddOne("flex-shrink", parts.size() > 1 ? parts[1] : "1", declarations);
    AddOne("flex-basis", parts.size() > 2 ? parts[2] : "0", declarations);
}

// "opacity 0.3s ease-out 0.1s, translate 0.3s"
void AddTransition(std::string_view text, std::vector<StyleDeclaration>& declarations) {
    std::vector<StyleProperty> properties;
    std::vector<float> durations, delays;
    std::vector<StyleEasing> easings;
    for (const auto one : Trimmed(text) == "none" ? std::vector<std::string_view>() : SplitOutsideBrackets(text, ',')) {
        // What an entry leaves out keeps these defaults: "0.3s" alone covers every property, with
        // the plain ease.
        StyleProperty property = EveryProperty;
        StyleEasing easing = StyleEasing::Ease;
        std::vector<float> times;
        for (const auto part : SplitOutsideBrackets(one)) {
            // Each word is tried as a time, then as an easing, then as a property, so the words
            // may come in any order. Only the order of the times counts: duration first, then
            // delay.
            float time = 0;
            if (ParseStyleValue(part, time))
                times.push_back(time);
            else if (!ParseStyleValue(part, easing) && !ParseStyleValue(part, property))
                Refuse("transition", part);
        }
        // Missing times become 0, so that both can be read below; more than two are cut.
        times.resize(2);
        properties.push_back(property);
        durations.push_back(times[0]);
        delays.push_back(times[1]);
        easings.push_back(easing);
    }
    // Each entry added one item to all four lists, so they match by index. For "none" they are
    // declared empty, which still overrides the lists of a weaker rule.
    declarations.push_back({PropertyOf<&Style::TransitionProperty>(), std::move(properties)});
    declarations.push_back({PropertyOf<&Style::TransitionDuration>(), std::move(durations)});
    declarations.push_back({PropertyOf<&Style::TransitionDelay>(), std::move(delays)});
    declarations.push_back({PropertyOf<&Style::TransitionEasing>(), std::move(easings)});
}

}  // namespace

// A number beyond the last record makes at() throw std::out_of_range. The reference stays valid,
// since the table lives as long as the program.
const StylePropertyInfo& InfoOf(StyleProperty property) { return Infos.at(std::size_t(property)); }

// The index of the row is the property's number. Shorthands such as "margin" have no row and so
// aren't found.
std::optional<StyleProperty> FindStyleProperty(std::string_view name) {
    const auto found = std::ranges::find(Rows, name, &Row::Name);
    if (found == std::end(Rows)) return {};
    return StyleProperty(found - Rows);
}

// Appends one declaration, or two to four for a shorthand. Shorthands are tested first, as AddOne
// would refuse their names.
void ParseStyleDeclaration(std::string_view name, std::string_view text, std::vector<StyleDeclaration>& declarations) {
    text = Trimmed(text);
    if (name == "margin") return AddSides(text, {"margin-top", "margin-right", "margin-bottom", "margin-left"}, declarations);
    if (name == "padding")
        return AddSides(text, {"padding-top", "padding-right", "padding-bottom", "padding-left"}, declarations);
    if (name == "border-width")
        return AddSides(text, {"border-top-width", "border-right-width", "border-bottom-width", "border-left-width"},
                        declarations);
    // Corners run clockwise from the top left, so "4px 8px" gives 4 to the top left and bottom
    // right, and 8 to the other two.
    if (name == "border-radius")
        return AddSides(
            text,
            {"border-top-left-radius", "border-top-right-radius", "border-bottom-right-radius", "border-bottom-left-radius"},
            declarations);
    if (name == "gap") return AddGap(text, declarations);
    if (name == "flex") return AddFlex(text, declarations);
    if (name == "transition") return AddTransition(text, declarations);
    AddOne(name, text, declarations);
}

// Replaces the first use and then searches from the start again, so uses inside the inserted text
// are found too. If --a is "var(--b)" and --b is "4px", "var(--a) 8px" becomes "var(--b) 8px" and
// then "4px 8px".
std::string SubstituteVariables(std::string_view text, const StyleVariables* variables) {
    std::string result(text);
    // A variable may name others; the limit ends circles.
    for (int count = 0; count < 100; ++count) {
        // Returning takes a round that finds no use, so at most 99 replacements fit within the
        // limit.
        const auto begin = result.find("var(");
        if (begin == result.npos) return result;
        // The first closing bracket ends the use, and everything before it counts as the name. A
        // CSS fallback, as in "var(--a, 4px)", would thus be looked up as part of the name.
        const auto end = result.find(')', begin);
        if (end == result.npos) throw std::invalid_argument("'var(' without its bracket in '" + std::string(text) + "'");
        const auto name = std::string(Trimmed(std::string_view(result).substr(begin + 4, end - begin - 4)));
        // Having no variables at all is reported like an undefined name.
        if (!variables || !variables->Values.contains(name)) throw std::invalid_argument("nothing defines '" + name + "'");
        result.replace(begin, end + 1 - begin, variables->Values.at(name));
    }
    throw std::invalid_argument("'" + std::string(text) + "' refers to itself");
}
