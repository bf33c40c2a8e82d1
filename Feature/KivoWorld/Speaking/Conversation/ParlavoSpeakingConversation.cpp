/*
 * Runs one conversation at a time over the Parlavo service, turning its events into awaitable
 * openings, answers and caption hints. Replies gather until the last message of a turn; the first
 * complete turn ends InitializeConversation, and later ones are queued for AnswerAsync.
 * StopAndAdvanceAsync sends the learner's words with the newest anchor and chat history that the
 * service supplied. All of this shares _session, whose IsClosing and IsTerminated flags decide
 * whether an ending is expected or is reported as a loss.
 */
#include "Speaking/Conversation/ParlavoSpeakingConversation.h"

#include "Common/Errors.h"
#include "Content/ContentDebugSettings.h"
#include "Foundation/KivoWorldLog.h"
#include "Language/LanguageManager.h"
#include "Speaking/AIApiConfig.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"
#include "Speaking/Conversation/CaptionHints.h"
#include "Speaking/Conversation/ParlavoVoiceMap.h"
#include "Tasks/Deadline.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

namespace {

constexpr const char *UserRole = "user", *AssistantRole = "assistant", *SystemRole = "system";
constexpr double InitializationTimeoutSeconds = 10, CaptionHintsTimeoutSeconds = 10;

std::string Tagged(std::string_view message) { return "[Parlavo Conversation] " + std::string(message); }

// Simplified Chinese goes out as a bare "zh", without its region; the other languages use their
// lower-case tag.
std::string ToParlavoLanguageId(LanguageCode code) {
    return code == LanguageCode::ZH_CN ? "zh" : LanguageCodeExtensions::ToLowerTag(code);
}

std::vector<KivoworldShopItem> ToShopItems(const std::vector<InventoryItem>& items) {
    std::vector<KivoworldShopItem> converted;
    for (const auto& [key, descriptors] : items) {
        converted.push_back({key, {}});
        for (const auto& [descriptor, values] : descriptors) converted.back().Descriptors.push_back({descriptor, values});
    }
    return converted;
}

// Only for the log. A code that isn't listed is shown as its number, so 1000 gives "NormalClosure"
// and 1006 gives "1006".
std::string CloseStatusName(int status) {
    static const std::map<int, const char*> Names{{1000, "NormalClosure"},
                                                  {1001, "EndpointUnavailable"},
                                                  {1002, "ProtocolError"},
                                                  {1003, "InvalidMessageType"},
                                                  {1005, "Empty"},
                                                  {1007, "InvalidPayloadData"},
                                                  {1008, "PolicyViolation"},
                                                  {1009, "MessageTooBig"},
                                                  {1010, "MandatoryExtension"},
                                                  {1011, "InternalServerError"}};
    return Names.contains(status) ? Names.at(status) : std::to_string(status);
}

// What the last message of an answer says of the conversation. Nothing if it is silent about it.
std::optional<KivoworldPayload> OutcomeOf(const AssistantReply& last) {
    if (!last.SessionUpdates) return {};
    // A payload takes precedence over IsEnd. Without one, only Done is known, and the conclusion
    // keeps its defaults.
    return last.SessionUpdates->KivoworldPayload.value_or(KivoworldPayload{.Done = last.SessionUpdates->IsEnd});
}

void ThrowIfTerminated(const std::optional<std::string>& detail) {
    if (detail) throw std::runtime_error(*detail);
}

}  // namespace

// Unlike CloseConversation, this sends the service no cancel command; it only stops listening and
// releases whoever waits for hints.
void ParlavoSpeakingConversation::Dispose() {
    _transcriptProvider.Dispose();
    UndoSession();
}

Event<>& ParlavoSpeakingConversation::OnRecordingStarted() { return _transcriptProvider.OnRecordingStarted(); }

Event<>& ParlavoSpeakingConversation::OnCaptureFailed() { return _transcriptProvider.OnCaptureFailed(); }

