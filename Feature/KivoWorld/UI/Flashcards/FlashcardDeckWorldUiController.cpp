/*
 * Runs the flashcard deck: it deals the cards, plays the verdict on the front one and moves the
 * rest up. GradeAsync takes the front card out of the deck, starts a correct or incorrect timeline
 * and waits until the next answer may come. The timelines are cues on one shared lifetime, which
 * Clear restarts before it gives the documents back. Cards borrow documents from the view's pool
 * while they are in view or leaving. To deal a card again, append it before it is graded, because
 * the grading looks for it at the end of the deck.
 */
#include "UI/Flashcards/FlashcardDeckWorldUiController.h"

#include "UI/Flashcards/FlashcardWorldCard.h"

namespace {

constexpr float UiPxPerSpecPx = 0.9056604f, CardHeightUiPx = 144;

}  // namespace

Task<> FlashcardDeckWorldUiController::ShowAsync(std::vector<VocabularyPair> pairs, bool translate, CancelToken) {
    Clear();
    // The old deck is gone by now, so an inactive controller is left with no cards, and GradeAsync
    // then returns at once.
    if (!IsActive()) co_return;
    _view->PlaceAboveEdge();
    _view->EnsureDocuments();
    _translate = translate;
    for (const auto& pair : pairs) _cards.push_back(NewCard(pair));
    for (int slot = 0; slot < VisibleCards(); ++slot) {
        Materialise(*_cards[slot], _config->SlotPosition(slot) + _config->IntroOffset, 0, _config->IntroRoll, slot);
        // The cards come in one after the other: by default slot 0 has no extra delay and slot 3
        // waits 0.3 s.
        Move(*_cards[slot], slot, _config->IntroMotion, _config->IntroStaggerSeconds * float(slot));
    }
}

// The card that is about to be graded still stands in front.
void FlashcardDeckWorldUiController::AppendCard(const VocabularyPair& pair) {
    if (!IsActive()) return;
    // Counts the front card too. With four visible slots and three cards, the new one gets slot 3
    // and a document; with four cards it gets slot 4 and stays without one until AdvanceStack
    // brings it into view.
    const int slot = int(_cards.size());
    Card& card = *_cards.emplace_back(NewCard(pair));
    if (slot == 1 || slot >= _config->VisibleSlots()) return;  // a last card hands its document over where it stands
    MaterialiseBehind(card, slot);
    Move(card, slot, _config->SlotForce, _config->AdvanceDelaySeconds(slot));
}

Task<> FlashcardDeckWorldUiController::GradeAsync(bool correct, CancelToken token) {
    if (_cards.empty()) co_return;
    // A copy of the pointer, so the card outlives its removal from either list.
    const CardRef card = _leaving.emplace_back(_cards.front());
    // From here the index of a card is the slot it will move to. On screen it still stands one
    // slot further back until AdvanceStack runs.
    _cards.erase(_cards.begin());
    if (card->Document) _view->SetLeavingOrder(card->Document);

    // A fresh completion, since the one before may already be complete and would let the wait
    // below pass at once.
    _nextAnswer = {};
    correct ? PlayCorrect(card) : PlayIncorrect(card);
    co_await _nextAnswer.Result().Until(token);
}

Task<> FlashcardDeckWorldUiController::HideAsync(CancelToken) { co_return Clear(); }

void FlashcardDeckWorldUiController::OnDisabled() {
    // The cards hand their documents back before the view destroys them.
    Clear();
    if (_view) _view->DestroyDocuments();
}

void FlashcardDeckWorldUiController::Clear() {
    // Comes first, so that the cues of the old deck end before their cards lose their documents.
    _outcomes.Restart();
    for (const CardRef& card : std::exchange(_cards, {})) Release(*card);
    for (const CardRef& card : std::exchange(_leaving, {})) Release(*card);
    // Frees a GradeAsync that still waits, as the cue that would have completed this has just been
    // cancelled.
    _nextAnswer.Complete();
}

