/*
 * Reads numbers and writes dates by the rules of one ICU locale. Format takes either a one-letter
 * code, which becomes a skeleton for the locale to arrange, or a pattern, which is rewritten run
 * by run into ICU's syntax. The formatter then gets a Gregorian calendar with the time zone that
 * the kind calls for. Parser and formatter are built anew from the stored name at each call, so
 * changing the public separators affects neither.
 */
#include "Latchery/Text/Culture.h"

#include <map>
#include <memory>
#include <utility>

#include <unicode/dcfmtsym.h>
#include <unicode/gregocal.h>
#include <unicode/numfmt.h>
#include <unicode/smpdtfmt.h>

namespace {

// What ICU calls a run of one letter of a pattern; empty for a letter that stands for itself.
std::string IcuField(char letter, std::size_t count) {
    switch (letter) {
        case 'd':
            // One or two are the day of the month; from three on it is the weekday, so "ddd"
            // becomes "EEE".
            return std::string(count, count > 2 ? 'E' : 'd');
        case 'y':
            // ICU writes a single y as the full year, so a lone one is doubled to get two digits.
            return count == 1 ? "yy" : std::string(count, 'y');
        case 'f':
        case 'F':
            return std::string(count, 'S');
        case 't':
            return "a";
        case 'g':
            return "G";
        case 'z':
        case 'K':
            return count == 1 && letter == 'z' ? "x" : "xxx";
        case 'M':
        case 'H':
        case 'h':
        case 'm':
        case 's':
            return std::string(count, letter);
        default:
            return "";
    }
}

icu::UnicodeString ToIcuPattern(std::string_view pattern) {
    std::string converted, literal;
    const auto flush = [&] {
        // Neighbouring literals are gathered and quoted as one, since ICU would read the ''
        // between two quoted pieces as an apostrophe.
        if (!literal.empty()) converted += "'" + std::exchange(literal, {}) + "'";
    };
    const auto keep = [&](std::string_view text) {
        for (const char letter : text) literal.append(letter == '\'' ? 2 : 1, letter);
    };
    while (!pattern.empty()) {
        const char letter = pattern.front();
        std::size_t length = std::min(pattern.find_first_not_of(letter), pattern.size());
        if (letter == '\'' || letter == '"') {
            // For 'at' the closing quote is at 3, so the length is 4 and two characters are kept.
            // Without a closing quote the rest is literal, and the length passes the end by one,
            // which the min before remove_prefix absorbs.
            length = std::min(pattern.find(letter, 1), pattern.size()) + 1;
            keep(pattern.substr(1, length - 2));
        } else if (letter == '\\') {
            length = 2;
            keep(pattern.substr(1, 1));
        } else if (const std::string field = IcuField(letter, length); !field.empty()) {
            flush();
            converted += field;
        } else {
            keep(pattern.substr(0, length));
        }
        pattern.remove_prefix(std::min(length, pattern.size()));
    }
    flush();
    return icu::UnicodeString::fromUTF8(converted);
}

std::unique_ptr<icu::DateFormat> MakeDateFormat(std::string_view format, const icu::Locale& locale) {
    // Skeletons, which the locale arranges in its own way.
    static const std::map<std::string_view, const char16_t*> standard{{"g", u"yMdjm"},      {"f", u"yMMMMEEEEdjm"}, {"d", u"yMd"},
                                                                      {"D", u"yMMMMEEEEd"}, {"t", u"jm"},           {"T", u"jms"},
                                                                      {"G", u"yMdjms"}};
    UErrorCode status = U_ZERO_ERROR;
    const auto found = standard.find(format.empty() ? "G" : format);
    // Codes are looked up first, so "d" alone is the short date and not the day of the month.
    if (found == standard.end()) return std::make_unique<icu::SimpleDateFormat>(ToIcuPattern(format), locale, status);
    return std::unique_ptr<icu::DateFormat>(icu::DateFormat::createInstanceForSkeleton(found->second, locale, status));
}

}  // namespace

Culture& Culture::Current() {
    thread_local Culture current(icu::Locale::getDefault().getName());
    return current;
}

Culture::Culture(std::string name) : _name(std::move(name)) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::DecimalFormatSymbols symbols(_name.c_str(), status);
    const auto symbol = [&](auto which) {
        const icu::UnicodeString text = symbols.getSymbol(which);
        return std::u16string(text.getBuffer(), text.length());
    };
    NegativeSign = symbol(icu::DecimalFormatSymbols::kMinusSignSymbol);
    GroupSeparator = symbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol);
    DecimalSeparator = symbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
}

std::optional<float> Culture::ParseNumber(std::string_view text) const {
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(_name.c_str(), status));
    if (!format) return std::nullopt;
    format->setGroupingUsed(true);
    const auto whole = icu::UnicodeString::fromUTF8(text).trim();
    icu::Formattable number;
    icu::ParsePosition position;
    format->parse(whole, number, position);
    // Parsing stops at the first character that doesn't fit, so "12x" ends at 2 of 3 and is
    // refused. Empty text needs its own test, as there 0 equals 0.
    if (whole.isEmpty() || position.getIndex() != whole.length()) return std::nullopt;
    return float(number.getDouble(status));
}

std::string Culture::Format(DateTime time, std::string_view format) const {
    std::string text;
    const auto formatter = MakeDateFormat(format, _name.c_str());
    if (!formatter) return text;

    // Ticks count in the Gregorian calendar, also before that was introduced.
    UErrorCode status = U_ZERO_ERROR;
    icu::GregorianCalendar calendar(_name.c_str(), status);
    // With its default change in October 1582, ICU would write tick 0, which is 1 January of the
    // year 1, as 3 January.
    calendar.setGregorianChange(U_DATE_MIN, status);
    if (time.Kind != DateTimeKind::Local) calendar.setTimeZone(*icu::TimeZone::getGMT());
    formatter->setCalendar(calendar);

    icu::UnicodeString formatted;
    // Rounds down, so that the last tick before 1970 gives -1 ms and stays in 1969, where a plain
    // cast would give 0.
    const auto milliseconds = std::chrono::floor<std::chrono::milliseconds>(time.Ticks - DateTime::UnixEpoch);
    return formatter->format(UDate(milliseconds.count()), formatted).toUTF8String(text);
}
