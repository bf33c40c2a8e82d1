// Collects what one element is drawn from. Boxes, borders and shadows follow from its style; text and pictures it adds itself.
#pragma once
#include "Elements/ElementQuad.h"
#include "Elements/Style.h"

#include <string>
#include <vector>

class ElementImages;
class TextEngine;
class TextLayout;

class ElementPainter {
public:
    ElementPainter(std::vector<ElementQuad>& quads, const Style& style, Vector2 size, float pixelsPerUnit, TextEngine& text,
                   ElementImages& images)
        : _quads(quads), _style(style), _size(size), _pixelsPerUnit(pixelsPerUnit), _text(text), _images(images) {}

    void DrawBox();
    void DrawText(const TextLayout& layout, Vector2 place);
    void DrawImage(const std::shared_ptr<const Texture>& image);

private:
    ElementQuad& AddBox(const Rect& place, Color tint, float growth = 0);

    std::vector<ElementQuad>& _quads;
    const Style& _style;
    Vector2 _size;
    float _pixelsPerUnit;
    TextEngine& _text;
    ElementImages& _images;
};
