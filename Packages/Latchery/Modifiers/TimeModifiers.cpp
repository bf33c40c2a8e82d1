/*
 * Turns spans, seconds and dates into text. Spans and countdowns share one writer, which fills a
 * buffer that the modifier keeps and returns again each time, while a formatted date is a new
 * string.
 */
#include "Latchery/Modifiers/TimeModifiers.h"

#include "Latchery/Text/Culture.h"
#include "Latchery/Text/Lang.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <utility>

void FieldModifierTimeSpan::TimeSpanToCharArray(TimeSpan span, TimeFormat format, CharArray& target) {
    TimeSpanBinding::WriteTo(target.Clear(), span, &Lang::ParamTranslator(), format);
}

double FieldModifierTimeSpan::Rounded(float seconds) const {
    switch (_rounding) {
        case Rounding::Floor:
            return ToWhole(std::floor(seconds));
        case Rounding::Round:
            return RoundToInt(seconds);
        case Rounding::Ceiling:
            return ToWhole(std::ceil(seconds));
        default:
            return seconds;
    }
}

// Doesn't pass other types through: what ToFloat rejects, such as a date or a color, throws
// std::out_of_range.
FieldValue FieldModifierTimeSpan::Modify(FieldValue value) {
    constexpr double TicksPerMillisecond = 10'000;
    const auto* given = value.As<TimeSpan>();
    // Rounded to whole milliseconds before it becomes ticks, which drops the noise of a float: 0.1
    // gives 100 milliseconds and 1000000 ticks.
    const TimeSpan span =
        given ? *given : TimeSpan(ToWhole<std::int64_t>(std::round(Rounded(value.ToFloat()) * 1000) * TicksPerMillisecond));
    TimeSpanToCharArray(span, _timeFormat, *_charArray);
    return _charArray;
}

FieldValue FieldModifierCountdown::Modify(FieldValue value) {
    const auto* due = value.As<DateTime>();
    if (!due) return value;
    const DateTime now = GetNowUtcFunc ? GetNowUtcFunc() : DateTime::From(GetEngine().Get<Loop>().Time().Now());
    // A date that has passed leaves zero, not a negative span.
    FieldModifierTimeSpan::TimeSpanToCharArray(std::max(due->Ticks - now.Ticks, TimeSpan::zero()), _timeFormat, *_charArray);
    return _charArray;
}

FieldValue FieldModifierDateTimeFormatter::Modify(FieldValue value) {
    if (!value.As<DateTime>()) return value;
    DateTime time = *value.As<DateTime>();
    // Any other setting leaves the date the kind it came with.
    if (_kind == DateTimeKind::Local) time.Kind = _kind;
    // The format's number picks its letter: DateLong is 3 and gives "D". Custom is 6, past the
    // last letter, so it is handled first.
    return Culture::Current().Format(
        time, IsCustomFormat() ? _customFormat : std::string_view("gfdDtT").substr(std::to_underlying(_format), 1));
}
