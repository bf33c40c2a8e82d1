#pragma once
#include "Flashcards/IVocabularyDeckSource.h"
#include "Maths/Bounds.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

// The cards of a round, as the learner sees them.
class FlashcardDeckView : public Component {
public:
    // When translating, the cards show the learner's own language.
    virtual Task<> ShowAsync(std::vector<VocabularyPair> pairs, bool translate, CancelToken token) = 0;
    // Puts a pair that is dealt again at the back.
    virtual void AppendCard(const VocabularyPair& pair) = 0;
    // Plays the verdict on the front card, and ends when the next one can be answered.
    virtual Task<> GradeAsync(bool correct, CancelToken token) = 0;
    virtual Task<> HideAsync(CancelToken token) = 0;

    virtual Bounds DrawBounds() const = 0;  // in the world

    // How long the learner must be quiet after something wrong, and after the mere start of the right word.
    virtual float IncorrectGradeDelaySeconds() const = 0;
    virtual float PrefixMatchGradeDelaySeconds() const = 0;
};
