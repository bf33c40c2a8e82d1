/*
 * Scales colors and numbers and rounds floats on their way through, and raises OnDirty when a
 * factor set from code changes.
 */
#include "Latchery/Modifiers/NumberModifiers.h"

#include "Maths/Numbers.h"
#include "Maths/Vector.h"

#include <utility>

void FieldModifierMultiplyColor::SetColor(Color color) {
    // A color this close is not stored either, so the next one is compared with the last that was
    // accepted.
    if (Approximately(Vector4(color.R, color.G, color.B, color.A), Vector4(_color.R, _color.G, _color.B, _color.A))) return;
    _color = color;
    SetDirty();
}

FieldValue FieldModifierMultiplyColor::Modify(FieldValue value) {
    if (value.IsColor()) value.SetColorValue(value.ColorValue() * _color);
    return value;
}

void FieldModifierProgress::SetProgress(float progress) {
    if (std::exchange(_progress, progress) != progress) SetDirty();
}

FieldValue FieldModifierProgress::Modify(FieldValue value) {
    // A long is caught before ToFloat, since a float holds every whole number only up to 16777216.
    if (const auto* whole = value.As<std::int64_t>()) return ToWhole<std::int64_t>(double(*whole) * _progress);
    return IsNumber(value.Type()) ? value.ToFloat() * _progress : value;
}

FieldValue FieldModifierRoundNumber::Modify(FieldValue value) {
    const auto* number = value.As<float>();
    if (!number) return value;
    // Of 2.3, Ceil makes 3, Floor and Nearest make 2. A setting that is none of these falls
    // through to ToWhole.
    switch (_roundBehaviour) {
        case RoundBehaviour::Ceil:
            return ToWhole(std::ceil(*number));
        case RoundBehaviour::Floor:
            return ToWhole(std::floor(*number));
        case RoundBehaviour::Nearest:
            return RoundToInt(*number);
    }
    return ToWhole(*number);
}
