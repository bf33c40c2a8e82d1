// A text on a canvas, within its rectangle.
#pragma once
#include "Canvas/Graphic.h"
#include "Messaging/Event.h"
#include "Text/TextStyle.h"

class TextEngine;
class TextLayout;

enum class VerticalAlignment { Top, Middle, Bottom };

class TextLabel : public Graphic {
public:
    Event<> LookChanged;      // outline, underlay
    Event<> GeometryChanged;  // text, font or place

    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    // Outline and underlay. The face is drawn in the graphic's color.
    const TextLook& Look() const { return _look; }
    void SetLook(const TextLook& look);
    VerticalAlignment Vertical() const { return _vertical; }
    void SetVertical(VerticalAlignment alignment);

    float FontSize() const;  // the one that was chosen, if the size adapts to the rectangle
    // The room that the text takes when its lines may be this wide.
    Vector2 PreferredSize(float maxWidth) const;
    Vector2 PreferredSize() const;

    void Show(DrawList& list, const DrawItem& common, const View& view) override;

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    void OnMeshBuilt(Mesh& mesh) override;

private:
    // Neighbouring letters that lie on one page of glyphs.
    struct Run {
        std::shared_ptr<const Texture> Page;
        std::uint32_t FirstIndex;
    };
    void Change();
    TextEngine& Engine() const;
    float WantedScale(const DrawItem& common, const View& view) const;

    std::string _text;
    TextStyle _style;
    TextLook _look;
    VerticalAlignment _vertical = VerticalAlignment::Middle;

    std::vector<Run> _runs;
    float _scale = 0;  // pixels a unit for which the letters were drawn
    int _edition = 0;

public:
    using Serialised =
        Extends<TextLabel, Graphic, &TextLabel::_text, &TextLabel::_style, &TextLabel::_look, &TextLabel::_vertical>;
};
