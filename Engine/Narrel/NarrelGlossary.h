#pragma once
#include <cstddef>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The translation of one word or phrase of a line. Occurrence counts from 1 where the line holds the same text more than once.
struct NarrelHint {
    std::string Token;
    int Occurrence = 1;
    std::string Translation;
};

// Translations of words and phrases, from lines like "buenos días = good morning". Letter case doesn't matter. A word without a
// translation, as in "Bramwell =", needs no hint.
class NarrelGlossary {
public:
    // Throws NarrelScriptError for a line that is no entry.
    void Add(std::string_view entry);
    bool IsEmpty() const { return _translations.empty(); }

    // The hints of a text, the longest phrases first. Entries of `own` go before this glossary's. Words that neither of them
    // knows are added to `unknown`.
    std::vector<NarrelHint> FindHints(const std::string& text, const NarrelGlossary& own,
                                      std::vector<std::string>& unknown) const;

private:
    std::map<std::string, std::string> _translations;  // by phrase: lower-case words with single spaces between them
    std::size_t _longestPhrase = 0;                    // in words
};
