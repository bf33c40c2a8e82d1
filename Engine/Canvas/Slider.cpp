/*
 * Keeps a number within two limits and ties it to the place of a fill and a handle. A press or
 * drag goes through Follow, which turns the pointer's place into a value for SetValue. That stores
 * the limited value, has ShowValue move the anchors, and raises ValueChanged if the value differs.
 */
#include "Canvas/Slider.h"

#include "Canvas/RectTransform.h"
#include "Maths/Numbers.h"
#include "Scene/SceneObject.h"

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    ShowValue();
}

float Slider::Limited(float value) const {
    value = std::max(_minValue, std::min(value, _maxValue));
    return _wholeNumbers ? float(RoundToInt(value)) : value;
}

void Slider::SetValue(float value) {
    // Compares the limited value, so dragging on beyond an end raises no further events.
    if (Limited(value) == _value) return;
    SetValueWithoutNotice(value);
    ValueChanged.Raise(_value);
}

void Slider::SetValueWithoutNotice(float value) {
    _value = Limited(value);
    ShowValue();
}

void Slider::SetMinValue(float value) {
    _minValue = value;
    SetValue(_value);
    // SetValue returns early if the value still fits, yet its place changes: 5 lies at 0.5 between
    // 0 and 10, but at 0.75 between -10 and 10.
    ShowValue();
}
void Slider::SetMaxValue(float value) {
    _maxValue = value;
    SetValue(_value);
    ShowValue();
}
void Slider::SetWholeNumbers(bool whole) {
    _wholeNumbers = whole;
    SetValue(_value);
}

float Slider::NormalizedValue() const {
    return _maxValue == _minValue ? 0 : Clamp01((_value - _minValue) / (_maxValue - _minValue));
}

void Slider::SetParts(RectTransform* fill, RectTransform* handle) {
    _fill = fill;
    _handle = handle;
    ShowValue();
}

void Slider::ShowValue() {
    const float part = NormalizedValue();
    if (const auto fill = _fill.Lock()) fill->SetAnchors(fill->AnchorMin(), {part, fill->AnchorMax().y});
    if (const auto handle = _handle.Lock()) handle->SetAnchors({part, handle->AnchorMin().y}, {part, handle->AnchorMax().y});
}

void Slider::OnPointerDown(const CanvasPointer& pointer) {
    Selectable::OnPointerDown(pointer);
    Follow(pointer);
}
void Slider::OnDrag(const CanvasPointer& pointer) { Follow(pointer); }

void Slider::Follow(const CanvasPointer& pointer) {
    if (!IsActive() || !IsInteractable()) return;
    const auto part = _handle ? _handle.Lock() : _fill.Lock();
    // Measured in the parent, because the part itself moves with the value.
    SceneObject* frame = part ? part->Object().Parent() : &Object();
    const RectTransform& area = RectTransform::Of(*frame);
    const auto point = area.PointFromScreen(pointer.Position, *pointer.EventCamera);
    if (!point || area.Size().x <= 0) return;
    // In an area that starts at -100 and is 200 wide, a point at 50 gives 0.75, and with limits 0
    // and 10 the value 7.5.
    SetValue(Mix(_minValue, _maxValue, Clamp01((point->x - area.GetRect().X) / area.Size().x)));
}
