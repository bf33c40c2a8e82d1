/*
 * Writes a span of time either as its largest units or as a stopwatch reading. Both ways split the
 * span into unsigned parts and write the minus sign themselves. The friendly way then picks a
 * template by the parts that aren't zero and binds the parts to the translator's shared object, so
 * the text must be written before that translator is used again.
 */
#include "Latchery/Text/TimeSpanBinding.h"

#include "Common/Errors.h"

#include <utility>

namespace {

// Without the sign.
struct SpanParts {
    explicit SpanParts(TimeSpan span) {
        // Division and remainder round towards zero, so a negative span has the parts of its
        // positive twin: -90,500 ms gives 1 minute, 30 seconds and 500 ms.
        const auto rest = [](std::int64_t count, int modulus) { return int(std::abs(count % modulus)); };
        const std::int64_t milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(span).count();
        Days = int(std::abs(milliseconds / 86'400'000));
        Hours = rest(milliseconds / 3'600'000, 24);
        Minutes = rest(milliseconds / 60'000, 60);
        Seconds = rest(milliseconds / 1000, 60);
        Milliseconds = rest(milliseconds, 1000);
    }

    int Days, Hours, Minutes, Seconds, Milliseconds;
};

LangParamTranslation& TranslateFriendly(const SpanParts& parts, LangParamTranslator& translator) {
    // The second unit is the next one down or none: 1 day and 5 minutes gives "1d", as the hours
    // are 0.
    if (parts.Days > 0)
        return parts.Hours > 0 ? translator.Translate("day-hour", "[day]d [hour]h") : translator.Translate("day", "[day]d");
    if (parts.Hours > 0)
        return parts.Minutes > 0 ? translator.Translate("hour-minute", "[hour]h [minute]m")
                                 : translator.Translate("hour", "[hour]h");
    if (parts.Minutes > 0)
        return parts.Seconds > 0 ? translator.Translate("minute-second", "[minute]m [second]s")
                                 : translator.Translate("minute", "[minute]m");
    return translator.Translate("second", "[second]s");
}

CharArray& WriteFriendlyTo(CharArray& target, TimeSpan span, LangParamTranslator& translator) {
    const SpanParts parts(span);
    // Fractions aren't shown, so the sign waits for a whole second, or -0.4 s would read "-0s".
    if (span <= std::chrono::seconds(-1)) target.Write(u'-');
    auto& text = TranslateFriendly(parts, translator);
    return text.Bind("day", parts.Days)
        .Bind("hour", parts.Hours)
        .Bind("minute", parts.Minutes)
        .Bind("second", parts.Seconds)
        .WriteInto(target);
}

CharArray& WriteStopWatchTo(CharArray& target, TimeSpan span) {
    const SpanParts parts(span);
    if (span < TimeSpan::zero()) target.Write(u'-');
    if (parts.Days > 0) target.WriteRaw(parts.Days).Write(u':');
    // Hours are padded only behind days: 1:02:03:04.005, but 2:03:04.005. Under an hour the text
    // starts with the minutes, as in 00:05.000.
    if (parts.Days > 0 || parts.Hours > 0) target.WriteRaw(parts.Hours, parts.Days > 0 ? 2 : 0).Write(u':');
    return target.WriteRaw(parts.Minutes, 2).Write(u':').WriteRaw(parts.Seconds, 2).Write(u'.').WriteRaw(parts.Milliseconds, 3);
}

}  // namespace

void TimeSpanBinding::Reset() {
    Key.clear();
    Span = TimeSpan::zero();
    Format = TimeFormat::Friendly;
}

CharArray& TimeSpanBinding::WriteTo(CharArray& target, TimeSpan span, LangParamTranslator* translator, TimeFormat tf) {
    if (tf == TimeFormat::StopWatch) return WriteStopWatchTo(target, span);
    if (tf != TimeFormat::Friendly) throw std::out_of_range("tf: " + std::to_string(std::to_underlying(tf)));
    if (!translator) throw InvalidOperation("The binding hasn't been initialized");
    return WriteFriendlyTo(target, span, *translator);
}
