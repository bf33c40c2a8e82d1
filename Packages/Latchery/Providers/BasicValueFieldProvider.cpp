/*
 * Turns the number of the setup into the requested form. Live values and the editor's sample share
 * FormOf, so a field has the same type in both.
 */
#include "Latchery/Providers/BasicValueFieldProvider.h"

#include "Common/Errors.h"
#include "Maths/Numbers.h"

FieldValue BasicValueFieldProvider::GetFieldValue(Field field) const {
    // The base checks the setup for a lookup by key; this catches a direct call by enum member.
    if (!Setup()) throw InvalidOperation("The field provider hasn't been filled");
    return FormOf(*Setup(), field);
}

FieldValue BasicValueFieldProvider::FormOf(double number, Field field) {
    switch (field) {
        case Field::IntValue:
            return ToWhole<std::int32_t>(number);
        case Field::FloatValue:
            return float(number);
        case Field::LongValue:
            return ToWhole<std::int64_t>(number);
        case Field::UnformattedValue:
            return std::to_string(ToWhole<std::int64_t>(number));
    }
    return {};
}
