/*
 * Splits a deck into cards still to be answered and graded cards on their way out, each of which
 * may hold a pooled document. Grading moves the front card from the first list to the second.
 * Whatever follows is timed by cues that share one lifetime, so clearing the deck stops them
 * together. The caller's wait hangs on a separate completion, which both the last cue and a clear
 * can fulfil.
 */
#pragma once
#include "Flashcards/FlashcardDeckView.h"
#include "UI/Flashcards/FlashcardDeckConfig.h"
#include "UI/Flashcards/FlashcardDeckWorldView.h"

// The deck that floats before the camera. It keeps the cards in order, and plays each verdict as a timeline of cues in real time.
// Only the cards in the visible slots have a document.
class FlashcardDeckWorldUiController final : public FlashcardDeckView {
public:
    Task<> ShowAsync(std::vector<VocabularyPair> pairs, bool translate, CancelToken token) override;
    void AppendCard(const VocabularyPair& pair) override;
    Task<> GradeAsync(bool correct, CancelToken token) override;
    Task<> HideAsync(CancelToken token) override;

    // More than a getter: the view first creates its documents if it has too few.
    Bounds DrawBounds() const override { return _view->DrawBounds(); }
    float IncorrectGradeDelaySeconds() const override { return _config->IncorrectGradeDelaySeconds; }
    float PrefixMatchGradeDelaySeconds() const override { return _config->PrefixMatchGradeDelaySeconds; }

protected:
    // The view counts its slots from the config, so it must have it before the first document is
    // made.
    void OnCreated() override { _view->Configure(_config.Share()); }
    void OnDisabled() override;

private:
    struct Card {
        std::string Front, Back;
        // Empty while the card is out of view, and again once it is released or its document has
        // passed to a redealt card.
        FlashcardDeckWorldView::CardDocument Document = {};
    };
    using CardRef = std::shared_ptr<Card>;

    CardRef NewCard(const VocabularyPair& pair) const;
    void Materialise(Card& card, const Vector3& position, float scale, float roll, int slot);
    void MaterialiseBehind(Card& card, int slot);
    void Move(const Card& card, int slot, const UiTKMotion& motion, float delay);
    void Release(Card& card);
    void ReleaseLeaving(const CardRef& card);
    void TakeOver(const CardRef& graded, Card& redeal);
    CardRef FindRedeal(const Card& graded) const;
    int VisibleCards() const { return std::min(int(_cards.size()), _config->VisibleSlots()); }

    void PlayCorrect(const CardRef& card);
    Task<> ReleaseAfterOutcome(CardRef card, CancelToken token);
    void PlayIncorrect(const CardRef& card);
    void FlyOut(const Card& card);
    void JumpToBack(const CardRef& graded, const CardRef& redeal);
    void PlayJumpSquash(const CardRef& card);
    void AdvanceStack();
    void UnlockAfter(float advanceSeconds);
    void Clear();

    void Cue(float seconds, std::function<void()> action) { RunCue(seconds, std::move(action), _outcomes).Forget(); }
    // The action is taken by value, so that it lives in the coroutine for as long as the wait.
    Task<> RunCue(float seconds, std::function<void()> action, CancelToken token);

    Asset<FlashcardDeckConfig> _config;
    Ref<FlashcardDeckWorldView> _view;

    // The index is the slot to move to. Right after a grade the cards still stand one slot behind
    // it.
    std::vector<CardRef> _cards;    // by slot
    std::vector<CardRef> _leaving;  // graded, and still moving
    bool _translate = false;
    // Replaced at each grade, and completed when the next answer may come.
    Completion<> _nextAnswer;
    Lifetime _outcomes{*this};

public:
    using Serialised =
        Members<FlashcardDeckWorldUiController, &FlashcardDeckWorldUiController::_config, &FlashcardDeckWorldUiController::_view>;
};
