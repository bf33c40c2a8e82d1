// Texts as sequences of characters: for titles that move letter by letter, and lines that wrap between them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

// As a reader counts them: an emoji or a letter with its accents is one.
std::vector<std::string> SplitCharacters(const std::string& text);
int CountUtf16Units(const std::string& text);
// Converts an offset in UTF-16 units, as the backend and the host give them, to one in bytes.
std::size_t ByteAtUtf16Unit(std::string_view text, int unit);

std::u16string ToUtf16(std::string_view text);
std::u32string ToCodePoints(std::string_view text);
std::string ToUtf8(std::u32string_view codePoints);
std::string ToUpperCase(const std::string& text);
bool IsWhiteSpace(char32_t codePoint);
bool EndsInWhiteSpace(const std::string& text);
