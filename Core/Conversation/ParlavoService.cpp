/*
 * Opens, feeds and closes the socket session of a conversation. A start waits for an open session
 * to go, subscribes to the socket, connects and sends the session request; after that, parsed
 * frames become events through the Take overloads. Ending asks for a recap and waits briefly for
 * it, while cancelling closes straight away. Both end in CloseSession, which also serves a recap
 * that comes unasked.
 */
#include "Conversation/ParlavoService.h"

#include "Conversation/IParlavoSocket.h"
#include "Identity/IUserCredentialsStore.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Tasks/WhenAll.h"

namespace {

constexpr const char* DefaultTimezone = "America/New_York";
constexpr const char* CallOrigin = "kivoworld_dialogue";
constexpr int DefaultSection = 1, DefaultRequestId = 1;
// Both are measured on the game clock.
constexpr double SecondsForPreviousSession = 3, SecondsForRecap = 2;
constexpr int NeverOpened = 1005;  // like a connection that was lost without a goodbye

std::string BaseEndpointUrl() {
    return KorvalinApiConfig::BaseWebsocketUrl() + "/" + std::string(KorvalinApiConfig::ApiVersion) + "/video-call/ws-unified";
}

// An empty text counts as absent, so the request never carries an empty level or quest.
std::optional<std::string> NoneIfEmpty(std::optional<std::string> text) { return text && text->empty() ? std::nullopt : text; }

}  // namespace

void ParlavoService::StartSession(std::string learningLanguage, std::string fromLanguage, std::string worldCharacter,
                                  KivoworldMetadata about, CancelSource source) {
    about.CefrLevel = NoneIfEmpty(std::move(about.CefrLevel));
    about.QuestId = NoneIfEmpty(std::move(about.QuestId));
    StartVideoCallRequest request{.LearningLanguage = std::move(learningLanguage),
                                  .FromLanguage = std::move(fromLanguage),
                                  .WorldCharacter = std::move(worldCharacter),
                                  .Timezone = DefaultTimezone,
                                  .SectionIndex = DefaultSection,
                                  .RequestId = DefaultRequestId,
                                  .CallOrigin = CallOrigin,
                                  .KivoworldMetadata = std::move(about)};
    Start(std::make_shared<CancelSource>(std::move(source)), std::move(request)).Forget();
}

Task<> ParlavoService::Start(Session session, StartVideoCallRequest request) {
    if (_session) {
        _pending = session;
        const double end = _clocks.Game() + SecondsForPreviousSession;
        // The old session is closed elsewhere, by End, CancelSession or an incoming recap; this
        // only waits for it. A start at game time 10 forces the close at 13 if the session is
        // still there.
        co_await Quietly(WaitUntil([this, end] { return !_session || _clocks.Game() >= end; }, *session));
        if (_pending != session) co_return;  // a later start has replaced this one, or a cancel has ended it
        _pending.reset();
        if (_session) {
            Log::Default().Info("ParlavoService: previous session did not close in time; forcing it");
            co_await CloseSession();
        }
    }

    // A recap that the old session still waits for must not catch one of the new session. Its End
    // holds its own pointer and simply times out.
    _recapWaiter.reset();
    _session = session;
    _frames.Dispose();
    _closing.Dispose();
    // Subscribed before connecting, so that no early frame or close is missed.
    _frames = _socket.OnFrame().Subscribe(*this, [this](const std::string& frame) { OnFrame(frame); });
    _closing = _socket.OnClosed().Subscribe(*this, [this](int status) { OnClosed(status); });
    const auto userId = std::to_string(_credentials.UserId());
    try {
        co_await _socket.Connect(BaseEndpointUrl() + "?userId=" + userId + "&protocol=kivoworld", _credentials.JsonWebToken(),
                                 _client.GetMappingProvider(), *session);
    } catch (const Cancelled&) { throw; } catch (...) {
        // Listeners hear of a failed connection in the same way as of a lost one, but not if
        // another session has taken over. A cancelled start is no failure and isn't reported.
        if (_session == session) OnClosed(NeverOpened);
        throw;
    }

    request.UserId = _credentials.UserId();
    const ClientCapabilities capabilities{.PushToTalkAvailable = true, .HintedCaptionsAvailable = true};
    Send(CreateSessionMessage{{capabilities, std::move(request)}});
}

void ParlavoService::CancelSession() {
    // This also ends a waiting start: when it wakes it no longer finds itself in _pending and
    // returns.
    _pending.reset();
    CloseSession().Forget();
}

