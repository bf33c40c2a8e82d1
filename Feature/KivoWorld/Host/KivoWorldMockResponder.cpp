/*
 * Answers the world's bridge calls in place of a real host. Commands arrive as JSON text: grading
 * is worked out on the spot, while recording commands push made-up speech events and return a
 * plain acknowledgement. Whatever it doesn't know goes to DefaultMockResponder. Events and
 * lifecycle messages leave through Push, which doesn't wait for them to be handled.
 */
#include "Host/KivoWorldMockResponder.h"

#include "Foundation/Extensions.h"
#include "Host/KivoWorldActivityCommand.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace {

constexpr const char* MockedActivityId = "KivoWorldActivity";

template <class Payload>
BridgeMessage::Generic SpeechEvent(KivoWorldActivityMessage member, const Payload& payload) {
    return {ToGenericMessageType(member), ToJson(payload, Dialect::Bridge)};
}

std::string AcceptedAck() { return WriteRecord(CommandAck{.Accepted = true}, Dialect::Bridge); }

// Text that can't be read gives a default record instead of an exception. The callers then meet an
// empty Type or an empty list of transcriptions and take their usual path for those.
template <class Record>
Record ReadOrEmpty(const std::string& json) {
    try {
        return ReadRecord<Record>(json, Dialect::Bridge);
    } catch (const JsonError&) { return {}; }
}

// The target word is tried before the accepted pronunciations, and all of them against one
// transcription before the next. A candidate matches anywhere in the heard text: "Apple" is found
// in "two apples" and comes back as "Apple", in its own spelling.
std::optional<std::string> FindMockMatch(const GradeSpeechLexemeCommandPayload& command) {
    auto candidates = command.AcceptedPronunciations.value_or(std::vector<std::string>());
    candidates.insert(candidates.begin(), command.TargetWord);
    for (const auto& transcription : command.Transcriptions) {
        const auto heard = KivoWorldMockResponder::NormalizeForMockGrade(transcription);
        // An empty text is contained in every other, so a blank candidate would match whatever was
        // said.
        for (const auto& candidate : candidates)
            if (!IsBlank(candidate) && heard.contains(KivoWorldMockResponder::NormalizeForMockGrade(candidate))) return candidate;
    }
    return {};
}

}  // namespace

std::vector<MockMessageButton> KivoWorldMockResponder::MessageButtons() const {
    auto buttons = DefaultMockResponder::MessageButtons();
    // The start message is built now and kept by the button, so pressing it needs nothing from
    // this responder.
    buttons.push_back({"KivoWorld Start Activity", [start = KivoWorldStartActivityMessage()] { return start; }});
    buttons.push_back({"KivoWorld End Activity", KivoWorldEndActivityMessage});
    return buttons;
}

BridgeMessage::Lifecycle KivoWorldMockResponder::KivoWorldStartActivityMessage() const {
    return {LifecycleAction::StartActivity, MockedActivityId, "",
            KivoIdentity{.Id = _userId, .Token = _token, .UserAgent = "KorvalinMobile/7.112.0 (iPhone; iOS 16; Scale/2.00)"}};
}

BridgeMessage::Lifecycle KivoWorldMockResponder::KivoWorldEndActivityMessage() {
    return {.Action = LifecycleAction::EndActivity, .ActivityId = MockedActivityId};
}

std::string KivoWorldMockResponder::GradeSpeechLexeme(const Json& payload) {
    using Command = GradeSpeechLexemeCommandPayload;
    // A payload that is no object becomes an empty command, which the next check answers with
    // malformedCommand.
    const auto command = payload.IsObject() ? ReadOrEmpty<Command>(payload.Print()) : Command();
    GradeSpeechLexemeResult result;
    if (command.Transcriptions.empty() || IsBlank(command.TargetWord)) {
        result.Error = "malformedCommand";
    } else {
        // Accepted means that the command could be graded, whether or not the word was right.
        result.Accepted = true;
        result.MatchedPronunciation = FindMockMatch(command);
        result.IsCorrect = result.MatchedPronunciation.has_value();
        result.Score = result.IsCorrect ? 0 : 1;
    }
    return WriteRecord(result, Dialect::Bridge);
}

std::string KivoWorldMockResponder::NormalizeForMockGrade(std::string_view text) {
    std::string lower;
    return icu::UnicodeString::fromUTF8(Trimmed(text)).toLower(icu::Locale::getRoot()).toUTF8String(lower);
}

Task<bool> KivoWorldMockResponder::OnMessageInitialize() {
    const bool hasStarted = co_await DefaultMockResponder::OnMessageInitialize();
    // Starts the activity only if the base class hasn't, and waits until the receiver is done with
    // the message before it reports true.
    if (!hasStarted && Receiver) co_await Receiver->ReceiveMessage(KivoWorldStartActivityMessage());
    co_return true;
}

Task<> KivoWorldMockResponder::OnMessageOnSessionCompleted(Json, Json) { co_return Push(KivoWorldEndActivityMessage()); }

Task<> KivoWorldMockResponder::OnMessageOnSessionDismissed(Json) { co_return Push(KivoWorldEndActivityMessage()); }

Task<std::string> KivoWorldMockResponder::OnMessageSendMessageAsync(std::string messageJson) {
    using enum KivoWorldActivityMessage;
    using Type = KivoWorldActivityCommandType;
    const auto command = ReadOrEmpty<KivoWorldActivityCommand>(messageJson);
    // Grading returns its own result, so it leaves before the shared acknowledgement at the end.
    if (command.Type == Type::GradeSpeechLexeme) co_return GradeSpeechLexeme(command.Payload);

    if (command.Type == Type::StartRecording) {
        Push(SpeechEvent(SpeechRecognitionStarted, SpeechRecognitionStartedPayload{}));
    } else if (command.Type == Type::FinishRecording) {
        // The final transcription is pushed before the end of the recording, so that the text
        // comes while the recording still counts as running.
        Push(SpeechEvent(SpeechRecognitionTranscription,
                         SpeechRecognitionTranscriptionPayload{.Transcriptions = {"mock transcription"}, .IsFinal = true}));
        Push(SpeechEvent(SpeechRecognitionEnded, SpeechRecognitionEndedPayload{SpeechRecognitionEndReason::Finished}));
    } else if (command.Type == Type::CancelRecording) {
        Push(SpeechEvent(SpeechRecognitionEnded, SpeechRecognitionEndedPayload{SpeechRecognitionEndReason::Cancelled}));
    } else {
        // The whole text is passed on, not the parsed command, so the base class reads it for
        // itself.
        co_return co_await DefaultMockResponder::OnMessageSendMessageAsync(std::move(messageJson));
    }
    co_return AcceptedAck();
}

// Without a receiver the message is dropped. Forget lets the caller go on without waiting for it.
void KivoWorldMockResponder::Push(BridgeMessage::Any message) {
    if (Receiver) Receiver->ReceiveMessage(std::move(message)).Forget();
}
