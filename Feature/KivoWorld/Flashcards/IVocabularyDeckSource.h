#pragma once
#include "Content/NarrelPayload.h"

// The two sides of a flashcard.
struct VocabularyPair {
    std::string TargetWord;
    std::string NativeTranslation;
    // Every spoken form that counts, the word itself first. Absent when there is no other.
    std::optional<std::vector<std::string>> AcceptedPronunciations = {};

    // Whether it is more than one word.
    static bool IsPhrasal(std::string_view targetWord);
};

// The words of the day.
class IVocabularyDeckSource {
public:
    virtual ~IVocabularyDeckSource() = default;
    virtual const std::vector<VocabularyPair>& Pairs() const = 0;
    virtual void SetEntries(const OrderedMap<std::string, KeywordPayload>* keywords) = 0;  // nothing clears them
    virtual void Clear() = 0;
};
