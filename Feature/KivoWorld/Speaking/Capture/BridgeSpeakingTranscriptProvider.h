#pragma once
#include "Bridge/SpeechRecognitionConfig.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"

// Has the host app record and recognise. The host's messages don't say which take they belong to, so they count only from the
// moment when a take's start command has left until the take ends.
class BridgeSpeakingTranscriptProvider final : public Living, public ISpeakingTranscriptProvider {
public:
    BridgeSpeakingTranscriptProvider(EngioBridge& bridge, KivoWorldActivityFilter& filter);
    void Dispose() override;

    bool IsRecording() const override { return _isRecording; }
    Event<>& OnCaptureFailed() override { return _onCaptureFailed; }
    Event<>& OnRecordingStarted() override { return _onRecordingStarted; }
    Event<Transcription>& OnTranscription() override { return _onTranscription; }

    // The host alone decides how long a recording may be.
    void StartRecording(float maxRecordingDuration, std::optional<std::string> languageCode,
                        std::vector<std::string> contextualStrings) override;
    void CancelRecording() override;
    Task<Transcription> GetTranscriptionAsync(CancelToken token) override;

private:
    template <class Payload>
    void Listen(KivoWorldActivityFilter& filter, KivoWorldActivityMessage message);
    void Handle(const SpeechRecognitionStartedPayload&);
    void Handle(const SpeechRecognitionStartFailedPayload& failure);
    void Handle(const SpeechRecognitionTranscriptionPayload& heard);
    void Handle(const SpeechRecognitionEndedPayload&);

    Task<> StartAsync(int id, SpeechRecognitionConfig config);
    Task<> SendForTakeAsync(int id, std::string type, Json payload);
    Task<bool> SendCommandAsync(std::string type, Json payload);
    void CompleteTake(const Transcription& result);

    bool IsCurrent(int id) const { return _isRecording && id == _recordingId; }
    bool IsSentTakeLive() const { return IsCurrent(_sentRecordingId); }

    EngioBridge& _bridge;
    std::vector<Subscription> _subscriptions;
    Event<> _onCaptureFailed, _onRecordingStarted;
    Event<Transcription> _onTranscription;

    bool _isRecording = false;
    int _recordingId = 0, _sentRecordingId = 0;
    std::optional<Task<>> _lastCommandAnswered;               // of the last finish or cancel command
    std::optional<Completion<Transcription>> _transcription;  // while somebody waits for the result
    std::optional<Transcription> _finalTranscription;         // a result that came before anybody asked
};
