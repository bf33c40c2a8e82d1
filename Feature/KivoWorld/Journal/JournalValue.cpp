/*
 * Builds, compares and prints the journal's values, and turns raw text into them. Parsing tries
 * the narrowest reading first, bool, then number, and falls back to text, so it always yields a
 * value.
 */
#include "Journal/JournalValue.h"

#include "Foundation/Extensions.h"
#include "Narrel/NarrelValue.h"
#include "Records/TextCase.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace {

// Spaces around the number, one sign and an exponent are fine, thousands separators are not.
std::optional<float> TryParseNumber(std::string_view text) {
    text = Trimmed(text);
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);
    const float sign = isNegative ? -1.0f : 1.0f;
    if (EqualAnyCase(text, "infinity")) return sign * std::numeric_limits<float>::infinity();
    if (EqualAnyCase(text, "nan")) return std::numeric_limits<float>::quiet_NaN();

    // Leaves out what from_chars would accept by itself: a second sign, as in "+-5", and short
    // words such as "inf".
    if (text.empty() || text.find_first_of("0123456789.") != 0) return {};
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12abc" and "1,000" stop early and so are no numbers.
    if (error == std::errc::invalid_argument || end != text.data() + text.size()) return {};
    const bool isTiny = text.contains("e-") || text.contains("E-");
    // from_chars reports too large and too small alike and leaves number at 0. So "1e400" becomes
    // infinity, while "1e-400" stays 0.
    if (error == std::errc::result_out_of_range && !isTiny) number = std::numeric_limits<double>::infinity();
    return sign * static_cast<float>(number);
}

}  // namespace

JournalValue JournalValue::Bool(bool value) { return {.Type = JournalValueType::Bool, .BoolValue = value}; }

JournalValue JournalValue::Number(float value) { return {.Type = JournalValueType::Number, .NumberValue = value}; }

JournalValue JournalValue::String(JournalText value) {
    return {.Type = JournalValueType::String, .StringValue = std::move(value)};
}

JournalValue JournalValue::GetDefault(JournalValueType type) { return {.Type = type}; }

JournalText JournalValue::ToString() const {
    switch (Type) {
        case JournalValueType::Bool:
            return ToText(BoolValue);
        case JournalValueType::Number:
            return ToText(NumberValue);
        case JournalValueType::String:
            return StringValue;
        default:
            // Reached for None, the type of a value that was never set.
            return "Unknown";
    }
}

// Compares all fields, not just the one that Type selects; the factories leave the others at their
// defaults, so these match. An absent text differs from an empty one.
bool JournalValue::operator==(const JournalValue& other) const {
    return Type == other.Type && BoolValue == other.BoolValue && StringValue == other.StringValue &&
           IsApproximatelyEqualTo(NumberValue, other.NumberValue, JournalConstants::ComparisonEpsilon);
}

std::size_t JournalValue::GetHashCode() const {
    const auto steps = std::size_t(std::llrint(NumberValue / JournalConstants::ComparisonEpsilon));
    const std::size_t text = StringValue ? std::hash<std::string>()(*StringValue) : 0;
    std::size_t hash = 17;
    for (const std::size_t part : {std::size_t(Type), std::size_t(BoolValue), steps, text}) hash = hash * 31 + part;
    return hash;
}

// An absent text gives a String without text, not None. " 42 " becomes the Number 42, but a text
// that ends up as a String keeps its spaces.
JournalValue JournalValueParsing::Parse(const JournalText& raw) {
    if (!raw) return JournalValue::String({});
    if (const auto flag = TryParseBool(*raw)) return JournalValue::Bool(*flag);
    if (const auto number = TryParseNumber(*raw)) return JournalValue::Number(*number);
    return JournalValue::String(raw);
}
