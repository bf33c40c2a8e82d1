/*
 * Finds the frontmost element under a panel point, going down the tree with the transforms
 * combined on the way and asking children before their parent.
 */
#include "Elements/ElementPicker.h"

#include "Elements/Element.h"

#include <ranges>

class ElementPicker {
public:
    static std::shared_ptr<Element> Pick(Element& element, const ElementTransform& parent, Vector2 point) {
        const Style& style = element.Resolved();
        if (!element.IsShown()) return nullptr;
        const auto transform = parent * element.LocalTransform();
        // Not a number for what is scaled to nothing, and then nothing contains it.
        const Vector2 inside = transform.Inverse() * point;
        const bool isHit = Rect{0, 0, element._layout.Bounds.Width, element._layout.Bounds.Height}.Contains(inside);
        // Only a clipping element rules out its children here, since others may have children that
        // reach beyond their bounds.
        if (!isHit && style.Overflow == OverflowStyle::Hidden) return nullptr;
        for (const auto& child : element._children | std::views::reverse)
            if (auto hit = Pick(*child, transform, point)) return hit;
        // This is checked after the children, so an element that doesn't count itself can still
        // contain one that does.
        const bool counts = element._picking == PickingMode::Position && style.Visibility == VisibilityStyle::Visible;
        return isHit && counts ? element.shared_from_this() : nullptr;
    }
};

std::shared_ptr<Element> PickElement(Element& top, Vector2 point) { return ElementPicker::Pick(top, {}, point); }
