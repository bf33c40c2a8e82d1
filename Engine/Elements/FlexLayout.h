// Finds the place of every element of a tree: rows and columns that wrap, grow and shrink, and absolute children.
// A width or height always includes border and padding. Only what changed, or got another room, is laid out again.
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

    // Those that got another place or size and have handlers.
    std::vector<std::shared_ptr<Element>> TakeMoved() { return std::move(_moved); }

private:
    struct Item;
    struct Line;
    class Container;

    Vector2 Measure(Element& element, LayoutRooms rooms, Vector2 parent);
    void Place(Element& element, const Rect& bounds, Vector2 parent);
    Vector2 Arrange(Element& element, const LayoutRooms& rooms, Vector2 parent, bool places);
    // Of the first line of text in the element.
    static std::optional<float> BaselineOf(const Element& element);
    void PlaceAbsolute(Element& element, const Style& container, Vector2 size);

    std::vector<std::shared_ptr<Element>> _moved;
};
