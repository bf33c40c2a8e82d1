/*
 * Runs one take at a time at the transcript provider and ties it to the card in hand. Listen
 * starts a take, AnswerAsync waits for the card's decision or the end of speech, and FinishAsync
 * or EndTake then closes the take. _isTakeLive tells whether provider events count. A take must be
 * closed before Listen is called for the next card, because StartTakeAsync gives up while one is
 * live.
 */
#include "Flashcards/FlashcardDrillMic.h"

#include "Foundation/KivoWorldLog.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"
#include "Tasks/Deadline.h"

FlashcardDrillMic::FlashcardDrillMic(ISpeakingTranscriptProvider& provider,
                                     IPublisher<FlashcardDrillMicStateChangedSignal>& statePublisher, const Clocks& clocks,
                                     float cardTimeoutSeconds, std::string languageCode, std::vector<std::string> vocabulary)
    : _provider(provider),
      _statePublisher(statePublisher),
      _clocks(clocks),
      _cardTimeoutSeconds(cardTimeoutSeconds),
      _languageCode(std::move(languageCode)),
      _vocabulary(std::move(vocabulary)) {
    const auto handleTranscription = [this](const Transcription& transcription) {
        if (const Card card = _card; card && _isTakeLive) card->HandleTranscription(transcription);
    };
    const auto handleStarted = [this] {
        if (_isTakeLive) ShowState(SpeakingMicState::Recording);
    };
    _subscriptions = {provider.OnTranscription().Subscribe(*this, handleTranscription),
                      provider.OnRecordingStarted().Subscribe(*this, handleStarted),
                      provider.OnCaptureFailed().Subscribe(*this, [this] { HandleCaptureFailed(); })};
}

void FlashcardDrillMic::Dispose() {
    if (std::exchange(_isDisposed, true)) return;
    _card.reset();
    _isTakeLive = false;
    for (auto& subscription : _subscriptions) subscription.Dispose();
    WakeAnswerLoop();
}

void FlashcardDrillMic::Listen(Card card) {
    _card = card;
    // While switched off, the card is kept but paused, and Toggle starts its take later.
    _isOn ? StartTakeAsync(card).Forget() : card->PauseListening();
}

Task<> FlashcardDrillMic::StartTakeAsync(Card card) {
    // The take that was switched off is cancelled with a delay. Starting before that would let the
    // late CancelRecording hit the new recording.
    if (_stopped) co_await *_stopped;
    // All of this may have changed during the wait. Of two starts that waited together, the second
    // finds the take live and leaves.
    if (_isDisposed || !_isOn || card != _card || card->IsDecided() || _isTakeLive) co_return;
    _isTakeLive = true;
    _takeStartedAt = _clocks.Real();
    card->ResumeListening();
    WakeAnswerLoop();
    _provider.StartRecording(_cardTimeoutSeconds, _languageCode, _vocabulary);
}

Task<> FlashcardDrillMic::AnswerAsync(Card card, CancelToken token) {
    card->Present();
    while (!card->IsDecided()) {
        token.ThrowIfCancelled();
        if (!_isTakeLive) {
            co_await WhenAny({card->Decision(), _changed.Result()}).Until(token);
        } else if (co_await WaitForEndOfSpeechAsync(card, token) && _isTakeLive && !card->IsDecided()) {
            // Without a card, switching off no longer cancels this take, which stays live until
            // FinishAsync or EndTake.
            _card.reset();
            co_return;
        }
    }
}

// False when the card was decided first, or something changed.
Task<bool> FlashcardDrillMic::WaitForEndOfSpeechAsync(Card card, CancelToken token) {
    // Time runs from the start of the take, not from Present. With a limit of 10 s and a take
    // begun 3 s ago, 7 s are left.
    const Deadline limit(std::max(0.0, _takeStartedAt + _cardTimeoutSeconds - _clocks.Real()), Clock::Real, token);
    const auto first = co_await Quietly(WhenAny({card->SpeechSettled(), card->Decision(), _changed.Result()}).Until(limit));
    token.ThrowIfCancelled();
    // No index means the time ran out, and index 0 is SpeechSettled; both end the speech.
    co_return !first || first == 0;
}

void FlashcardDrillMic::EndTake() {
    _card.reset();
    _isTakeLive = false;
    _provider.CancelRecording();
}

Task<Transcription> FlashcardDrillMic::FinishAsync(CancelToken token) {
    _card.reset();
    _isTakeLive = false;
    return _provider.GetTranscriptionAsync(std::move(token));
}

void FlashcardDrillMic::Toggle() {
    // Forgetting the shown state makes the next one go out even if it equals the last.
    _shownState.reset();
    if (_isOn) return TurnOff();
    _isOn = true;
    if (_card) StartTakeAsync(_card).Forget();
}

void FlashcardDrillMic::TurnOff() {
    _isOn = false;
    ShowState(SpeakingMicState::Idle);
    if (_isTakeLive && _card) {
        _isTakeLive = false;
        _card->PauseListening();
        _stopped = CancelTakeAsync(_card);
    }
    WakeAnswerLoop();
}

// What is being graded may still decide the card.
Task<> FlashcardDrillMic::CancelTakeAsync(Card card) {
    // The recording goes on at the provider until the partial in grading is done.
    co_await WhenAny({card->PartialsSettled(), card->Decision()});
    if (!_isDisposed) _provider.CancelRecording();
}

void FlashcardDrillMic::HandleCaptureFailed() {
    if (!_isTakeLive || !_card) return;
    KivoWorldLog.Warning("[Flashcards] The mic stopped capturing; it stays off until the player taps it");
    _isOn = _isTakeLive = false;
    _card->PauseListening();
    ShowState(SpeakingMicState::Idle);
    WakeAnswerLoop();
}

void FlashcardDrillMic::ShowState(SpeakingMicState state) {
    if (std::exchange(_shownState, state) != state) _statePublisher.Publish({state});
}
