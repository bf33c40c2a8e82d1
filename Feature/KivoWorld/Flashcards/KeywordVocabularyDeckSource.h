#pragma once
#include "Flashcards/IVocabularyDeckSource.h"

// Makes a card of each of the day's keywords.
class KeywordVocabularyDeckSource final : public IVocabularyDeckSource {
public:
    const std::vector<VocabularyPair>& Pairs() const override { return _pairs; }
    void SetEntries(const OrderedMap<std::string, KeywordPayload>* keywords) override;
    void Clear() override { _pairs.clear(); }

private:
    std::vector<VocabularyPair> _pairs;
};
