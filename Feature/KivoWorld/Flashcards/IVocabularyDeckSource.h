#pragma once
#include "Content/NarrelPayload.h"

// The words of the day.
class IVocabularyDeckSource {
public:
    virtual ~IVocabularyDeckSource() = default;
    virtual void SetEntries(const OrderedMap<std::string, KeywordPayload>* keywords) = 0;  // nothing clears them
};
