// The properties that a sheet, an inline value or a transition can name, and what they can do with a Style.
#pragma once
#include "Elements/Style.h"

#include <map>
#include <optional>
#include <string_view>
#include <type_traits>
#include <variant>

using StyleValue = std::variant<float, int, bool, StyleLength, StylePoint, Vector2, Color, std::string, DisplayStyle,
                                PositionStyle, FlexDirection, FlexWrap, FlexAlign, FlexJustify, OverflowStyle, VisibilityStyle,
                                WhiteSpace, TextOverflow, TextAlignment, ImageFit, std::vector<BoxShadow>, BoxGradient,
                                TextShadow, std::vector<StyleProperty>, std::vector<float>, std::vector<StyleEasing>>;

template <auto... Members>
struct StyleMembers {
    static constexpr std::size_t Count = sizeof...(Members);
};

// The order gives each property its number. Names and effects stand in StyleProperties.cpp, in the same order.
using AllStyleMembers =
    StyleMembers<&Style::Display, &Style::Position, &Style::Direction, &Style::Wrap, &Style::AlignItems, &Style::AlignSelf,
                 &Style::Justify, &Style::Overflow, &Style::RowGap, &Style::ColumnGap, &Style::Grow, &Style::Shrink,
                 &Style::Basis, &Style::Width, &Style::Height, &Style::MinWidth, &Style::MinHeight, &Style::MaxWidth,
                 &Style::MaxHeight, &Style::Left, &Style::Top, &Style::Right, &Style::Bottom, &Style::MarginLeft,
                 &Style::MarginTop, &Style::MarginRight, &Style::MarginBottom, &Style::PaddingLeft, &Style::PaddingTop,
                 &Style::PaddingRight, &Style::PaddingBottom, &Style::BorderLeft, &Style::BorderTop, &Style::BorderRight,
                 &Style::BorderBottom, &Style::Translate, &Style::Scale, &Style::Rotate, &Style::TransformOrigin,
                 &Style::Visibility, &Style::Opacity, &Style::Background, &Style::Gradient, &Style::BackgroundImage, &Style::Fit,
                 &Style::ImageTint, &Style::BorderColor, &Style::RadiusTopLeft, &Style::RadiusTopRight, &Style::RadiusBottomRight,
                 &Style::RadiusBottomLeft, &Style::Shadows, &Style::Text, &Style::FontFamily, &Style::FontSize,
                 &Style::FontWeight, &Style::Italic, &Style::TextAlign, &Style::LetterSpacing, &Style::LineSpacing,
                 &Style::Wrapping, &Style::OutlineWidth, &Style::OutlineColor, &Style::Underlay, &Style::Overrun,
                 &Style::TransitionProperty, &Style::TransitionDuration, &Style::TransitionDelay, &Style::TransitionEasing>;

inline constexpr int StylePropertyCount = AllStyleMembers::Count;
// Stands for "all" in a transition list and is no place in AllStyleMembers. The list must stay
// shorter than 256 entries, or a real property would get the same number.
inline constexpr StyleProperty EveryProperty{255};

// The number of a member is its place in AllStyleMembers, counted from 0, so &Style::Direction
// gives 2 after the misses on Display and Position.
template <auto Member>
constexpr StyleProperty PropertyOf() {
    return []<auto... Members>(StyleMembers<Members...>) {
        int index = 0;
        // The pointers are wrapped in types because pointers to members of different types can't
        // be compared with ==. Each miss raises index and yields false, and the first hit ends the
        // fold, which leaves index at the hit.
        const bool found = ((std::is_same_v<std::integral_constant<decltype(Member), Member>,
                                            std::integral_constant<decltype(Members), Members>> ||
                             (++index, false)) ||
                            ...);
        // A throw can't be part of a constant expression, so an unlisted member stops the build
        // wherever the result has to be constant.
        if (!found) throw "not a style property";
        return StyleProperty(index);
    }(AllStyleMembers());
}

// Applying a member pointer to an lvalue gives a reference, which is taken off to leave the
// member's own type.
template <auto Member>
using TypeOfProperty = std::remove_reference_t<decltype(std::declval<Style&>().*Member)>;

// What has to be done again when a property changes.
enum class StyleEffect : std::uint8_t { Nothing = 0, Paint = 1, Placement = 2, Layout = 4, Text = 8 };
// Each effect is one bit, so several can be gathered in one value: Paint | Layout is 5.
constexpr StyleEffect operator|(StyleEffect a, StyleEffect b) { return StyleEffect(int(a) | int(b)); }
// True if the two share a bit: 5 & 4 finds Layout in Paint | Layout. Asking for Nothing gives
// false.
constexpr bool Has(StyleEffect all, StyleEffect one) { return int(all) & int(one); }

// The functions hide the type of the member, so that code which only has a property's number at
// run time can still read, write and mix it. Mix has to cope with a part below 0 or above 1, since
// the back easings overshoot.
struct StylePropertyInfo {
    std::string_view Name;
    StyleEffect Effect;
    bool IsInherited;
    void (*Write)(Style& style, const StyleValue& value);
    StyleValue (*Read)(const Style& style);
    void (*Copy)(Style& to, const Style& from);
    bool (*IsSame)(const Style& a, const Style& b);
    bool (*Parse)(std::string_view text, StyleValue& value);
    // None if the values can't be interpolated, such as from "auto".
    std::optional<StyleValue> (*Mix)(const StyleValue& from, const StyleValue& to, float part);
};
const StylePropertyInfo& InfoOf(StyleProperty property);
std::optional<StyleProperty> FindStyleProperty(std::string_view name);

struct StyleDeclaration {
    StyleProperty Property;
    StyleValue Value;
};

// std::less<> allows lookups by std::string_view without building a string. StyleRule tells sets
// apart by their address, so changed values need a new object, or rules that were already read
// keep the old ones.
struct StyleVariables {
    std::map<std::string, std::string, std::less<>> Values;
};

// Adds what a line such as "margin: 4px 8px" says. Throws std::invalid_argument with what was wrong.
void ParseStyleDeclaration(std::string_view name, std::string_view text, std::vector<StyleDeclaration>& declarations);

// Replaces every "var(--name)". Throws std::invalid_argument when nothing defines one.
std::string SubstituteVariables(std::string_view text, const StyleVariables* variables);
