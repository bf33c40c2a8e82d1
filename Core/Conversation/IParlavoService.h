#pragma once
#include "Conversation/VideoCallRequests.h"
#include "Conversation/VideoCallResponses.h"
#include "Messaging/Event.h"
#include "Tasks/CancelToken.h"

// One spoken conversation at a time with a character whose lines the backend writes. Keeps no history: its user does. The events
// are those of the session that was started last, even while an earlier one still closes.
class IParlavoService {
public:
    using ChatHistory = std::vector<VideoCallChatMessage>;

    virtual ~IParlavoService() = default;
    virtual Event<SessionCreated>& OnSessionInitialized() = 0;
    virtual Event<AssistantReply>& OnAssistantReply() = 0;
    virtual Event<CaptionsAnnotated>& OnCaptionsAnnotated() = 0;
    virtual Event<VideoCallRecap>& OnSessionClosed() = 0;  // by the backend, unasked
    virtual Event<ErrorMessage>& OnErrorReceived() = 0;
    virtual Event<int>& OnSocketClosed() = 0;  // also when it couldn't be opened

    // These return at once. The source becomes the session's, which cancels it when it closes.
    virtual void StartSession(std::string learningLanguage, std::string fromLanguage, std::string worldCharacter,
                              KivoworldMetadata about, CancelSource source) = 0;
    virtual void CancelSession() = 0;
    virtual void EndSession(std::string sessionId, Anchor anchor, ChatHistory chatHistory) = 0;

    // These fail with std::logic_error before the first connection.
    virtual void SendTtsMessage(Anchor anchor, bool isSpeaking, float ttsDuration) = 0;
    virtual void SendTranscription(Anchor anchor, std::string transcription, ChatHistory chatHistory) = 0;
};
