#pragma once
#include "Flashcards/FlashcardSignals.h"
#include "Flashcards/Grading/FlashcardCardGrader.h"
#include "Messaging/MessageChannel.h"

class ISpeakingTranscriptProvider;

// The microphone of one round. It records a take for each card and hands the transcripts to that card. It starts switched on;
// the learner can switch it, and a failed capture switches it off.
class FlashcardDrillMic final : public Living {
public:
    using Card = std::shared_ptr<FlashcardCardGrader>;

    // The vocabulary tells the recogniser what to expect.
    FlashcardDrillMic(ISpeakingTranscriptProvider& provider, IPublisher<FlashcardDrillMicStateChangedSignal>& statePublisher,
                      const Clocks& clocks, float cardTimeoutSeconds, std::string languageCode,
                      std::vector<std::string> vocabulary);
    // Leaves a live recording to its owner.
    void Dispose();

    void Listen(Card card);
    // Presents the card. Ends when it is decided, or when its take should be finished: the speech has settled or the time is up.
    // While the microphone is off there is no time limit.
    Task<> AnswerAsync(Card card, CancelToken token);
    void EndTake();  // also one that is being finished
    Task<Transcription> FinishAsync(CancelToken token);

    bool IsOn() const { return _isOn; }
    void Toggle();

private:
    Task<> StartTakeAsync(Card card);
    Task<bool> WaitForEndOfSpeechAsync(Card card, CancelToken token);
    void TurnOff();
    Task<> CancelTakeAsync(Card card);
    void HandleCaptureFailed();
    void ShowState(SpeakingMicState state);
    void WakeAnswerLoop() { std::exchange(_changed, {}).Complete(); }

    ISpeakingTranscriptProvider& _provider;
    IPublisher<FlashcardDrillMicStateChangedSignal>& _statePublisher;
    const Clocks& _clocks;
    const float _cardTimeoutSeconds;
    const std::string _languageCode;
    const std::vector<std::string> _vocabulary;

    std::vector<Subscription> _subscriptions;
    Card _card;
    std::optional<Task<>> _stopped;  // ends when the take that was switched off has been cancelled at the host
    Completion<> _changed;
    std::optional<SpeakingMicState> _shownState;
    double _takeStartedAt = 0;
    bool _isOn = true, _isTakeLive = false, _isDisposed = false;
};