void FlashcardDeckWorldUiController::PlayCorrect(const CardRef& card) {
    if (const auto document = card->Document.Lock()) {
        document->Outcome.Begin()
            .Scale(_config->CorrectSquashXSegments, _config->CorrectSquashYSegments, document->Face().Squash, 1, 2)
            .Translate(_config->CorrectLiftSegments, document->Face().Control, {0, 0}, {0, UiPxPerSpecPx})
            .Play();
        ReleaseAfterOutcome(card, _outcomes).Forget();
    } else {
        // Without a document there is no outcome to wait for, so the card is dropped when the lift
        // would have ended.
        Cue(_config->CorrectLiftSegments.EndSeconds(), [this, card] { ReleaseLeaving(card); });
    }
    Cue(_config->CorrectColorSeconds, [card] {
        if (card->Document) card->Document->Face().MarkCorrect();
    });
    // By default the stack starts to move at 0.75 s, shortly before the lift ends at 0.8167 s. The
    // next answer is let in at 0.75 + 0.4 = 1.15 s.
    Cue(_config->CorrectAdvanceSeconds, [this] { AdvanceStack(); });
    UnlockAfter(_config->CorrectAdvanceSeconds);
}

Task<> FlashcardDeckWorldUiController::ReleaseAfterOutcome(CardRef card, CancelToken token) {
    co_await card->Document->Outcome.ToTaskora(token);
    // After a cancel there is nothing left to do, because Clear releases the leaving cards itself.
    if (!token.IsCancelled()) ReleaseLeaving(card);
}

void FlashcardDeckWorldUiController::PlayIncorrect(const CardRef& card) {
    if (const auto document = card->Document.Lock()) {
        document->Face().MarkIncorrect();
        document->Outcome.Begin().Scale(_config->PopXSegments, _config->PopYSegments, document->Face().Control, 1, 2).Play();
    }
    Cue(_config->RevealSeconds, [card] {
        if (card->Document) card->Document->Face().SetText(card->Back);
    });

    const float leaves = _config->IncorrectLeaveSeconds;
    if (const CardRef redeal = FindRedeal(*card)) {
        Cue(leaves, [this, card, redeal] { JumpToBack(card, redeal); });
        // A jump delays the stack, so the unlock waits for it too: by default 1.2667 + 0.5833 +
        // 0.4 = 2.25 s. If only the redealt card is left nothing jumps, and it is 1.6667 s.
        UnlockAfter(leaves + (_cards.size() >= 2 ? _config->JumpAdvanceSeconds : 0));
    } else {
        Cue(leaves, [this, card] { FlyOut(*card); });
        Cue(leaves + _config->Exit.EndSeconds(), [this, card] { ReleaseLeaving(card); });
        UnlockAfter(leaves);
    }
}

void FlashcardDeckWorldUiController::FlyOut(const Card& card) {
    if (card.Document)
        card.Document->MoveTo(_config->SlotPosition(0) + _config->ExitOffset, _config->SlotScale(0), _config->Exit, 0);
    AdvanceStack();
}

void FlashcardDeckWorldUiController::JumpToBack(const CardRef& graded, const CardRef& redeal) {
    // A copy, because TakeOver empties the card's own reference and the document is still needed
    // afterwards.
    const auto document = graded->Document;
    if (!document) return;
    const int count = int(_cards.size());
    // Only the redealt card is left, so there is nothing to jump behind. The document stays in
    // front and turns back to the question.
    if (count == 1) {
        TakeOver(graded, *redeal);
        _view->SetSlotOrder(document, 0);
        return document->Face().ShowFront(redeal->Front);
    }

    // It lands one slot behind its place, and moves up with the others.
    const bool isInView = count <= _config->VisibleSlots();
    // With three cards left and four visible slots this is slot 3, while the redealt card has
    // index 2. With five left it is slot 4, out of view, and the document goes back to the pool on
    // landing.
    const int slot = VisibleCards();
    PlayJumpSquash(graded);
    document->JumpTo(_config->SlotPosition(slot), _config->SlotScale(slot), _config->JumpTravelSegments,
                     _config->JumpLiftSegments,
                     _config->JumpPeakSpecPx(slot) * UiPxPerSpecPx / FlashcardDeckWorldView::PanelPixelsPerUnit);
    Cue(_config->JumpDrawOrderSeconds, [=, this] {
        _view->SetSlotOrder(document, slot);
        if (isInView) document->Face().ShowFront(redeal->Front);
    });
    // By default this comes at 0.5667 s, just before the stack advances at 0.5833 s, so the
    // redealt card already owns the landed document when it moves up.
    Cue(_config->JumpLiftSegments.EndSeconds(), [=, this] { isInView ? TakeOver(graded, *redeal) : ReleaseLeaving(graded); });
    Cue(_config->JumpAdvanceSeconds, [this] { AdvanceStack(); });
}

