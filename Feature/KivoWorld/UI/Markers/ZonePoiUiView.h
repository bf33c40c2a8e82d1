#pragma once
#include "Elements/LabelElement.h"
#include "UI/Markers/AbstractPoiView.h"
#include "UI/VisualElementExtensions.h"

class ZonePoiUiView final : public AbstractPoiView {
public:
    ZonePoiUiView() : AbstractPoiView("poi-pointing-card") {}
    void Bind(const std::string& markerName) { MandatoryQ<LabelElement>(Root(), "zone-poi-text")->SetText(markerName); }

    // The card makes way for the screen's edge, but only so far that it stays over its zone and off its neighbours' cards.
    // Where that isn't enough, it goes: no card is cut off by the edge or covered by the HUD.
    void SetScreenPosition(Vector2 panelPosition) override {
        const Vector2 wanted = Card().ShiftIntoSight(panelPosition);
        _shift = glm::clamp(wanted, -LongestShift, LongestShift);
        Root().EnableClass("marker-root--leaving", std::abs(wanted.x) > LongestShift.x || wanted.y > LongestShift.y);
        AbstractPoiView::SetScreenPosition(panelPosition + _shift);
    }
    Vector2 Shift() const { return _shift; }  // in panel units

private:
    static inline const Vector2 LongestShift{44, 76};  // downwards it has to clear the HUD

    Vector2 _shift{0};
};
