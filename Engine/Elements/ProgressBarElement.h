#pragma once
#include "Elements/Element.h"

// A bar whose fill ends where the value lies between low and high. The fill's inline "right" follows at once; the sheet may let
// it glide.
class ProgressBarElement : public Element {
public:
    static constexpr std::string_view FillClass = "progress-bar__fill";

    ProgressBarElement();
    float Value() const { return _value; }
    void SetValue(float value) { SetRange(_low, _high, value); }
    void SetRange(float low, float high, float value);
    bool SetAttribute(std::string_view name, const std::string& value) override;

private:
    std::shared_ptr<Element> _fill;
    float _low = 0, _high = 100, _value = 0;
};
