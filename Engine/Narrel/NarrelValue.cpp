/*
 * Turns dialogue values into text by trying each kind in turn; a value that nobody set matches
 * none and becomes empty text.
 */
#include "Narrel/NarrelValue.h"

#include <fmt/format.h>

std::string ToText(bool value) { return value ? "True" : "False"; }

std::string ToText(float value) { return fmt::format("{}", value); }

std::string ToText(const NarrelValue& value) {
    if (const auto* flag = std::get_if<bool>(&value)) return ToText(*flag);
    if (const auto* number = std::get_if<float>(&value)) return ToText(*number);
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    return {};
}