float ParlavoSpeakingConversation::MaxRecordingDuration() const { return _apiConfig.ClampedRecordingDuration(); }

void ParlavoSpeakingConversation::StartRecording(std::vector<std::string> contextualStrings) {
    _transcriptProvider.StartRecording(MaxRecordingDuration(), std::nullopt, std::move(contextualStrings));
}

void ParlavoSpeakingConversation::CancelRecording() { _transcriptProvider.CancelRecording(); }

Task<> ParlavoSpeakingConversation::InitializeConversation(SpeakingConversationConfig config, CancelToken token) {
    KivoWorldLog.Info(Tagged("Initializing Conversation"));
    // Made before the session starts, because the opening or a termination may arrive while
    // EnsureSession runs. The local copy is needed since HandleAssistantReply empties the member
    // before it completes the opening.
    const auto opening = _openingTurn = std::make_shared<AwaitedOpening::element_type>();
    EnsureSession(config, token);
    ThrowIfTerminated(co_await opening->Result().Until(_session.Source));
}

void ParlavoSpeakingConversation::EnsureSession(const SpeakingConversationConfig& config, const CancelToken& token) {
    // Further calls do nothing until UndoSession has reset the flag.
    if (std::exchange(_initialized, true)) return;
    // Replaces the whole state, so no history, answers or flags carry over from the last
    // conversation. The source is cancelled by the caller's token or by the end of this object.
    _session = {
        .Source = CancelSource({token, Ended()}), .Npc = NpcHelper::GetNpcKeyFromString(config.Npc), .IsInConversation = true};
    // Subscribed before StartSession, so that no early event is missed.
    ListenToService();

    // The mapped voice replaces only the name sent to the service. _session.Npc stays the original
    // character, which the error messages need.
    const auto voice = _voiceMap.TryGetVoice(_session.Npc);
    _parlavoService.StartSession(ToParlavoLanguageId(_languageManager.LearningLanguageCode()),
                                 ToParlavoLanguageId(_languageManager.FromLanguageCode()),
                                 voice ? NpcHelper::GetStringFromNpcKey(*voice) : config.Npc,
                                 {.ResourceId = config.ResourceId,
                                  .Title = config.Title,
                                  .QuestType = config.QuestType,
                                  .QuestId = config.QuestId,
                                  .ShopItems = config.ShopItems.transform(ToShopItems),
                                  .CefrLevel = config.CefrLevel,
                                  .UseStageResources = _contentDebug.UseStageResources()},
                                 _session.Source);
    // Last, because a token that is cancelled already closes at once.
    _closeOnCancel.Watch(_session.Source, [this] { CloseConversation(); });
}

void ParlavoSpeakingConversation::ListenToService() {
    _listening.Restart();
    _parlavoService.OnSessionInitialized().Subscribe(_listening, [this](const auto& created) { HandleSessionCreated(created); });
    _parlavoService.OnAssistantReply().Subscribe(_listening, [this](const auto& reply) { HandleAssistantReply(reply); });
    _parlavoService.OnCaptionsAnnotated().Subscribe(_listening, [this](const auto& all) { HandleCaptionsAnnotated(all); });
    // With the session already gone at the service, clearing IsInConversation keeps
    // CloseConversation from cancelling it.
    _parlavoService.OnSessionClosed().Subscribe(_listening, [this](const VideoCallRecap&) {
        _session.IsInConversation = false;
        Lose("session_closed", "session closed mid-turn");
    });
    _parlavoService.OnErrorReceived().Subscribe(_listening, [this](const ErrorMessage& error) { HandleError(error); });
    _parlavoService.OnSocketClosed().Subscribe(
        _listening, [this](int status) { Lose("socket_closed", fmt::format("socket closed ({})", CloseStatusName(status))); });
}

// Cancels only a session that is still running and isn't already ending, so after EndSession it
// merely cleans up.
void ParlavoSpeakingConversation::CloseConversation() {
    if (_session.IsInConversation && !_session.IsClosing) {
        KivoWorldLog.Info(Tagged("Closing Conversation"));
        // Set before the command, so that the closing events it causes don't pass for a lost
        // connection in Lose and Terminate.
        _session.IsClosing = true;
        _parlavoService.CancelSession();
    }
    UndoSession();
}

