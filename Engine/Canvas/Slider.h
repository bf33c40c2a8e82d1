// A value between two limits, shown by a bar that fills and a handle, and set by dragging.
#pragma once
#include "Canvas/Selectable.h"
#include "Messaging/Event.h"

class RectTransform;

class Slider : public Selectable, public IDragHandler {
public:
    Event<float> ValueChanged;

    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueWithoutNotice(float value);
    float MinValue() const { return _minValue; }
    float MaxValue() const { return _maxValue; }
    void SetMinValue(float value);
    void SetMaxValue(float value);
    bool WholeNumbers() const { return _wholeNumbers; }
    void SetWholeNumbers(bool whole);
    float NormalizedValue() const;

    // Both lie in an area along which they move; their anchors follow the value.
    void SetParts(RectTransform* fill, RectTransform* handle);

    void OnPointerDown(const CanvasPointer& pointer) override;
    void OnDrag(const CanvasPointer& pointer) override;
    bool DragsAtOnce() const override { return true; }

protected:
    void OnEnabled() override;

private:
    float Limited(float value) const;
    void ShowValue();
    void Follow(const CanvasPointer& pointer);

    float _minValue = 0, _maxValue = 1, _value = 0;
    bool _wholeNumbers = false;
    Ref<RectTransform> _fill, _handle;

public:
    using Serialised = Extends<Slider, Selectable, &Slider::_minValue, &Slider::_maxValue, &Slider::_value,
                               &Slider::_wholeNumbers, &Slider::_fill, &Slider::_handle>;
};
