/*
 * Gives exercises access to a single shared conversation and stops the microphone when the service
 * is disposed of. Callers get the same object each time, so one exercise has to be done with it
 * before the next begins.
 */
#pragma once
#include "Speaking/AIApiConfig.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"
#include "Speaking/Conversation/ISpeakingConversation.h"

class ISpeakingVoiceService {
public:
    virtual ~ISpeakingVoiceService() = default;
    virtual ISpeakingConversation& StartConversation(const SpeakingConversationConfig& config) = 0;
};

// Hands out the world's one conversation, which is initialised anew for each exercise.
class SpeakingVoiceService final : public ISpeakingVoiceService {
public:
    SpeakingVoiceService(const AIApiConfig& config, ISpeakingTranscriptProvider& transcriptProvider,
                         ISpeakingConversation& speakingConversation)
        : _config(config), _transcriptProvider(transcriptProvider), _speakingConversation(speakingConversation) {}
    void Dispose() { _transcriptProvider.CancelRecording(); }

    // The config isn't applied here, so the caller still has to initialise the conversation with
    // it. The reference isn't owned by the caller.
    ISpeakingConversation& StartConversation(const SpeakingConversationConfig&) override { return _speakingConversation; }
    float MaxRecordingDuration() const { return _config.ClampedRecordingDuration(); }

private:
    const AIApiConfig& _config;
    ISpeakingTranscriptProvider& _transcriptProvider;
    ISpeakingConversation& _speakingConversation;
};
