/*
 * Defines the records that make up outgoing frames. Each message struct wraps one payload and adds
 * the TypeName of its kind. UnifiedRequestMessage holds one of these messages, and WriteRequest
 * turns it into text. Payloads that belong to a point in the exchange carry an Anchor, while the
 * one that creates a session has none.
 */
#pragma once
#include "Conversation/VideoCallChatMessage.h"
#include "Conversation/VideoCallEnums.h"

// What the module sends in a conversation.

struct KivoworldShopItemDescriptor {
    std::string Key;
    std::vector<std::string> Values;
};
struct KivoworldShopItem {
    std::string Key;
    std::vector<KivoworldShopItemDescriptor> Descriptors;
};

// What the conversation is about in the world.
struct KivoworldMetadata {
    std::optional<std::string> ResourceId = {}, Title = {}, QuestType = {}, QuestId = {};
    std::optional<std::vector<KivoworldShopItem>> ShopItems = {};  // when something is ordered at a shop
    std::optional<std::string> CefrLevel = {};
    bool UseStageResources = false;

    // The first text of an entry has to match a member's name. QuestId and CefrLevel are left out
    // when they are empty; ResourceId, QuestType and ShopItems don't have that flag.
    static constexpr Wire WireNames[] = {{"ResourceId", "resource_id"},           {"QuestType", "quest_type"},
                                         {"QuestId", "quest_id", OmitAbsent},     {"ShopItems", "shop_items"},
                                         {"CefrLevel", "cefr_level", OmitAbsent}, {"UseStageResources", "use_stage_resources"}};
};

struct StartVideoCallRequest {
    std::int64_t UserId = 0;
    std::string LearningLanguage, FromLanguage;
    std::string WorldCharacter;
    std::string Timezone;
    int SectionIndex = 0;
    // An int, unlike the RequestId of an Anchor, which has 64 bits.
    int RequestId = 0;
    std::string CallOrigin;
    ::KivoworldMetadata KivoworldMetadata;
};

struct ClientCapabilities {
    bool TranscriptionsAvailable = false;
    std::vector<VideoCallAudioFormat> AudioPlaybackFormats = {}, AudioRecordingFormats = {};
    bool PushToTalkAvailable = false;
    bool HintedCaptionsAvailable = false;
};

struct CreateSessionRequest {
    ClientCapabilities Capabilities;
    StartVideoCallRequest StartRequest;
};
// The member has the name of its type. The leading :: is needed, since a plain name would change
// its meaning within the struct, which C++ forbids.
struct TtsEvent {
    ::Anchor Anchor;
    bool IsSpeaking = false;
    float TtsDuration = 0;
};
struct PushToTalkEvent {
    ::Anchor Anchor;
    bool MicIsOn = false;
};
struct TranscriptionEvent {
    ::Anchor Anchor;
    std::string Transcription;
    std::vector<VideoCallChatMessage> ChatHistory;
};
// The only request payload that names the session.
struct EndSessionRequest {
    std::string SessionId;
    ::Anchor Anchor;
    std::vector<VideoCallChatMessage> ChatHistory;
};

struct CreateSessionMessage {
    // Has to differ from the TypeName of the other messages, as it is what tells the kinds apart.
    static constexpr std::string_view TypeName = "createSession";
    ::CreateSessionRequest CreateSessionRequest;
};
struct TtsEventMessage {
    static constexpr std::string_view TypeName = "ttsEvent";
    ::TtsEvent TtsEvent;
};
struct PushToTalkEventMessage {
    static constexpr std::string_view TypeName = "pushToTalkEvent";
    ::PushToTalkEvent PushToTalkEvent;
};
struct TranscriptionEventMessage {
    static constexpr std::string_view TypeName = "transcriptionEvent";
    ::TranscriptionEvent TranscriptionEvent;
};
struct EndSessionMessage {
    static constexpr std::string_view TypeName = "endSession";
    ::EndSessionRequest EndSessionRequest;
};

using UnifiedRequestMessage =
    std::variant<CreateSessionMessage, TtsEventMessage, PushToTalkEventMessage, TranscriptionEventMessage, EndSessionMessage>;

// One frame for the socket.
std::string WriteRequest(const UnifiedRequestMessage& message);
