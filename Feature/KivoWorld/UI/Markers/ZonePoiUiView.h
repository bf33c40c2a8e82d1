#pragma once
#include "Elements/LabelElement.h"
#include "UI/Markers/AbstractPoiView.h"
#include "UI/VisualElementExtensions.h"

class ZonePoiUiView final : public AbstractPoiView {
public:
    ZonePoiUiView() : AbstractPoiView("poi-pointing-card") {}
    void Bind(const std::string& markerName) { MandatoryQ<LabelElement>(Root(), "zone-poi-text")->SetText(markerName); }

    // The card makes way for the screen's edge, but only so far that it stays over its zone and off its neighbours' cards.
    void SetScreenPosition(Vector2 panelPosition) override {
        _shift = glm::clamp(Card().ShiftIntoSight(panelPosition), -LongestShift, LongestShift);
        AbstractPoiView::SetScreenPosition(panelPosition + _shift);
    }
    Vector2 Shift() const { return _shift; }  // in panel units

private:
    static inline const Vector2 LongestShift{44, 76};  // downwards it has to clear the HUD

    Vector2 _shift{0};
};
