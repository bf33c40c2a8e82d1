/*
 * Compares and converts letter case by character code instead of locale, so bytes outside A to Z,
 * such as those of UTF-8 sequences, pass unchanged.
 */
#include "Records/TextCase.h"

#include <algorithm>

static bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
static char Lower(char c) { return IsUpper(c) ? char(c + 32) : c; }

bool EqualAnyCase(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Lower, Lower); }

std::string LowerCase(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Lower);
    return result;
}

std::string CamelCase(std::string_view name) {
    std::string result(name);
    for (std::size_t i = 0; i < result.size() && IsUpper(result[i]); ++i) {
        // In URLValue this stops at index 3, since an "a" follows the V. Index 0 is exempt, or the
        // U of UserId would stay.
        const bool startsWord = i > 0 && i + 1 < result.size() && result[i + 1] >= 'a' && result[i + 1] <= 'z';
        if (startsWord) break;
        result[i] = Lower(result[i]);
    }
    return result;
}