void ParlavoService::EndSession(std::string sessionId, Anchor anchor, ChatHistory chatHistory) {
    End({std::move(sessionId), anchor, std::move(chatHistory)}).Forget();
}

Task<> ParlavoService::End(EndSessionRequest request) {
    const Session session = _session;
    // In place before the request goes out, so that Take knows the recap was asked for.
    const auto recap = _recapWaiter = std::make_shared<Completion<>>();
    Send(EndSessionMessage{std::move(request)});
    try {
        co_await WithTimeout(recap->Result(), SecondsForRecap, Clock::Game);
    } catch (const TimedOut&) {  // then it ends without one
    }
    // A later End or Start may have put another waiter here, or none, and that must stay.
    if (_recapWaiter == recap) _recapWaiter.reset();
    if (_session == session) co_await CloseSession();  // a newer one may have begun meanwhile
}

Task<> ParlavoService::CloseSession() {
    const Session session = _session;
    if (!session) co_return;
    // Unsubscribed first, so that the goodbye of our own close isn't reported to listeners as a
    // closed socket.
    _frames.Dispose();
    _closing.Dispose();
    std::exception_ptr failure;
    try {
        co_await _socket.Close(*session);
    } catch (...) { failure = std::current_exception(); }  // the session ends all the same
    if (_session == session) {
        // Cancelled only after the socket has closed, since the socket uses this token to send
        // what is queued and to say goodbye.
        session->Cancel();
        _session.reset();
    }
    // Thrown on only now, when the session is gone and a waiting start can go ahead.
    if (failure) std::rethrow_exception(failure);
}

void ParlavoService::SendTtsMessage(Anchor anchor, bool isSpeaking, float ttsDuration) {
    Send(TtsEventMessage{{anchor, isSpeaking, ttsDuration}});
}

void ParlavoService::SendTranscription(Anchor anchor, std::string transcription, ChatHistory chatHistory) {
    Send(TranscriptionEventMessage{{anchor, std::move(transcription), std::move(chatHistory)}});
}

void ParlavoService::Send(const UnifiedRequestMessage& message) { _socket.Enqueue(WriteRequest(message)); }

void ParlavoService::OnClosed(int status) {
    Log::Default().Info("ParlavoService: socket closed (" + std::to_string(status) + ")");
    if (_pending)
        CloseSession().Forget();  // it was over already, and the next one needn't wait any longer
    else
        _onSocketClosed.Raise(status);
}

void ParlavoService::OnFrame(const std::string& frame) {
    // Only the parsing is inside the try. A frame that can't be read is logged and dropped,
    // whereas what a listener throws goes on to the socket.
    std::optional<UnifiedResponseMessage> response;
    try {
        response = ReadResponse(frame);
    } catch (const std::exception& error) {
        Log::Default().Warning("ParlavoService: failed to parse a socket frame: " + std::string(error.what()));
    }
    // While the next session waits, all listeners are its own. Only the recap of this one still matters.
    if (_pending && response && !std::holds_alternative<RecapMessage>(*response)) return;
    // The overload is chosen by the type of the message, so a new alternative of the response
    // needs a Take of its own.
    if (response) std::visit([this](const auto& message) { Take(message); }, *response);
}

void ParlavoService::Take(const SessionCreatedMessage& message) {
    if (message.SessionCreated) _onSessionInitialized.RaiseOrThrow(*message.SessionCreated);
}

void ParlavoService::Take(const AssistantReplyMessage& message) {
    if (message.AssistantReply) _onAssistantReply.RaiseOrThrow(*message.AssistantReply);
}

void ParlavoService::Take(const CaptionsAnnotatedMessage& message) {
    if (message.CaptionsAnnotated) _onCaptionsAnnotated.RaiseOrThrow(*message.CaptionsAnnotated);
}

void ParlavoService::Take(const RecapMessage& message) {
    // A recap that End waits for only wakes End, which then closes the session itself. Taking the
    // waiter out first makes any further recap count as unasked.
    if (const auto waiter = std::exchange(_recapWaiter, nullptr)) {
        waiter->Complete();
        return;
    }
    // Without a recap in the message, listeners get an empty one, so they still learn of the end.
    // If another start waits, they are already its own and hear nothing.
    if (!_pending) _onSessionClosed.RaiseOrThrow(message.Recap.value_or(VideoCallRecap()));
    CloseSession().Forget();
}

void ParlavoService::Take(const ErrorMessage& message) { _onErrorReceived.RaiseOrThrow(message); }
