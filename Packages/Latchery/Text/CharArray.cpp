/*
 * Builds text in one UTF-16 string that keeps its storage when it is emptied. Writers go through
 * Changing, which refuses a released buffer and marks the UTF-8 copy as stale; ToString rebuilds
 * that copy on demand. A float is written as a whole part and then its decimals, and a fraction
 * that rounds up to 1 is carried before any decimals are written.
 */
#include "Latchery/Text/CharArray.h"

#include "Common/Errors.h"
#include "Latchery/Text/Culture.h"
#include "Maths/Numbers.h"

#include <charconv>

#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace {

// The larger limit wins, so 2 and 4 give 4. Nine is the last index of PowTens.
int DecimalPlaces(int most, int least) { return std::clamp(std::max(most, least), 0, 9); }

// The digits of a fraction as a whole number; ten to the power of `places` if it rounds up to 1.
unsigned DecimalsOf(float fraction, int places) {
    return unsigned(RoundHalfToEven(Clamp01(fraction) * float(CharArray::PowTens[places])));
}

}  // namespace

bool CharArray::CaseInsensitiveInvariantComparer(char16_t a, char16_t b) { return u_tolower(a) == u_tolower(b); }

CharArray::CharArray(int capacity, std::pmr::memory_resource* allocator) : _chars(allocator) { _chars.reserve(capacity); }

CharArray& CharArray::CleanShared() {
    // Each call on a thread empties the same buffer, so finish with its text before calling code
    // that may use it too.
    thread_local CharArray shared(1024);
    return shared.Clear();
}

std::pmr::u16string& CharArray::Changing() {
    if (_isReleased) throw ObjectDisposed("CharArray");
    _isTextCurrent = false;
    return _chars;
}

const std::string& CharArray::ToString() const {
    if (_isReleased) throw ObjectDisposed("CharArray");
    if (_isTextCurrent) return _text;
    _isTextCurrent = true;
    _text.clear();
    // This constructor borrows the characters instead of copying them, and false says that no
    // terminator is promised. The conversion appends, hence the clearing before it.
    return icu::UnicodeString(false, _chars.data(), Length()).toUTF8String(_text);
}

CharArray& CharArray::Clear() {
    Changing().clear();
    return *this;
}

void CharArray::Release() {
    if (_isReleased) return;
    // Clear has to come before the flag is set, since Changing throws afterwards.
    Clear()._chars.shrink_to_fit();
    _isReleased = true;
}

CharArray& CharArray::Write(std::string_view utf8) {
    auto& chars = Changing();
    for (std::int32_t at = 0; at < std::ssize(utf8);) {
        UChar32 code = 0;
        // Moves `at` past one code point; malformed bytes become U+FFFD.
        U8_NEXT_OR_FFFD(utf8.data(), at, std::ssize(utf8), code);
        // A code point above U+FFFF takes two units, the lead first: U+1F600 becomes D83D DE00.
        if (U16_LENGTH(code) == 2) chars += U16_LEAD(code);
        chars += U16_LENGTH(code) == 2 ? U16_TRAIL(code) : char16_t(code);
    }
    return *this;
}

CharArray& CharArray::Write(std::u16string_view text) {
    Changing() += text;
    return *this;
}

CharArray& CharArray::WriteRepeated(char16_t character, int count) {
    // WriteDigits relies on a negative count writing nothing.
    Changing().append(std::max(count, 0), character);
    return *this;
}

void CharArray::Reverse(int startIndex, int endIndex) {
    if (startIndex < endIndex) std::reverse(&Changing().at(startIndex), &_chars.at(endIndex) + 1);
}

CharArray& CharArray::WriteDigits(std::uint64_t number, int leastDigits, std::u16string_view groupSeparator) {
    // The largest 64-bit number has 20 digits.
    std::array<char, 20> digits{};
    const int count = int(std::to_chars(digits.begin(), digits.end(), number).ptr - digits.data());
    WriteRepeated(u'0', leastDigits - count);
    for (int index = 0; index < count; ++index) {
        // A separator precedes a digit when a multiple of three digits is left: 1234567 gets one
        // at index 1 and at index 4.
        if (index > 0 && (count - index) % 3 == 0) Write(groupSeparator);
        Write(char16_t(digits[index]));
    }
    return *this;
}

CharArray& CharArray::Write(unsigned number) { return WriteDigits(number, 0, Culture::Current().GroupSeparator); }

CharArray& CharArray::Write(int number) {
    // Negating as unsigned also works for the lowest int, whose magnitude an int can't hold.
    return number < 0 ? Write(Culture::Current().NegativeSign).Write(0 - unsigned(number)) : Write(unsigned(number));
}

CharArray& CharArray::Write(float number, int maxDecimalPlaces, int minDecimalPlaces) {
    const int start = Length();
    if (number < 0) {
        // The sign waits until the digits are known: −0.004 to two places writes "0" and stays
        // without one.
        Write(-number, maxDecimalPlaces, minDecimalPlaces);
        if (_chars.find_first_of(u"123456789", start) != _chars.npos) _chars.insert(start, 1, u'-');  // zero has no sign
        return *this;
    }
    const int whole = ToWhole(number);
    Write(whole);

    // A float is good for about eight characters; what lies beyond them is noise.
    const double precision = PowTens[std::max(8 - (Length() - start), 0)];
    // 1234.5678 first writes "1,234", five characters, so three decimals are kept and the fraction
    // is 0.568. At the largest int the fraction is 0, which also keeps whole + 1 below from
    // overflowing.
    const float fraction = whole == std::numeric_limits<int>::max()
                               ? 0
                               : Clamp01(float(RoundHalfToEven((number - float(whole)) * precision) / precision));
    if (maxDecimalPlaces <= 0 || (fraction <= 1e-6f && minDecimalPlaces <= 0)) return *this;

    const int places = DecimalPlaces(maxDecimalPlaces, minDecimalPlaces);
    if (DecimalsOf(fraction, places) < PowTens[places]) return WriteDecimals(fraction, maxDecimalPlaces, minDecimalPlaces);
    // 1.996 to two places has decimals that round to 100, so the "1" is taken back and "2" is
    // written, or "2.00" if two places are required.
    SetLength(start);
    return Write(whole + 1).WriteDecimals(0, maxDecimalPlaces, minDecimalPlaces);
}

CharArray& CharArray::WriteDecimals(float fraction, int maxDecimalPlaces, int minDecimalPlaces) {
    int places = DecimalPlaces(maxDecimalPlaces, minDecimalPlaces);
    unsigned decimals = std::min(DecimalsOf(fraction, places), PowTens[places] - 1);  // there is no whole part to carry into
    // With at most three places and at least two, 0.5 goes from 500 to 50 and stops there.
    for (; places > std::max(minDecimalPlaces, 0) && decimals % 10 == 0; --places) decimals /= 10;
    // The padding restores leading zeros: 0.05 to two places has the decimals 5, written as "05".
    return places == 0 ? *this : Write(Culture::Current().DecimalSeparator).WriteRaw(decimals, places);
}
