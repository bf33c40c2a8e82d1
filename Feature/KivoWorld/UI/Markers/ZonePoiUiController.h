#pragma once
#include "UI/Guidance/IUiPointer.h"
#include "UI/Markers/AbstractPoiUiController.h"

// The marker with the name of a place. One whose id names a UiElement, as "cafe" does, can be pointed at.
class ZonePoiUiController final : public AbstractPoiUiController, public IUiPointerAnchor {
public:
    void Construct(ConstructBase<AbstractPoiUiController>, IUiPointer& pointer) { _pointer = &pointer; }

    Event<> PoiTapped;  // its listeners are dropped when the marker goes back to the pool

    void Bind(const std::string& markerName, const std::string& markerId);
    std::optional<Rect> TryGetScreenRect() const override;

private:
    void OnTapped() override { PoiTapped.Raise(); }
    void OnDeinitialized() override;

    float _pointerVerticalOffset = 120;  // how far below the marker's point the pointer aims, in panel units
    IUiPointer* _pointer = nullptr;
    UiElement _pointerElement = UiElement::None;

public:
    using Serialised = Members<ZonePoiUiController, &ZonePoiUiController::_pointerVerticalOffset>;
};
