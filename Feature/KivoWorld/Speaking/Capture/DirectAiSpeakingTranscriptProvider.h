/*
 * Keeps the state of a single recording from StartRecording until GetTranscriptionAsync or
 * CancelRecording takes the clip away. Listeners hear of the start and of a failed capture during
 * StartRecording itself, and of the text once the upload has succeeded, shortly before the
 * awaiting caller gets it.
 */
#pragma once
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"

class ILanguageManager;
class IMicrophone;
class IServiceMappingProvider;
class IUserCredentialsStore;
class WebClient;
struct MicrophoneClip;
struct WebRequest;

// For a host that can't recognise speech: records with the engine's microphone, and has the backend transcribe the recording.
// The world doesn't register it.
class DirectAiSpeakingTranscriptProvider final : public Living, public ISpeakingTranscriptProvider {
public:
    // Everything passed in is held by reference and must outlive this object, including any upload
    // that is still running.
    DirectAiSpeakingTranscriptProvider(IUserCredentialsStore& credentialsStore, ILanguageManager& languageManager,
                                       IServiceMappingProvider& serviceMappingProvider, IMicrophone& microphone, WebClient& web,
                                       const Clocks& clocks)
        : _credentialsStore(credentialsStore),
          _languageManager(languageManager),
          _serviceMappingProvider(serviceMappingProvider),
          _microphone(microphone),
          _web(web),
          _clocks(clocks) {}
    void Dispose() override { CancelRecording(); }

    // True also after the microphone has filled its clip, until somebody takes the result or
    // cancels.
    bool IsRecording() const override { return _recordingClip != nullptr; }
    Event<>& OnCaptureFailed() override { return _onCaptureFailed; }
    Event<>& OnRecordingStarted() override { return _onRecordingStarted; }
    Event<Transcription>& OnTranscription() override { return _onTranscription; }

    void StartRecording(float maxRecordingDuration, std::optional<std::string> languageCode,
                        std::vector<std::string> contextualStrings) override;
    void CancelRecording() override;
    Task<Transcription> GetTranscriptionAsync(CancelToken token) override;

private:
    void ChooseMicrophone();
    void FailCapture(const std::string& reason);
    std::optional<std::string> StopAndEncode();
    WebRequest BuildUpload(const std::string& wav) const;
    Task<Transcription> UploadAsync(std::string wav, CancelToken token);
    bool IsLearningLanguage(std::string_view detected) const;

    IUserCredentialsStore& _credentialsStore;
    ILanguageManager& _languageManager;
    IServiceMappingProvider& _serviceMappingProvider;
    IMicrophone& _microphone;
    WebClient& _web;
    const Clocks& _clocks;
    Event<> _onCaptureFailed, _onRecordingStarted;
    Event<Transcription> _onTranscription;

    // Empty until a device has been found, then reused for every take.
    std::optional<std::string> _micDevice;
    // Doubles as the recording flag, so it must be null whenever no take is running.
    std::shared_ptr<const MicrophoneClip> _recordingClip;
    float _recordingMaxDuration = 0;
    // In real time, and meaningful only while there is a clip.
    double _recordingStartedAt = 0;
    // Outlives the failed start, so that GetTranscriptionAsync can report it, until the next
    // attempt or a cancel.
    bool _captureFailed = false;
};
