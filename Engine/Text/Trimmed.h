/*
 * Narrows a view to its text without copying, so the result lives as long as the original
 * characters.
 */
#pragma once
#include <algorithm>
#include <string_view>

// Without the white space around it.
inline std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view spaces = " \t\r\n\v\f";
    // In blank text both searches fail: begin becomes the size, and substr returns an empty view.
    const auto begin = std::min(text.find_first_not_of(spaces), text.size());
    return text.substr(begin, text.find_last_not_of(spaces) + 1 - begin);
}
