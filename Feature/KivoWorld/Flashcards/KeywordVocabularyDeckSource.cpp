/*
 * Turns the day's keywords into flashcards, replacing the earlier deck on each call. A keyword
 * needs both a best translation and a prompt to become a card; one without either is logged and
 * left out.
 */
#include "Flashcards/KeywordVocabularyDeckSource.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

namespace {

void AddSpokenForms(const KeywordTranslationPayload& translation, std::vector<std::string>& forms) {
    // A blank translation adds nothing, not even its spoken alternatives.
    if (IsBlank(translation.Text)) return;
    forms.push_back(translation.Text);
    std::ranges::remove_copy_if(translation.SpeakAlternatives, std::back_inserter(forms), IsBlank);
}

VocabularyPair ToPair(const KeywordPayload& keyword) {
    std::vector<std::string> forms;
    AddSpokenForms(keyword.BestTranslation, forms);
    for (const auto& other : keyword.OtherAcceptedTranslations) AddSpokenForms(other, forms);

    VocabularyPair pair{keyword.BestTranslation.Text, keyword.Prompt};
    // One form alone is just the target word, so the field stays absent; "car" with the
    // alternative "auto" gives two and fills it.
    if (forms.size() >= 2) pair.AcceptedPronunciations = std::move(forms);
    return pair;
}

}  // namespace

void KeywordVocabularyDeckSource::SetEntries(const OrderedMap<std::string, KeywordPayload>* keywords) {
    Clear();
    if (!keywords) return;
    for (const auto& [key, keyword] : *keywords) {
        if (IsBlank(keyword.BestTranslation.Text) || IsBlank(keyword.Prompt))
            KivoWorldLog.Warning("[Flashcards] Keyword " + key + " has no drillable pair; skipped");
        else
            _pairs.push_back(ToPair(keyword));
    }
}
