/*
 * Lists the messages the host can send to the world and the payload that goes with each. Speech
 * messages follow a recording from its start, or failed start, through transcriptions to its end;
 * the others pass on settings and the state of the network.
 */
#pragma once
#include "Lifecycle/ActivityMessageFilter.h"

// What the host tells the world while it runs, and what comes with each message.
enum class KivoWorldActivityMessage {
    SpeechRecognitionStarted,
    SpeechRecognitionStartFailed,
    SpeechRecognitionTranscription,
    SpeechRecognitionEnded,
    SetDebugMenuEnabled,  // nobody listens to it
    SetHapticsEnabled,
    SetNetworkAvailability,
};

// The order counts here and in the two enums below: WireName uses the number as an index into its
// table.
enum class SpeechRecognitionStartFailureReason { PermissionDenied, Unavailable, CancelledBeforeStart };
enum class SpeechRecognitionTranscriptionError {
    AudioRecordingFailure,
    RecognitionFailure,
    TimedOut,
    RecognizerError,
    DictationError
};
enum class SpeechRecognitionEndReason { Finished, Cancelled };
std::string WireName(SpeechRecognitionStartFailureReason reason);
std::string WireName(SpeechRecognitionTranscriptionError error);
std::string WireName(SpeechRecognitionEndReason reason);

struct SpeechRecognitionStartedPayload {};

struct SpeechRecognitionStartFailedPayload {
    // Empty braces give the enumerator numbered 0, here PermissionDenied, so a sender has to set
    // the real reason.
    SpeechRecognitionStartFailureReason Reason = {};
};

struct SpeechRecognitionTranscriptionPayload {
    std::vector<std::string> Transcriptions;
    bool IsFinal = false;
    // Empty when nothing went wrong.
    std::optional<SpeechRecognitionTranscriptionError> Error;
};

struct SpeechRecognitionEndedPayload {
    // Finished unless set, so a cancelled recording must say so.
    SpeechRecognitionEndReason Reason = {};
};

struct SetDebugMenuEnabledPayload {
    bool IsDebugMenuEnabled = false;
};

struct SetHapticsEnabledPayload {
    bool IsHapticsEnabled = false;
};

struct SetNetworkAvailabilityPayload {
    std::string StartupId;
    std::string NetworkStatus;
};

// The world's share of the host's messages.
class KivoWorldActivityFilter final : public ActivityMessageFilter<KivoWorldActivityMessage> {
public:
    using ActivityMessageFilter::ActivityMessageFilter;
};
