// How one element looks and is laid out. Sheets, inline values and transitions all end in one of these.
#pragma once
#include "Maths/Vector.h"
#include "Text/TextStyle.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Panel pixels, a share of the parent, or both while a transition runs from one to the other.
struct StyleLength {
    float Pixels = 0;
    float Percent = 0;
    bool IsAuto = false;

    constexpr StyleLength() = default;
    constexpr StyleLength(float pixels, float percent = 0) : Pixels(pixels), Percent(percent) {}
    static constexpr StyleLength Auto() {
        StyleLength length;
        length.IsAuto = true;
        return length;
    }
    bool operator==(const StyleLength&) const = default;
    float Of(float whole) const { return Pixels + (Percent == 0 ? 0 : Percent * whole / 100); }
};
constexpr StyleLength Percent(float share) { return {0, share}; }

struct StylePoint {
    StyleLength X, Y;
    bool operator==(const StylePoint&) const = default;

    constexpr StylePoint() = default;
    constexpr StylePoint(StyleLength x, StyleLength y) : X(x), Y(y) {}
    StylePoint(Vector2 pixels) : X(pixels.x), Y(pixels.y) {}
};

enum class DisplayStyle : std::uint8_t { Flex, None };
enum class PositionStyle : std::uint8_t { Relative, Absolute };
enum class FlexDirection : std::uint8_t { Column, Row, ColumnReverse, RowReverse };
enum class FlexWrap : std::uint8_t { NoWrap, Wrap };
enum class FlexAlign : std::uint8_t { Auto, Stretch, Start, Centre, End, Baseline };
enum class FlexJustify : std::uint8_t { Start, Centre, End, SpaceBetween, SpaceAround };
enum class OverflowStyle : std::uint8_t { Visible, Hidden };
enum class VisibilityStyle : std::uint8_t { Visible, Hidden };
enum class WhiteSpace : std::uint8_t { Normal, NoWrap };
enum class ImageFit : std::uint8_t { Stretch, Contain, Cover };
enum class StyleEasing : std::uint8_t { Ease, Linear, EaseIn, EaseOut, EaseInOut, EaseOutBack, EaseInBack, EaseOutBounce };

struct BoxShadow {
    float X = 0, Y = 0, Blur = 0, Spread = 0;
    Color Tint = Color::Clear;
    bool operator==(const BoxShadow&) const = default;
};

// Runs from top to bottom at 180 degrees, from left to right at 90.
struct BoxGradient {
    float Degrees = 180;
    Color From = Color::Clear, To = Color::Clear;
    bool operator==(const BoxGradient&) const = default;
};

struct TextShadow {
    float X = 0, Y = 0, Blur = 0;
    Color Tint = Color::Clear;
    bool operator==(const TextShadow&) const = default;
};

// Names what a transition is for: one property, or every one.
enum class StyleProperty : std::uint8_t;

struct StyleVariables;  // the tokens that a sheet defines, such as "--text"

struct Style {
    // Layout
    DisplayStyle Display = DisplayStyle::Flex;
    PositionStyle Position = PositionStyle::Relative;
    FlexDirection Direction = FlexDirection::Column;
    FlexWrap Wrap = FlexWrap::NoWrap;
    FlexAlign AlignItems = FlexAlign::Stretch;
    FlexAlign AlignSelf = FlexAlign::Auto;
    FlexJustify Justify = FlexJustify::Start;
    OverflowStyle Overflow = OverflowStyle::Visible;
    float RowGap = 0, ColumnGap = 0;  // between children, or lines of them: vertically and horizontally
    float Grow = 0, Shrink = 1;
    StyleLength Basis = StyleLength::Auto();
    StyleLength Width = StyleLength::Auto(), Height = StyleLength::Auto();
    StyleLength MinWidth = StyleLength::Auto(), MinHeight = StyleLength::Auto();
    StyleLength MaxWidth = StyleLength::Auto(), MaxHeight = StyleLength::Auto();
    StyleLength Left = StyleLength::Auto(), Top = StyleLength::Auto();
    StyleLength Right = StyleLength::Auto(), Bottom = StyleLength::Auto();
    StyleLength MarginLeft, MarginTop, MarginRight, MarginBottom;
    StyleLength PaddingLeft, PaddingTop, PaddingRight, PaddingBottom;
    float BorderLeft = 0, BorderTop = 0, BorderRight = 0, BorderBottom = 0;

    // Transform, which doesn't affect layout
    StylePoint Translate;
    Vector2 Scale{1, 1};
    float Rotate = 0;  // degrees, clockwise
    StylePoint TransformOrigin{::Percent(50), ::Percent(50)};

    // Looks
    VisibilityStyle Visibility = VisibilityStyle::Visible;  // inherited
    float Opacity = 1;
    Color Background = Color::Clear;
    BoxGradient Gradient;
    std::string BackgroundImage;
    ImageFit Fit = ImageFit::Stretch;
    Color ImageTint = Color::White;
    Color BorderColor = Color::Clear;
    StyleLength RadiusTopLeft, RadiusTopRight, RadiusBottomRight, RadiusBottomLeft;
    std::vector<BoxShadow> Shadows;

    // Text; all are inherited except Overrun
    Color Text = Color::Black;
    std::string FontFamily;
    float FontSize = 16;
    int FontWeight = 400;
    bool Italic = false;
    TextAlignment TextAlign = TextAlignment::Left;
    float LetterSpacing = 0;
    float LineSpacing = 0;  // added to the font's own
    WhiteSpace Wrapping = WhiteSpace::Normal;
    float OutlineWidth = 0;
    Color OutlineColor = Color::Clear;
    TextShadow Underlay;
    ::TextOverflow Overrun = TextOverflow::Visible;

    // Transitions. As in CSS, a list that is shorter than the properties repeats
    std::vector<StyleProperty> TransitionProperty;
    std::vector<float> TransitionDuration;
    std::vector<float> TransitionDelay;
    std::vector<StyleEasing> TransitionEasing;

    std::shared_ptr<const StyleVariables> Variables;  // inherited
};
