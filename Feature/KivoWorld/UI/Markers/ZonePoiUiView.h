#pragma once
#include "Elements/LabelElement.h"
#include "Elements/Panel.h"
#include "UI/Markers/AbstractPoiView.h"
#include "UI/VisualElementExtensions.h"

class ZonePoiUiView final : public AbstractPoiView {
public:
    ZonePoiUiView() : AbstractPoiView("poi-pointing-card") {}
    void Bind(const std::string& markerName) { MandatoryQ<LabelElement>(Root(), "zone-poi-text")->SetText(markerName); }

    // The name can be read whole for as long as its point is on screen. From there on it leaves with the point.
    void SetScreenPosition(Vector2 panelPosition) override {
        if (const Panel* panel = GetPanel()) _shift = Card().ShiftIntoSight(glm::clamp(panelPosition, Vector2(0), panel->Size()));
        AbstractPoiView::SetScreenPosition(panelPosition + _shift);
    }
    // How far it has made way for the screen's edge, in panel units.
    Vector2 Shift() const { return _shift; }

private:
    Vector2 _shift{0};
};
