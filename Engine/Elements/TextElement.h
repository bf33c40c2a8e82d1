// An element that shows a text, wrapped to its width. White space counts: a lone blank has its width.
#pragma once
#include "Elements/Element.h"

class TextLayout;

class TextElement : public Element {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    // Whether tags such as <b> change the looks, or are shown as they are. On at first.
    void SetRichText(bool isOn);
    // How large the text would be in a certain width; in a single line without one. Needs a panel.
    Vector2 MeasureText(float maxWidth = std::numeric_limits<float>::infinity()) const;
    // Measures anew, even if nothing seems to have changed.
    void Remeasure() { LayoutChanged(); }

    // The lower end of the caret before a character, from the element's own top left, as last laid out. Offsets are bytes of the
    // text.
    Vector2 CaretAt(std::size_t offset) const;

    bool SetAttribute(std::string_view name, const std::string& value) override;

protected:
    TextElement() = default;
    explicit TextElement(std::string text) : _text(std::move(text)) {}
    std::optional<Vector2> Measure(float maxWidth) override;
    float MinContentWidth() const override;
    std::optional<float> Baseline() const override { return _baseline; }
    void Paint(ElementPainter& painter) override;

private:
    TextStyle FontStyle() const;
    const TextLayout& LayOut(Vector2 box) const;
    Vector2 PlaceOf(const TextLayout& layout) const;

    std::string _text;
    bool _isRich = true;
    std::optional<float> _baseline;
    // The last layout serves for as long as lines would break in the same places, so measuring and drawing share one.
    mutable std::shared_ptr<const TextLayout> _textLayout;
    mutable TextStyle _textLayoutStyle;
};