void ParlavoSpeakingConversation::UndoSession() {
    // Makes cleaning up happen once per session, however many of Dispose, CloseConversation and
    // the cancelled token ask for it.
    if (!std::exchange(_initialized, false)) return;
    _closeOnCancel.Dispose();
    _listening.End();
    ClearCaptionHints();
}

// The error is shown once: when a closed session is followed by a closed socket, the second call
// finds IsTerminated set. During a wanted close it isn't shown at all.
void ParlavoSpeakingConversation::Lose(const std::string& reason, const std::string& detail) {
    if (!_session.IsClosing && !_session.IsTerminated) _showError.Publish({_session.Npc});
    Terminate(reason, detail);
}

// Only the first reason counts, and none after closing has begun. Closing the answers lets a
// waiting AnswerAsync end with Cancelled.
void ParlavoSpeakingConversation::Terminate(const std::string& reason, const std::string& detail) {
    if (_session.IsClosing || std::exchange(_session.IsTerminated, true)) return;
    _onTerminated.Raise(reason);
    KivoWorldLog.Warning(Tagged("terminated: " + detail));
    _session.Answers.Close();
    // Makes a waiting InitializeConversation throw the detail. The opening stays in its member, so
    // a first turn handed in later throws it as well.
    if (const auto opening = _openingTurn) opening->Complete(detail);
}

void ParlavoSpeakingConversation::HandleError(const ErrorMessage& error) {
    KivoWorldLog.Error(Tagged("Error message received from backend " + error.Message));
    _showError.Publish({_session.Npc});
    // Has to precede CloseConversation, which sets IsClosing and would thereby turn Terminate into
    // a no-op.
    Terminate("backend_error", "backend error: " + error.Message);
    CloseConversation();
}

void ParlavoSpeakingConversation::HandleSessionCreated(const SessionCreated& created) {
    const auto& configuration = created.Configuration;
    // Either level of the configuration may be absent, which means no hints.
    _session.HasHintedCaptions =
        configuration && configuration->UiConfiguration && configuration->UiConfiguration->ShouldEnableHintedCaptions;
    KivoWorldLog.Info(Tagged("Session Initialized"));
    // An empty id doesn't overwrite a known one, as EndSession can't close the session without it.
    if (!created.SessionId.empty()) _session.Id = created.SessionId;
}

void ParlavoSpeakingConversation::HandleAssistantReply(const AssistantReply& reply) {
    KivoWorldLog.Info(Tagged("Assistant reply: " + reply.TtsText.value_or("")));
    // The newest history and anchor win, and a reply that lacks them leaves the earlier ones for
    // the next SendTurn.
    if (reply.ChatHistory) _session.ChatHistory = reply.ChatHistory;
    if (reply.Anchor) _session.Anchor = reply.Anchor;
    _session.Arriving.push_back({reply});
    if (!reply.IsLastMessageInTurn) return;

    // Must run before Latest is replaced, since the old messages' hints could no longer be found
    // there and completed.
    ClearCaptionHints();
    _session.Latest = std::exchange(_session.Arriving, {});
    // Done before the answer is pushed, because BuildTurnResult passes on the hints that the
    // answer holds.
    if (_session.HasHintedCaptions) AwaitCaptionHints();
    // The first complete turn is the character's opening. It supplies the state for sending but is
    // never queued as an answer.
    if (!std::exchange(_session.HasOpened, true)) {
        // HasOpened is already true, so this changes the history that has just arrived. It comes
        // before the opening is completed, so that a waiting first turn is sent with the changed
        // history.
        if (const auto line = std::exchange(_session.PendingPreviousLine, std::nullopt)) InjectPreviousLine(*line);
        // Emptied first, so that StopAndAdvanceAsync no longer waits for an opening.
        if (const auto opening = std::exchange(_openingTurn, nullptr)) opening->Complete(std::nullopt);
        return;
    }
    KivoWorldLog.Info(Tagged("Assistant replies received"));
    if (const auto outcome = OutcomeOf(reply); outcome && outcome->Done) EndSession();
    _session.Answers.Push(_session.Latest);  // whoever awaits it may begin the next session
}

