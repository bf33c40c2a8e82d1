// What every screen, marker and overlay of the world does with the elements of its document.
#pragma once
#include "Elements/Element.h"

#include <stdexcept>

// A document lacks an element that its view requires.
struct MissingReference : std::runtime_error {
    using std::runtime_error::runtime_error;
};

[[noreturn]] void ReportMissingElement(const Element& root, std::string_view name);

// The first descendant of a type and name; it must be there.
template <class T = Element>
std::shared_ptr<T> MandatoryQ(const Element& root, std::string_view name) {
    auto found = root.Find<T>(name);
    if (!found) ReportMissingElement(root, name);
    return found;
}

// Moves an element to a point of its panel, on whole pixels of the screen.
void SetPixelAlignedPosition(Element& element, Vector2 position);

void SetPickingModeRecursive(Element& element, PickingMode mode);
