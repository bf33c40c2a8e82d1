/*
 * Splits a text with ICU into words and what stands between them, and builds the text to speak
 * from the same parts, some of them respelled. For each code point of the spoken text it keeps
 * where its part begins in the original, so that PlaceOf can lead back from the synthesizer's
 * positions.
 */
#include "Voices/Reading.h"

#include "Records/TextCase.h"

#include <algorithm>
#include <memory>
#include <utility>

#include <unicode/brkiter.h>
#include <unicode/unistr.h>

namespace {

// "Mmmm" is looked up as "mm".
std::string KeyOf(const std::string& word) {
    std::string key;
    for (const char letter : LowerCase(word))
        if (!key.ends_with(std::string(2, letter))) key += letter;
    return key;
}

}  // namespace

Reading::Reading(const std::string& original, const Respellings& respellings) {
    const auto units = icu::UnicodeString::fromUTF8(original);
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> breaks(icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), status));
    breaks->setText(units);
    // Each end becomes the next begin, so the parts cover the text without gaps.
    for (int begin = breaks->first(), end = breaks->next(); end != icu::BreakIterator::DONE;
         begin = std::exchange(end, breaks->next())) {
        const bool isWord = breaks->getRuleStatus() != UBRK_WORD_NONE;
        auto& part = Parts.emplace_back("", begin, end, units.countChar32(0, begin), units.countChar32(0, end), isWord);
        units.tempSubStringBetween(begin, end).toUTF8String(part.Text);

        const auto respelling = respellings.find(KeyOf(part.Text));
        const std::string& text = respelling == respellings.end() ? part.Text : respelling->second;
        Text += text;
        // A respelling of three code points for a part that begins at 4 adds 4, 4, 4.
        _places.resize(_places.size() + std::size_t(icu::UnicodeString::fromUTF8(text).countChar32()), part.FirstCodePoint);
    }
}

// A position past the end counts as the last one. An empty text has no places, and at throws.
int Reading::PlaceOf(int codePoint) const { return _places.at(std::min(std::size_t(codePoint), _places.size() - 1)); }
