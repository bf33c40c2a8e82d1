/*
 * Ties a marker to a name and an id, and serves the pointer as an anchor from Bind until
 * OnDeinitialized.
 */
#include "UI/Markers/ZonePoiUiController.h"

#include "Elements/Panel.h"
#include "UI/Markers/ZonePoiUiView.h"

void ZonePoiUiController::Bind(const std::string& markerName, const std::string& markerId) {
    static_cast<ZonePoiUiView&>(View()).Bind(markerName);
    _pointerElement = TryParseUiElement(markerId).value_or(UiElement::None);
    _pointer->SetAnchor(_pointerElement, Ref(*this));
}

std::optional<Rect> ZonePoiUiController::TryGetScreenRect() const {
    if (!IsShown()) return {};
    const auto point = ScreenPoint();
    const Panel* panel = View().GetPanel();
    if (!point || point->z <= 0 || !panel) return {};
    const Vector2 screen = panel->Size() * panel->PixelsPerUnit();
    if (point->x < 0 || point->x > screen.x || point->y < 0 || point->y > screen.y) return {};
    const Vector2 offset = View().Shift() + Vector2(0, _pointerVerticalOffset);
    // The offset is in panel units with y downwards, the point in pixels with y upwards. At 2
    // pixels per unit, no shift and an offset of 120, the aim lies 240 pixels lower.
    return Rect{point->x + offset.x * panel->PixelsPerUnit(), point->y - offset.y * panel->PixelsPerUnit(), 0, 0};
}

void ZonePoiUiController::OnDeinitialized() {
    _pointer->ClearAnchor(std::exchange(_pointerElement, UiElement::None), *this);
    PoiTapped.Clear();
}
