#pragma once
#include "Elements/LabelElement.h"
#include "Loop/Clocks.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"
#include "UI/Markers/AbstractPoiView.h"
#include "UI/VisualElementExtensions.h"

class ZonePoiUiView final : public AbstractPoiView {
public:
    ZonePoiUiView() : AbstractPoiView("poi-pointing-card") {}
    void Bind(const std::string& markerName) { MandatoryQ<LabelElement>(Root(), "zone-poi-text")->SetText(markerName); }

    // The card makes way for the screen's edge, but only so far that it stays over its zone and off its neighbours' cards.
    // Where that isn't enough, it slides out: no card is cut off by the edge, or covered by the HUD or a toast.
    void SetScreenPosition(Vector2 panelPosition) override {
        const Vector2 wanted = Card().ShiftIntoSight(panelPosition);
        _shift = glm::clamp(wanted, -LongestShift, LongestShift);
        const Vector2 place = panelPosition + _shift;
        const bool isBeyondSide = std::abs(wanted.x) > LongestShift.x;
        _isLeaving = isBeyondSide || wanted.y > LongestShift.y || (IsToastShowing && place.y < LowestUnderToast);
        const float sideways = Card().Bounds().Width + LongestShift.x;
        if (_isLeaving)
            _wayOut = isBeyondSide ? Vector2(wanted.x > 0 ? -sideways : sideways, 0) : Vector2(0, -std::max(place.y, 0.0f));
        const float step = GetEngine().Get<Clocks>().Delta() / SlideSeconds;
        _away = Clamp01(_away + (_isLeaving ? step : -step));
        AbstractPoiView::SetScreenPosition(place + _away * _wayOut);
    }
    bool IsLeaving() const { return _isLeaving; }
    Vector2 Shift() const { return _shift; }  // in panel units

    bool IsToastShowing = false;

private:
    static inline const Vector2 LongestShift{44, 76};  // downwards it has to clear the HUD
    static constexpr float LowestUnderToast = 212;     // a card that points here touches the toast
    static constexpr float SlideSeconds = 0.15f;

    Vector2 _shift{0};
    bool _isLeaving = false;
    Vector2 _wayOut{0};
    float _away = 0;  // 1 has left. The card is only moved: new colors or sizes would be uploaded in the middle of a drag
};
