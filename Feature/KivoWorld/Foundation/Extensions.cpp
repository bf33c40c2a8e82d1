/*
 * Parses booleans and whole numbers strictly, and splits text by a regular expression. A parser
 * gives an empty result, not an exception, when the text doesn't fit, and TryParseInt narrows what
 * TryParseLong has read.
 */
#include "Foundation/Extensions.h"

#include "Records/TextCase.h"

#include <charconv>
#include <utility>

#include <unicode/regex.h>

std::optional<bool> TryParseBool(std::string_view text) {
    if (EqualAnyCase(text, "true")) return true;
    if (EqualAnyCase(text, "false")) return false;
    return {};
}

std::optional<int> TryParseInt(std::string_view text) {
    const auto number = TryParseLong(text);
    if (!number || !std::in_range<int>(*number)) return {};
    return int(*number);
}

std::optional<std::int64_t> TryParseLong(std::string_view text) {
    text = Trimmed(text);
    // from_chars takes a minus but no plus, so a plus is removed first. "+-5" keeps its plus and
    // so fails, where it would otherwise pass as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12a" stops at the letter and gives nothing.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

std::vector<std::string> SplitAndTrim(const std::string& text, const std::string& delimiter) {
    std::vector<std::string> pieces;
    const auto add = [&](const icu::UnicodeString& piece) {
        std::string raw;
        if (const auto trimmed = Trimmed(piece.toUTF8String(raw)); !trimmed.empty()) pieces.emplace_back(trimmed);
    };
    UErrorCode error = U_ZERO_ERROR;
    // The matcher refers to this string without copying it, so it needs a name and must outlive
    // the matcher.
    const auto input = icu::UnicodeString::fromUTF8(text);
    icu::RegexMatcher matcher(icu::UnicodeString::fromUTF8(delimiter), input, UREGEX_MULTILINE, error);
    std::int32_t rest = 0;
    while (U_SUCCESS(error) && matcher.find(error)) {
        add(input.tempSubStringBetween(rest, matcher.start(error)));
        rest = matcher.end(error);
    }
    // What follows the last match is the last piece. If the expression is invalid the loop never
    // runs, and the whole text becomes the one piece.
    add(input.tempSubString(rest));
    return pieces;
}
