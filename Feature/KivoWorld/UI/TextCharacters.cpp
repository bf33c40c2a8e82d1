/*
 * Splits, measures and converts UTF-8 text with ICU. Most functions go through an ICU string,
 * which counts in UTF-16 units, while ByteAtUtf16Unit reads the bytes directly. The root locale is
 * used throughout, so results don't depend on the device's language.
 */
#include "UI/TextCharacters.h"

#include <memory>
#include <utility>

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

// An "e" followed by a combining accent and an "a" gives two strings, the first with both code
// points. Empty text gives an empty list.
std::vector<std::string> SplitCharacters(const std::string& text) {
    const auto units = icu::UnicodeString::fromUTF8(text);
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> characters(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), status));
    characters->setText(units);
    std::vector<std::string> split;
    // The exchange makes the old end the next begin, so the pieces join without gaps or overlaps.
    for (int begin = characters->first(), end = characters->next(); end != icu::BreakIterator::DONE;
         begin = std::exchange(end, characters->next()))
        units.tempSubStringBetween(begin, end).toUTF8String(split.emplace_back());
    return split;
}

// The length can change: "ß" becomes "SS".
std::string ToUpperCase(const std::string& text) {
    std::string upper;
    return icu::UnicodeString::fromUTF8(text).toUpper(icu::Locale::getRoot()).toUTF8String(upper);
}

// An emoji above U+FFFF counts as two.
int CountUtf16Units(const std::string& text) { return icu::UnicodeString::fromUTF8(text).length(); }

// In "é😀a", unit 3 is byte 6: "é" takes one unit and two bytes, the emoji two units and four
// bytes. A unit inside a pair leads to the byte after the whole character, and one past the end to
// the size of the text.
std::size_t ByteAtUtf16Unit(std::string_view text, int unit) {
    const auto continues = [](char byte) { return (byte & 0xC0) == 0x80; };
    std::size_t byte = 0;
    // Once the units are used up, the loop still passes continuation bytes, so the result doesn't
    // fall inside a character.
    for (; byte < text.size() && (unit > 0 || continues(text[byte])); ++byte) {
        // A lead byte from 0xF0 starts a four-byte sequence, which UTF-16 writes as a surrogate
        // pair.
        const bool isPair = static_cast<unsigned char>(text[byte]) >= 0xF0;
        if (!continues(text[byte])) unit -= isPair ? 2 : 1;
    }
    return byte;
}

std::u16string ToUtf16(std::string_view text) {
    const auto units = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
    return {units.getBuffer(), std::size_t(units.length())};
}

std::u32string ToCodePoints(std::string_view text) {
    const auto units = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
    std::u32string codePoints;
    // Steps by whole code points, so a surrogate pair is read once.
    for (int i = 0; i < units.length(); i = units.moveIndex32(i, 1)) codePoints += char32_t(units.char32At(i));
    return codePoints;
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string text;
    icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(codePoints.data()), int(codePoints.size())).toUTF8String(text);
    return text;
}

bool IsWhiteSpace(char32_t codePoint) { return u_isUWhiteSpace(UChar32(codePoint)); }

// Looks at the last code point, not the last byte, since some white space takes several bytes in
// UTF-8.
bool EndsInWhiteSpace(const std::string& text) {
    const auto codePoints = ToCodePoints(text);
    return !codePoints.empty() && IsWhiteSpace(codePoints.back());
}
