#include "Conversation/SpokenText.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace {

int EditDistance(const std::u32string& from, const std::u32string& to) {
    std::vector<int> row(to.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (const char32_t letter : from) {
        int diagonal = row[0]++;
        for (std::size_t i = 1; i < row.size(); ++i) {
            const int best = std::min({row[i] + 1, row[i - 1] + 1, diagonal + (letter != to[i - 1])});
            diagonal = std::exchange(row[i], best);
        }
    }
    return row.back();
}

// In Chinese and Japanese, which have no spaces, each sign counts as a word.
bool StandsAlone(UChar32 sign) {
    const auto rule = u_getIntPropertyValue(sign, UCHAR_LINE_BREAK);
    return rule == U_LB_IDEOGRAPHIC || rule == U_LB_CONDITIONAL_JAPANESE_STARTER;
}

bool IsAccent(UChar32 sign) { return ublock_getCode(sign) == UBLOCK_COMBINING_DIACRITICAL_MARKS; }

}  // namespace

SpokenText::SpokenText(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    const auto signs = icu::Normalizer2::getNFDInstance(status)->normalize(icu::UnicodeString::fromUTF8(text).foldCase(), status);
    bool isInWord = false;
    for (int i = 0; i < signs.length(); i = signs.moveIndex32(i, 1)) {
        const UChar32 sign = signs.char32At(i);
        if (IsAccent(sign)) continue;
        const bool isLetter = U_GET_GC_MASK(sign) & (U_GC_L_MASK | U_GC_M_MASK | U_GC_N_MASK);
        if (isLetter && (!isInWord || StandsAlone(sign))) _words.emplace_back();
        if (isLetter) _words.back() += char32_t(sign);
        isInWord = isLetter && !StandsAlone(sign);
    }
}

std::optional<SpokenText::Mention> SpokenText::Find(std::string_view phrase) const {
    const SpokenText sought(phrase);
    const auto letters = sought.Joined(0, sought._words.size()).size();
    const int forgiven = letters >= 12 ? 2 : letters >= 5 ? 1 : 0;
    const Mention nearest = Nearest(sought);
    return letters > 0 && nearest.WrongLetters <= forgiven ? std::optional(nearest) : std::nullopt;
}

SpokenText::Mention SpokenText::Nearest(const SpokenText& sought) const {
    const std::size_t count = sought._words.size();
    const auto letters = sought.Joined(0, count);
    Mention nearest{int(letters.size())};
    for (std::size_t first = 0; first < _words.size(); ++first)
        nearest = std::min(nearest, Mention{EditDistance(Joined(first, count), letters), first});
    return nearest;
}

std::u32string SpokenText::Joined(std::size_t first, std::size_t count) const {
    std::u32string joined;
    for (std::size_t i = first; i < std::min(first + count, _words.size()); ++i) joined += _words[i];
    return joined;
}