// Before the opening the line is only kept, and a later one replaces it. Afterwards everything but
// the system messages gives way to it: a system message and "Hello" become the system message and
// the given line. Learner turns go too, so this belongs before the first turn.
void ParlavoSpeakingConversation::InjectPreviousLine(const std::string& line) {
    if (!_session.HasOpened) {
        _session.PendingPreviousLine = line;
    } else if (auto& history = _session.ChatHistory) {
        std::erase_if(*history, [](const VideoCallChatMessage& message) { return message.Role != SystemRole; });
        history->push_back({AssistantRole, line});
    }
}

void ParlavoSpeakingConversation::AwaitCaptionHints() {
    for (auto& [reply, hints] : _session.Latest) {
        // Without an anchor no caption could be matched, and without text there is nothing to
        // explain, so such messages carry no hints.
        if (!reply.Anchor || reply.TtsText.value_or("").empty()) continue;
        hints = std::make_shared<AwaitedHints::element_type>();
        ExpireCaptionHints(hints, _session.Source).Forget();
    }
}

// Holds its own reference, so the hints outlive a replaced Latest. It runs to its end even when
// hints came in time, so Complete has to bear a second call. If the session's source is cancelled,
// the delay ends early and the waiters are released at once.
Task<> ParlavoSpeakingConversation::ExpireCaptionHints(AwaitedHints hints, CancelToken token) {
    co_await Quietly(Delay(CaptionHintsTimeoutSeconds, token, Clock::Real));
    hints->Complete(std::nullopt);
}

void ParlavoSpeakingConversation::ClearCaptionHints() {
    // Collected first and completed afterwards, because whoever is resumed may change
    // _session.Latest during the loop.
    std::vector<AwaitedHints> awaited;
    for (Message& message : _session.Latest)
        if (message.Hints) awaited.push_back(std::exchange(message.Hints, nullptr));
    for (const auto& hints : awaited) hints->Complete(std::nullopt);
}

void ParlavoSpeakingConversation::HandleCaptionsAnnotated(const CaptionsAnnotated& annotated) {
    for (const AnnotatedCaption& caption : annotated.Captions) {
        // Looks only among the latest messages that have awaited hints, so captions for an earlier
        // turn or after a clear are ignored.
        const auto message = std::ranges::find_if(
            _session.Latest, [&](const Message& other) { return other.Hints && other.Reply.Anchor == caption.Anchor; });
        if (message == _session.Latest.end()) continue;
        // The hints name positions in the caption's text, so they hold only if exactly that text
        // is spoken. Otherwise the wait ends with nothing.
        message->Hints->Complete(caption.Text == message->Reply.TtsText ? ConvertCaptionHints(caption) : std::nullopt);
    }
}

Task<SpokenTurn> ParlavoSpeakingConversation::StopAndAdvanceAsync(CancelToken token) {
    KivoWorldLog.Info(Tagged("Awaiting Transcription"));
    const Transcription transcript = co_await _transcriptProvider.GetTranscriptionAsync(token);
    // The token may have been cancelled while the transcript was awaited, and then no turn may go
    // out.
    token.ThrowIfCancelled();
    if (transcript.CaptureFailed || !transcript.Text) co_return SpokenTurn::CaptureFailed;
    if (transcript.TimedOut) co_return SpokenTurn::Silence;
    // Until the opening has come, the anchor and history that SendTurn requires are missing.
    if (_openingTurn) co_await WaitForOpeningAsync(token);

    // The learner has moved on, so hints still awaited for the last answer are given up.
    ClearCaptionHints();
    _onTranscribed.Raise(transcript);
    KivoWorldLog.Info(Tagged("User Transcript Received"));
    SendTurn(*transcript.Text);
    co_return SpokenTurn::Sent;
}

