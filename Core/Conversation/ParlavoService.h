/*
 * Holds one conversation over one socket, plus at most one start that waits for it to close.
 * Public calls queue a message or launch a coroutine, and frames come back through OnFrame to the
 * Take overloads, which raise the events. The session pointers serve as identities: a coroutine
 * that has waited compares its own with the field to see whether the field still means its
 * session.
 */
#pragma once
#include "Conversation/IParlavoService.h"
#include "Korvalin/AbstractKorvalinService.h"

class Clocks;
class IParlavoSocket;

class ParlavoService final : public AbstractKorvalinService, public IParlavoService {
public:
    // All of these are held by reference and must outlive the service.
    ParlavoService(KorvalinServiceClient& client, IUserCredentialsStore& credentials, IParlavoSocket& socket,
                   const Clocks& clocks)
        : AbstractKorvalinService(client), _credentials(credentials), _socket(socket), _clocks(clocks) {}

    Event<SessionCreated>& OnSessionInitialized() override { return _onSessionInitialized; }
    Event<AssistantReply>& OnAssistantReply() override { return _onAssistantReply; }
    Event<CaptionsAnnotated>& OnCaptionsAnnotated() override { return _onCaptionsAnnotated; }
    Event<VideoCallRecap>& OnSessionClosed() override { return _onSessionClosed; }
    Event<ErrorMessage>& OnErrorReceived() override { return _onErrorReceived; }
    Event<int>& OnSocketClosed() override { return _onSocketClosed; }

    void StartSession(std::string learningLanguage, std::string fromLanguage, std::string worldCharacter, KivoworldMetadata about,
                      CancelSource source) override;
    void CancelSession() override;
    void EndSession(std::string sessionId, Anchor anchor, ChatHistory chatHistory) override;
    void SendTtsMessage(Anchor anchor, bool isSpeaking, float ttsDuration) override;
    void SendTranscription(Anchor anchor, std::string transcription, ChatHistory chatHistory) override;

private:
    using Session = std::shared_ptr<CancelSource>;
    using RecapWaiter = std::shared_ptr<Completion<>>;

    Task<> Start(Session session, StartVideoCallRequest request);
    Task<> End(EndSessionRequest request);
    Task<> CloseSession();
    void Send(const UnifiedRequestMessage& message);
    void OnFrame(const std::string& frame);
    void OnClosed(int status);

    // These two are dropped, but std::visit needs an overload for them too.
    void Take(const BareResponse&) {}
    void Take(const UnknownMessage&) {}
    void Take(const SessionCreatedMessage& message);
    void Take(const AssistantReplyMessage& message);
    void Take(const CaptionsAnnotatedMessage& message);
    void Take(const RecapMessage& message);
    void Take(const ErrorMessage& message);

    IUserCredentialsStore& _credentials;
    IParlavoSocket& _socket;
    const Clocks& _clocks;
    // Already set while the connection is being made. It is shared so that a coroutine can keep
    // the session it began with after this field has moved on.
    Session _session;  // the open one
    // While this is set, frames other than a recap are held back from listeners. A newer start
    // overwrites it: with A open and B and then C waiting, only C goes on.
    Session _pending;  // the start that waits for the open one to close
    // Set from End's request until the recap or the timeout. Whether it is set tells an expected
    // recap from one that closes the session unasked.
    RecapWaiter _recapWaiter;
    // Listening to the socket, made anew for each session and ended when it closes.
    Subscription _frames, _closing;

    // The events belong to the service and not to a session, so listeners stay subscribed from one
    // conversation to the next.
    Event<SessionCreated> _onSessionInitialized;
    Event<AssistantReply> _onAssistantReply;
    Event<CaptionsAnnotated> _onCaptionsAnnotated;
    Event<VideoCallRecap> _onSessionClosed;
    Event<ErrorMessage> _onErrorReceived;
    Event<int> _onSocketClosed;
};
