#pragma once
#include "Elements/LabelElement.h"
#include "UI/Markers/AbstractPoiView.h"
#include "UI/VisualElementExtensions.h"

class ZonePoiUiView final : public AbstractPoiView {
public:
    ZonePoiUiView() : AbstractPoiView("poi-pointing-card") {}
    void Bind(const std::string& markerName) { MandatoryQ<LabelElement>(Root(), "zone-poi-text")->SetText(markerName); }

    // The card makes way for the screen's edge, but only so far that it stays over its zone and off its neighbours' cards.
    // Where the HUD would cover it all the same, or its zone is nearly out of sight, it goes.
    void SetScreenPosition(Vector2 panelPosition) override {
        const Vector2 wanted = Card().ShiftIntoSight(panelPosition);
        _shift = glm::clamp(wanted, -LongestShift, LongestShift);
        const bool isLeaving = std::abs(wanted.x) > Card().Bounds().Width / 2 + 8 || wanted.y > LongestShift.y;
        Root().EnableClass("marker-root--leaving", isLeaving);
        AbstractPoiView::SetScreenPosition(panelPosition + _shift);
    }
    Vector2 Shift() const { return _shift; }  // in panel units

private:
    static inline const Vector2 LongestShift{44, 76};  // downwards it has to clear the HUD

    Vector2 _shift{0};
};