Task<SpeakingTurnResult> ParlavoSpeakingConversation::AnswerAsync(CancelToken token) {
    const auto answer = co_await _session.Answers.Next(token);
    if (!answer) throw Cancelled();  // the conversation was terminated
    auto result = BuildTurnResult(*answer);
    KivoWorldLog.Info(Tagged(fmt::format(
        "Valid replies received, final reply result in turn: \nIsConcluded: {}\nConclusionIndex {}\nConclusionPayload {}",
        result.IsConcluded ? "True" : "False", result.ConclusionIndex, result.ConclusionPayload)));
    co_return result;
}

Task<> ParlavoSpeakingConversation::WaitForOpeningAsync(CancelToken token) {
    KivoWorldLog.Info(Tagged("Awaiting Initialization"));
    const Deadline deadline(InitializationTimeoutSeconds, Clock::Game, token);
    // There are two layers: an empty outcome means that the wait itself was broken off, while a
    // present one holds nothing on success or the detail of a termination.
    const auto outcome = co_await Quietly(_openingTurn->Result().Until(deadline));
    // Separates the passed deadline, which is shown as an error, from a cancelled token, which
    // ends quietly below.
    if (!outcome && deadline.HasPassed()) {
        _showError.Publish({_session.Npc});
        throw InvalidOperation("Parlavo conversation did not initialize before the first turn");
    }
    if (!outcome) throw Cancelled();
    ThrowIfTerminated(*outcome);
}

void ParlavoSpeakingConversation::SendTurn(const std::string& transcription) {
    if (!_session.Anchor || !_session.ChatHistory)
        throw InvalidOperation("Parlavo has not supplied the state required to send a turn");
    // Kept because BuildTurnResult returns the learner's words together with the answer.
    _session.Transcription = transcription;
    // Added before sending, so that the history the service gets already ends with this turn.
    _session.ChatHistory->push_back({UserRole, transcription});
    _parlavoService.SendTranscription(*_session.Anchor, transcription, *_session.ChatHistory);
    KivoWorldLog.Info(Tagged("Transcription sent to backend, awaiting assistant replies."));
}

SpeakingTurnResult ParlavoSpeakingConversation::BuildTurnResult(const Answer& answer) const {
    // Only the last message of the answer decides the outcome, and it must have session updates,
    // even if earlier messages had some.
    const auto outcome = OutcomeOf(answer.back().Reply);
    if (!outcome) throw InvalidOperation("Parlavo reply has no session updates");
    SpeakingTurnResult result{.Transcription = _session.Transcription,
                              .IsConcluded = outcome->Done,
                              .ConclusionIndex = outcome->Conclusion,
                              .ConclusionPayload = outcome->ConclusionPayload.value_or("")};
    // The hints are passed on as a task, not awaited, so the reply can be used before they arrive.
    for (const auto& [reply, hints] : answer)
        result.NpcReplies.push_back(std::make_shared<NpcReply>(reply.TtsText.value_or(""), reply.TtsData.value_or(""),
                                                               reply.WordBoundaries,
                                                               hints ? std::optional(hints->Result()) : std::nullopt));
    return result;
}

void ParlavoSpeakingConversation::EndSession() {
    if (_session.IsClosing) return;
    KivoWorldLog.Info(Tagged("End of conversation. Concluded by Backend"));
    // On this exit IsClosing stays false, so a later CloseConversation still cancels the session.
    if (_session.Id.empty() || !_session.Anchor || !_session.ChatHistory)
        return KivoWorldLog.Warning(Tagged("Skipping EndSession without closing metadata"));
    // Set before the call, so that the closing that follows isn't shown as a loss and
    // CloseConversation doesn't cancel on top of it.
    _session.IsClosing = true;
    _parlavoService.EndSession(_session.Id, *_session.Anchor, *_session.ChatHistory);
}
