#pragma once
#include <cstddef>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The translation of one word or phrase of a line. Occurrence counts from 1 where the line holds the same text more than once.
struct NarrelHint {
    std::string Token;
    int Occurrence = 1;
    std::string Translation;
    std::string Romanization;
};

// Translations of words and phrases. Letter case and the shape of apostrophes don't matter.
//
//     buenos días = good morning
//     猫 [neko] = cat                 with its romanisation
//     Bramwell =                      needs no hint
class NarrelGlossary {
public:
    // Throws NarrelScriptError for a line that is no entry, and for a phrase that was added before.
    void Add(std::string_view entry);

    // The hints of a text, which may hold rich-text tags. At each word the longest entry wins, and among equally long ones that
    // of the first glossary. Words that no glossary knows are added to `unknown`.
    static std::vector<NarrelHint> FindHints(std::string_view text, std::span<const NarrelGlossary* const> glossaries,
                                             std::vector<std::string>& unknown);

private:
    struct Entry {
        std::string Translation, Romanization;
    };
    static const Entry* Find(const std::string& phrase, std::span<const NarrelGlossary* const> glossaries);

    std::map<std::string, Entry> _entries;  // by phrase: in lower case, with single spaces
    std::size_t _longestPhrase = 0;         // in bytes
};
