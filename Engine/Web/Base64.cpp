/*
 * Converts bytes to base64 text, three bytes to four digits, and back again digit by digit.
 */
#include "Web/Base64.h"

#include <cstdint>
#include <stdexcept>

namespace {

constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string EncodeBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::uint32_t group = 0;
        // The cast keeps a negative char from setting the bits of the bytes before it.
        for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (i + k < bytes.size() ? std::uint8_t(bytes[i + k]) : 0);
        // One last byte gives two digits and two signs of padding: "M" becomes "TQ==".
        for (std::size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? Digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

// Padding may be missing: "TQ" and "TQ==" both give "M", and the 4 bits left over are dropped.
std::string DecodeBase64(std::string_view text) {
    if (text.size() % 4 == 0)
        for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
    // A single digit left over has only 6 bits, too few for a byte.
    if (text.size() % 4 == 1) throw std::invalid_argument("the base64 text is cut off");
    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    std::uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const auto digit = Digits.find(c);
        if (digit == Digits.npos) throw std::invalid_argument("the text is no base64");
        bits = bits << 6 | std::uint32_t(digit);
        count += 6;
        if (count < 8) continue;
        count -= 8;
        bytes += char(bits >> count);
    }
    return bytes;
}
