#include "Narrel/NarrelGlossary.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"

#include <algorithm>

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace {

// A word of a text: where it lies, and how the glossary spells it.
struct Word {
    std::size_t Begin, End;
    std::string Spelling;
};

std::vector<Word> FindWords(const std::string& text) {
    std::vector<Word> words;
    bool inWord = false;
    for (std::size_t next = 0; next < text.size();) {
        const auto begin = next;
        const int character = TakeCharacter(text, next);
        const bool belongs = u_isalpha(character) || character == '\'' || u_charType(character) == U_NON_SPACING_MARK;
        if (belongs && !inWord) words.push_back({begin, begin, {}});
        if (belongs) words.back().End = next;
        inWord = belongs;
    }
    for (auto& word : words)
        icu::UnicodeString::fromUTF8(text.substr(word.Begin, word.End - word.Begin))
            .toLower(icu::Locale::getRoot())
            .toUTF8String(word.Spelling);
    return words;
}

std::string Join(const std::vector<Word>& words, std::size_t first, std::size_t count) {
    std::string phrase;
    for (std::size_t i = first; i < first + count; ++i) phrase += (i > first ? " " : "") + words[i].Spelling;
    return phrase;
}

// Only spaces may lie between the words of a phrase.
bool IsPhrase(const std::string& text, const std::vector<Word>& words, std::size_t first, std::size_t count) {
    for (std::size_t i = first + 1; i < first + count; ++i)
        if (text.find_first_not_of(' ', words[i - 1].End) != words[i].Begin) return false;
    return true;
}

// Counts as readers of hints do: each search begins after the previous match.
int CountOccurrence(const std::string& text, const std::string& token, std::size_t place) {
    int occurrence = 1;
    for (auto at = text.find(token); at < place; at = text.find(token, at + token.size())) ++occurrence;
    return occurrence;
}

}  // namespace

void NarrelGlossary::Add(std::string_view entry) {
    const auto sign = entry.find('=');
    const auto words = FindWords(std::string(entry.substr(0, sign)));
    if (sign == std::string_view::npos || words.empty()) throw NarrelScriptError("expected 'word = translation'");
    const auto phrase = Join(words, 0, words.size());
    if (!_translations.emplace(phrase, Trimmed(entry.substr(sign + 1))).second)
        throw NarrelScriptError("'" + phrase + "' has a translation already");
    _longestPhrase = std::max(_longestPhrase, words.size());
}

std::vector<NarrelHint> NarrelGlossary::FindHints(const std::string& text, const NarrelGlossary& own,
                                                  std::vector<std::string>& unknown) const {
    std::vector<NarrelHint> hints;
    const auto words = FindWords(text);
    for (std::size_t first = 0; first < words.size();) {
        std::size_t count = std::min(std::max(_longestPhrase, own._longestPhrase), words.size() - first);
        const std::string* translation = nullptr;
        for (; count > 0; --count) {
            if (!IsPhrase(text, words, first, count)) continue;
            const auto phrase = Join(words, first, count);
            for (const auto* glossary : {&own, this}) {
                const auto found = glossary->_translations.find(phrase);
                if (found != glossary->_translations.end() && !translation) translation = &found->second;
            }
            if (translation) break;
        }
        if (!translation) {
            unknown.push_back(words[first++].Spelling);
            continue;
        }
        const auto begin = words[first].Begin;
        const auto token = text.substr(begin, words[first + count - 1].End - begin);
        if (!translation->empty()) hints.push_back({token, CountOccurrence(text, token, begin), *translation});
        first += count;
    }
    return hints;
}
