// Finds the place of every element of a tree: rows and columns that wrap, grow and shrink, and absolute children.
// A width or height always includes border and padding. Only what changed, or got another amount of space, is laid out again.
#pragma once
#include "Elements/ElementLayout.h"

#include <memory>
#include <optional>
#include <vector>

class Element;
struct Style;

class FlexLayout {
public:
    void Run(Element& top, Vector2 size);

    // The elements whose bounds changed and that have event handlers.
    std::vector<std::shared_ptr<Element>> TakeMoved() { return std::move(_moved); }

private:
    struct Item;
    struct Line;
    class Container;

    Vector2 Measure(Element& element, LayoutConstraints constraints, Vector2 parent);
    void Place(Element& element, const Rect& bounds, Vector2 parent);
    Vector2 Arrange(Element& element, const LayoutConstraints& constraints, Vector2 parent, bool places);
    // The width below which something in the element would be squeezed, or a word broken.
    float MinContentWidth(Element& element, Vector2 parent);
    // Of the first line of text in the element.
    static std::optional<float> BaselineOf(const Element& element);

    std::vector<std::shared_ptr<Element>> _moved;
};
