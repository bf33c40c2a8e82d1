/*
 * Shows a value within a range by insetting a child from the right. The attributes for low, high
 * and value pass through the same calculation.
 */
#include "Elements/ProgressBarElement.h"

#include "Elements/StyleValueParser.h"
#include "Maths/Numbers.h"

ProgressBarElement::ProgressBarElement() {
    AddClass("progress-bar");
    _fill = AddNew();
    _fill->AddClass(FillClass);
    _fill->SetPicking(PickingMode::Ignore);
    SetValue(0);
}

void ProgressBarElement::SetRange(float low, float high, float value) {
    _low = low;
    _high = high;
    // std::clamp needs an upper bound that is not below the lower.
    _value = std::clamp(value, low, std::max(low, high));
    const float part = high > low ? Clamp01((_value - low) / (high - low)) : 0;
    // In a range of 0 to 200, the value 50 gives a part of 0.25 and an inset of 75 percent.
    _fill->Set<&Style::Right>(Percent(100 * (1 - part)));
}

bool ProgressBarElement::SetAttribute(std::string_view name, const std::string& value) {
    float number = 0;
    if ((name != "low" && name != "high" && name != "value") || !ParseStyleValue(value, number))
        return Element::SetAttribute(name, value);
    SetRange(name == "low" ? number : _low, name == "high" ? number : _high, name == "value" ? number : _value);
    return true;
}
