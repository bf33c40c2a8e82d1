#pragma once
#include "Bridge/SpeechRecognitionConfig.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"
#include "Speaking/Capture/Take.h"

class Clocks;
struct ApplicationPauseSignal;

// Has the host app record and recognise. What host and module may expect of each other stands in docs/embedding.md.
class BridgeSpeakingTranscriptProvider final : public Living, public ISpeakingTranscriptProvider {
public:
    BridgeSpeakingTranscriptProvider(EngioBridge& bridge, KivoWorldActivityFilter& filter,
                                     ISubscriber<ApplicationPauseSignal>& pauses, const Clocks& clocks);
    void Dispose() override;

    bool IsRecording() const override { return _take && !_take->IsOver(); }
    Event<>& OnCaptureFailed() override { return _onCaptureFailed; }
    Event<>& OnRecordingStarted() override { return _onRecordingStarted; }
    Event<Transcription>& OnTranscription() override { return _onTranscription; }

    // The host alone decides how long a recording may be.
    void StartRecording(float maxRecordingDuration, std::optional<std::string> languageCode,
                        std::vector<std::string> contextualStrings) override;
    void CancelRecording() override;
    Task<Transcription> GetTranscriptionAsync(CancelToken token) override;

private:
    using TakeRef = std::shared_ptr<Take>;

    template <class Payload>
    void Listen(KivoWorldActivityFilter& filter, KivoWorldActivityMessage message);
    void Handle(const SpeechRecognitionStartedPayload&);
    void Handle(const SpeechRecognitionStartFailedPayload& failure);
    void Handle(const SpeechRecognitionTranscriptionPayload& heard);
    void Handle(const SpeechRecognitionEndedPayload&);

    void Interrupt();

    Task<> StartAsync(TakeRef take, SpeechRecognitionConfig config);
    Task<> FinishAsync(TakeRef take);
    Task<> CancelAtHostAsync();
    Task<bool> SendCommandAsync(std::string type, Json payload);

    bool IsTakeAtHost() const { return _take && _take->IsAtHost(); }
    void NoteEnd();
    bool SettleEarlierEnd();
    void OweEnd(const Take& take) { _endsOwed += take.IsAtHost() && !take.IsEndTold; }

    Task<> AwaitLastWordsAsync(TakeRef take);
    void GiveUp(Take& take, const Transcription& result);
    void CloseMicrophone(Take& take);
    void Conclude(Take& take, const Transcription& result);

    EngioBridge& _bridge;
    const Clocks& _clocks;
    std::vector<Subscription> _subscriptions;
    Event<> _onCaptureFailed, _onRecordingStarted;
    Event<Transcription> _onTranscription;

    TakeRef _take;                               // the latest, until its result was asked for
    std::optional<Task<>> _lastCommandAnswered;  // of the last finish or cancel command
    int _endsOwed = 0;                           // of takes that were over before the host told their end
    double _endToldAt = -std::numeric_limits<double>::infinity();
};
