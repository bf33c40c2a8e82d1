/*
 * Each Refresh looks up an element on its object, leaves if there is none, and writes the current
 * field value into it, or the preview when isEditor is set. The two flag viewers share ReadFlag,
 * which can invert the value.
 */
#include "Latchery/Viewers/ValueViewers.h"

#include "Canvas/Image.h"
#include "Canvas/Slider.h"
#include "Canvas/Toggle.h"

void FieldGraphicColor::Refresh(bool isEditor) {
    auto* graphic = Object().Find<Graphic>();
    if (!graphic) return;
    const FieldValue value = GetFieldValue(_colorField, isEditor);
    graphic->SetColor(value.IsColor() ? value.ColorValue() : Color::White);
}

void FieldImageFill::PopulateUsedFields() {
    AddUsedField(_valueField);
    AddUsedField(_maxValueField);
}

void FieldImageFill::Refresh(bool isEditor) {
    auto* image = Object().Find<Image>();
    if (!image) return;
    const float value = GetFieldValue(_valueField, isEditor).ToFloat();
    const float max = _maxValueField.IsValid() ? GetFieldValue(_maxValueField, isEditor).ToFloat() : 1;
    // A value of 30 with a maximum of 120 fills 0.25, or 0.75 reversed; a maximum of zero or less
    // isn't divided by.
    const float fill = max > 0 ? value / max : value;
    image->SetFillAmount(_reverse ? 1 - fill : fill);
}

void FieldSlider::PopulateUsedFields() {
    AddUsedField(_valueField);
    AddUsedField(_maxField);
}

void FieldSlider::Refresh(bool isEditor) {
    auto* slider = Object().Find<Slider>();
    if (!slider) return;
    // Read before the maximum changes, so without a value field the slider gets its earlier value
    // back.
    const float value = _valueField.IsValid() ? GetFieldValue(_valueField, isEditor).ToFloat() : slider->Value();
    if (_maxField.IsValid()) slider->SetMaxValue(GetFieldValue(_maxField, isEditor).ToFloat());
    slider->SetValue(value);
}

void FieldInteractable::Refresh(bool isEditor) {
    if (auto* control = Object().Find<Selectable>()) control->SetInteractable(ReadFlag(isEditor));
}

void FieldToggle::Refresh(bool isEditor) {
    if (auto* toggle = Object().Find<Toggle>()) toggle->SetIsOn(ReadFlag(isEditor));
}
