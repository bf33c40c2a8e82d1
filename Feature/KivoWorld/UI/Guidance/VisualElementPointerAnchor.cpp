/*
 * Turns an element's bounds into screen pixels, or into nothing while it can't be seen.
 */
#include "UI/Guidance/VisualElementPointerAnchor.h"

#include "Elements/Panel.h"

std::optional<Rect> VisualElementPointerAnchor::TryGetScreenRect() const {
    const auto element = _element.lock();
    if (!element || !element->IsShown() || element->Resolved().Visibility == VisibilityStyle::Hidden) return {};
    const Rect bounds = element->WorldBounds();
    // Written as a negation so that NaN sizes are refused too.
    if (!(bounds.Width > 0 && bounds.Height > 0)) return {};
    const Panel& panel = *element->GetPanel();
    const float scale = panel.PixelsPerUnit();
    // Flips the vertical axis: on a panel 600 high with scale 2, bounds from y 100 to 150 start at
    // (600 - 150) * 2 = 900.
    return Rect{bounds.X * scale, (panel.Size().y - bounds.Max().y) * scale, bounds.Width * scale, bounds.Height * scale};
}
