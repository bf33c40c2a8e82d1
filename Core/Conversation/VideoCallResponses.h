#pragma once
#include "Conversation/VideoCallChatMessage.h"
#include "Conversation/VideoCallEnums.h"

#include <map>

// What the backend says in a conversation. What is absent or null there is empty here.

struct UiConfiguration {
    bool ShouldEnableHintedCaptions = false;
};
struct TimeoutConfiguration {
    int RequestTimeoutMs = 0, SegmentTimeoutMs = 0;
};
struct SessionConfiguration {
    ::TurnDecisionMode TurnDecisionMode = {};
    VideoCallAudioFormat AudioFormat = {};
    bool PushToTalkEnabled = false;
    std::optional<::UiConfiguration> UiConfiguration;
    std::optional<TimeoutConfiguration> Timeouts;
    ::ProgressionMechanic ProgressionMechanic = {};

    static constexpr Wire WireNames[] = {{"AudioFormat", "ttsFormat"}};
};
struct SessionCreated {
    std::string SessionId;
    std::optional<SessionConfiguration> Configuration;
};

struct TransliterationText {
    std::string Text, Type;
};
struct TransliterationToken {
    std::string Token;
    std::vector<TransliterationText> TransliterationTexts;
};
struct Transliteration {
    std::vector<TransliterationToken> TransliterationTokens;

    static constexpr Wire WireNames[] = {{"TransliterationTokens", "tokens"}};
};

// When a word is said. Its place in the text counts UTF-16 units.
struct WordBoundary {
    int StartIndex = 0, EndIndex = 0;
    std::int64_t AudioOffsetMs = 0;
    std::string Token;
};

struct KivoworldPayload {
    bool Done = false;
    int Conclusion = -1;
    std::optional<std::string> ConclusionPayload;
};
struct SessionUpdates {
    bool IsEnd = false;
    std::optional<::KivoworldPayload> KivoworldPayload;
};
struct AssistantReplyMetadata {
    std::map<int, int> NumReceivedAudioEvent, NumReceivedTranscriptionEvent, NumReceivedTtsEvent, NumReceivedInterruptionEvent,
        NumReceivedPushToTalkEvent;
};

// One segment of the character's turn.
struct AssistantReply {
    std::optional<::Anchor> Anchor;
    std::optional<std::string> TtsData;  // the speech in base64, in the session's format
    std::optional<std::string> TtsText;
    std::optional<Transliteration> TtsTransliteration;
    std::string Visemes;
    std::vector<WordBoundary> WordBoundaries;
    std::int64_t MinimumMsDelayBeforeAssistantSpeaks = 0;
    std::int64_t HighLatencyThresholdMs = 0;
    bool ShouldIgnoreUserSpeech = false;
    bool IsLastMessageInTurn = false;
    std::optional<std::vector<VideoCallChatMessage>> ChatHistory;
    std::optional<::SessionUpdates> SessionUpdates;
    std::optional<::AssistantReplyMetadata> AssistantReplyMetadata;
    std::optional<VideoCallChatMessageAnimationSequence> AnimationSequence;
};

// The meaning of a word of a caption. Its place in the caption counts UTF-16 units.
struct TranscriptHint {
    std::string RawToken, HintContent;
    int HintStartIndex = 0, HintEndIndex = 0;
};
struct AnnotatedCaption {
    struct CaptionMetadata {
        std::vector<TranscriptHint> Hints;
    };
    std::optional<::Anchor> Anchor;  // of the reply that it belongs to
    std::optional<std::string> Text;
    std::optional<CaptionMetadata> Metadata;
};
struct CaptionsAnnotated {
    std::vector<AnnotatedCaption> Captions;
};

struct VideoCallRecap {
    bool IsComplete = false;
    std::int64_t StartTimestamp = 0, EndTimestamp = 0;
};

struct SessionCreatedMessage {
    static constexpr std::string_view TypeName = "sessionCreated";
    std::optional<::SessionCreated> SessionCreated;
};
struct AssistantReplyMessage {
    static constexpr std::string_view TypeName = "assistantReply";
    std::optional<::AssistantReply> AssistantReply;
};
struct CaptionsAnnotatedMessage {
    static constexpr std::string_view TypeName = "captionsAnnotated";
    std::optional<::CaptionsAnnotated> CaptionsAnnotated;
};
struct RecapMessage {
    static constexpr std::string_view TypeName = "recap";
    std::optional<VideoCallRecap> Recap;
};
struct ErrorMessage {
    static constexpr std::string_view TypeName = "error";
    int Code = 0;
    std::string Message;
};
struct UnknownMessage {
    static constexpr std::string_view TypeName = "unknown";
    std::string MessageType;

    static constexpr Wire WireNames[] = {{"MessageType", "type"}};
};
// A response of a kind that we don't know.
struct BareResponse {
    static constexpr std::string_view TypeName = "";
};

using UnifiedResponseMessage = std::variant<BareResponse, SessionCreatedMessage, AssistantReplyMessage, CaptionsAnnotatedMessage,
                                            RecapMessage, ErrorMessage, UnknownMessage>;

// Reads one frame of the socket; nothing for a JSON null. Throws JsonError.
std::optional<UnifiedResponseMessage> ReadResponse(const std::string& frame);
