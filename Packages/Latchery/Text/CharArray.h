#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <memory_resource>
#include <string>
#include <string_view>

// A text buffer that is written again and again without allocating. It holds UTF-16, and lengths count those units.
// Writers append, and return the buffer.
class CharArray {
public:
    static constexpr std::u16string_view DigitsAsChars = u"0123456789";
    static constexpr std::array<unsigned, 10> PowTens{1, 10, 100, 1000, 10000, 100000, 1000000, 10000000, 100000000, 1000000000};
    // Whether two characters are equal, in the form that the standard algorithms take.
    static bool CaseInsensitiveInvariantComparer(char16_t a, char16_t b);
    static bool CaseSensitiveOrdinalComparer(char16_t a, char16_t b) { return a == b; }
    static int CountDigits(std::uint64_t number) { return number == 0 ? 0 : 1 + CountDigits(number / 10); }

    explicit CharArray(int capacity = 32, std::pmr::memory_resource* allocator = std::pmr::get_default_resource());
    // The calling thread's own, emptied.
    static CharArray& CleanShared();

    int Length() const { return int(_chars.size()); }
    void SetLength(int length) { Changing().resize(length); }
    void EnsureLengthAvailable(int length) { Changing().reserve(length); }
    std::u16string_view Chars() const { return _chars; }
    const std::string& ToString() const;  // UTF-8; kept until the next change
    CharArray& Clear();
    // Gives the storage back. It is empty then, and any other use throws ObjectDisposed.
    void Release();

    CharArray& Write(std::string_view utf8);
    CharArray& Write(std::u16string_view text);
    // A negative length means the rest.
    CharArray& Write(std::u16string_view text, int index, int length) {
        return Write(text.substr(index, length < 0 ? text.npos : length));
    }
    CharArray& Write(char16_t character) { return WriteRepeated(character, 1); }
    CharArray& WriteRepeated(char16_t character, int count);
    void Reverse(int startIndex, int endIndex);  // both included

    // In the current culture: "1,234.5". Without decimal places the fraction is dropped, not rounded.
    CharArray& Write(int number);
    CharArray& Write(unsigned number);
    CharArray& Write(float number, int maxDecimalPlaces, int minDecimalPlaces);
    // The separator and the digits of a fraction below 1, without trailing zeros; nothing if no digit is left.
    CharArray& WriteDecimals(float fraction, int maxDecimalPlaces, int minDecimalPlaces);

    // Plain digits: "-007".
    template <std::integral Number>
    CharArray& WriteRaw(Number number, int padWithZeroesTo = 0) {
        const auto bits = std::uint64_t(number);
        return number < 0 ? Write(u'-').WriteDigits(0 - bits, padWithZeroesTo) : WriteDigits(bits, padWithZeroesTo);
    }

private:
    std::pmr::u16string& Changing();
    CharArray& WriteDigits(std::uint64_t number, int leastDigits, std::u16string_view groupSeparator = {});

    std::pmr::u16string _chars;
    mutable std::string _text;
    mutable bool _isTextCurrent = false;
    bool _isReleased = false;
};