// The face crouches on its lower edge, and the word follows its middle.
void FlashcardDeckWorldUiController::PlayJumpSquash(const CardRef& card) {
    const auto document = card->Document;
    const SegmentedMotion& squashY = _config->JumpSquashYSegments;
    // The label shifts by half the height that the face loses: at a squash of -0.15 the face
    // stands at 0.85 of its height, and its middle sinks by 0.15 * 72 = 10.8 pixels.
    document->Outcome.Begin()
        .Scale(_config->JumpSquashXSegments, squashY, document->Face().Squash, 1, 2)
        .Translate(squashY, document->Face().Label, {0, 0}, {0, -CardHeightUiPx / 2})
        .Play();
    document->Face().AnchorSquashToBottom(true);
    Cue(squashY.EndSeconds(), [document] { document->Face().AnchorSquashToBottom(false); });
}

void FlashcardDeckWorldUiController::AdvanceStack() {
    for (int slot = 0; slot < VisibleCards(); ++slot) {
        Card& card = *_cards[slot];
        // A card that has just come into view gets its document one slot further back, so it moves
        // up like the others.
        if (!card.Document) MaterialiseBehind(card, slot);
        // The delay goes by the slot that the card leaves, which is one behind its new one.
        Move(card, slot, _config->SlotAdvance, _config->AdvanceDelaySeconds(slot + 1));
    }
}

void FlashcardDeckWorldUiController::UnlockAfter(float advanceSeconds) {
    Cue(advanceSeconds + _config->UnlockAfterAdvanceSeconds, [this] { _nextAnswer.Complete(); });
}

Task<> FlashcardDeckWorldUiController::RunCue(float seconds, std::function<void()> action, CancelToken token) {
    // Real time keeps the cues in step with the card moves, which ignore the time scale too.
    co_await Delay(seconds, token, Clock::Real);
    action();
}

FlashcardDeckWorldUiController::CardRef FlashcardDeckWorldUiController::NewCard(const VocabularyPair& pair) const {
    return _translate ? std::make_shared<Card>(pair.NativeTranslation, pair.TargetWord)
                      : std::make_shared<Card>(pair.TargetWord, pair.NativeTranslation);
}

FlashcardDeckWorldUiController::CardRef FlashcardDeckWorldUiController::FindRedeal(const Card& graded) const {
    // Both sides must match, as two cards may share a word. Only the last card is compared,
    // because AppendCard adds at the end.
    const bool isLast = !_cards.empty() && _cards.back()->Front == graded.Front && _cards.back()->Back == graded.Back;
    return isLast ? _cards.back() : nullptr;
}

void FlashcardDeckWorldUiController::Materialise(Card& card, const Vector3& position, float scale, float roll, int slot) {
    card.Document = _view->TakeDocument();
    card.Document->Show(card.Front, position, scale, roll);
    _view->SetSlotOrder(card.Document, slot);
}

void FlashcardDeckWorldUiController::MaterialiseBehind(Card& card, int slot) {
    Materialise(card, _config->SlotPosition(slot + 1), _config->SlotScale(slot + 1), 0, slot + 1);
}

void FlashcardDeckWorldUiController::Move(const Card& card, int slot, const UiTKMotion& motion, float delay) {
    if (!card.Document) return;
    // The draw order changes at once, even if the move itself is delayed.
    _view->SetSlotOrder(card.Document, slot);
    card.Document->MoveTo(_config->SlotPosition(slot), _config->SlotScale(slot), motion, delay);
}

void FlashcardDeckWorldUiController::Release(Card& card) {
    // Emptying the reference makes a second release harmless: the view ignores an empty document.
    const auto document = std::exchange(card.Document, nullptr);
    if (_view) _view->ReturnDocument(document);
}

void FlashcardDeckWorldUiController::ReleaseLeaving(const CardRef& card) {
    // The reference passed in must not point into the list, since the erase would shift or destroy
    // it before the next line. The callers pass their own copies.
    std::erase(_leaving, card);
    Release(*card);
}

void FlashcardDeckWorldUiController::TakeOver(const CardRef& graded, Card& redeal) {
    std::erase(_leaving, graded);
    // The document that the redealt card may already hold goes back first. Overwriting the
    // reference would keep it out of the pool.
    Release(redeal);
    redeal.Document = std::exchange(graded->Document, nullptr);
}
