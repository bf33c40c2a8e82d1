#pragma once
#include "Messaging/Event.h"
#include "Speaking/Capture/Transcription.h"
#include "Tasks/Task.h"

// Records the learner and tells what they said. One recording is a take: StartRecording, then either GetTranscriptionAsync or
// CancelRecording.
class ISpeakingTranscriptProvider {
public:
    virtual ~ISpeakingTranscriptProvider() = default;

    virtual bool IsRecording() const = 0;
    virtual Event<>& OnCaptureFailed() = 0;
    virtual Event<>& OnRecordingStarted() = 0;
    virtual Event<Transcription>& OnTranscription() = 0;  // partial ones too

    // Does nothing during a take. The contextual strings are phrases that the recogniser should expect.
    virtual void StartRecording(float maxRecordingDuration, std::optional<std::string> languageCode,
                                std::vector<std::string> contextualStrings) = 0;
    virtual void CancelRecording() = 0;
    // Ends the take, and gives its final result.
    virtual Task<Transcription> GetTranscriptionAsync(CancelToken token) = 0;

    virtual void Dispose() = 0;
};
