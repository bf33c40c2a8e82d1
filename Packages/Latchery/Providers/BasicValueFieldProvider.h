/*
 * Declares a provider whose setup is an optional number, so that an empty optional means there is
 * no data.
 */
#pragma once
#include "Latchery/Providers/BaseFieldProvider.h"

enum class BasicValueField { IntValue, FloatValue, LongValue, UnformattedValue };

// One number in several forms.
class BasicValueFieldProvider final : public BaseFieldProvider<std::optional<double>, BasicValueField> {
public:
    using Field = BasicValueField;
    using BaseFieldProvider::GetFieldValue;

    std::optional<double> CurrentValue() const { return Setup(); }
    // This override alone would hide the base's overload that takes a key, hence the using
    // declaration above.
    FieldValue GetFieldValue(Field field) const override;
    FieldValue GetEditorPreview(Field field) const override { return FormOf(1, field); }

private:
    static FieldValue FormOf(double number, Field field);
};
