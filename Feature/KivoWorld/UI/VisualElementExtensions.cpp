/*
 * Turns a failed element lookup into an exception that names both the element and its root, and
 * changes the position of one element or the picking of a whole subtree.
 */
#include "UI/VisualElementExtensions.h"

#include "Elements/Panel.h"
#include "Maths/Numbers.h"

void ReportMissingElement(const Element& root, std::string_view name) {
    throw MissingReference("Failed to find required UI element with name '" + std::string(name) + "' in " + root.Name());
}

void SetPixelAlignedPosition(Element& element, Vector2 position) {
    // Without a panel a unit counts as one pixel. At 1.5 pixels per unit, 10.3 becomes 15.45,
    // rounds to 15 and gives 10.
    const double pixels = element.GetPanel() ? element.GetPanel()->PixelsPerUnit() : 1;
    const auto snapped = [pixels](float coordinate) { return float(RoundHalfToEven(coordinate * pixels) / pixels); };
    element.Set<&Style::Translate>(Vector2(snapped(position.x), snapped(position.y)));
}

void SetPickingModeRecursive(Element& element, PickingMode mode) {
    element.SetPicking(mode);
    for (const auto& child : element.InnerChildren()) SetPickingModeRecursive(*child, mode);
}
