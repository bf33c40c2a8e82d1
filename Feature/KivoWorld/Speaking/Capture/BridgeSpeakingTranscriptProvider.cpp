#include "Speaking/Capture/BridgeSpeakingTranscriptProvider.h"

#include "Foundation/KivoWorldLog.h"
#include "Host/KivoWorldActivityCommand.h"
#include "Tasks/Deadline.h"

#include <fmt/format.h>

namespace {

constexpr double TranscriptionTimeoutSeconds = 10, UnansweredCommandWaitSeconds = 1;

void LogBridgeSpeechError(const std::string& message) { KivoWorldLog.Error("BridgeSpeakingTranscriptProvider: " + message); }

// What is wrong with the host's reply to a command; nothing if the command was accepted.
std::optional<std::string> FindRefusal(const std::string& reply) {
    if (reply.empty()) return "got no response — speech is unsupported by this host";
    try {
        const auto ack = ReadRecord<std::optional<CommandAck>>(reply, Dialect::Bridge).value_or(CommandAck());
        if (ack.Accepted) return {};
        return "rejected: " + ack.Error.value_or("unknown");
    } catch (const JsonError& error) { return "ack parse failed: " + std::string(error.what()); }
}

}  // namespace

BridgeSpeakingTranscriptProvider::BridgeSpeakingTranscriptProvider(EngioBridge& bridge, KivoWorldActivityFilter& filter)
    : _bridge(bridge) {
    using enum KivoWorldActivityMessage;
    Listen<SpeechRecognitionStartedPayload>(filter, SpeechRecognitionStarted);
    Listen<SpeechRecognitionStartFailedPayload>(filter, SpeechRecognitionStartFailed);
    Listen<SpeechRecognitionTranscriptionPayload>(filter, SpeechRecognitionTranscription);
    Listen<SpeechRecognitionEndedPayload>(filter, SpeechRecognitionEnded);
}

template <class Payload>
void BridgeSpeakingTranscriptProvider::Listen(KivoWorldActivityFilter& filter, KivoWorldActivityMessage message) {
    _subscriptions.push_back(filter.Subscribe<Payload>(*this, message, [this](const Payload& payload) {
        if (IsSentTakeLive()) Handle(payload);
    }));
}

void BridgeSpeakingTranscriptProvider::Dispose() {
    CancelRecording();
    for (auto& subscription : _subscriptions) subscription.Dispose();
}

void BridgeSpeakingTranscriptProvider::StartRecording(float, std::optional<std::string> languageCode,
                                                      std::vector<std::string> contextualStrings) {
    if (_isRecording) return;
    _finalTranscription.reset();
    _isRecording = true;
    StartAsync(++_recordingId, {std::move(languageCode), std::move(contextualStrings)}).Forget();
}

// What the host still has to say of the previous take comes before its reply.
Task<> BridgeSpeakingTranscriptProvider::StartAsync(int id, SpeechRecognitionConfig config) {
    if (_lastCommandAnswered && !_lastCommandAnswered->IsDone()) {
        const Deadline patience(UnansweredCommandWaitSeconds, Clock::Game, Ended());
        co_await Quietly(_lastCommandAnswered->Until(patience));
        if (!IsCurrent(id)) co_return;
    }
    _sentRecordingId = id;
    co_await SendForTakeAsync(id, KivoWorldActivityCommandType::StartRecording, ToJson(config, Dialect::Bridge));
}

void BridgeSpeakingTranscriptProvider::CancelRecording() {
    auto waiting = std::exchange(_transcription, std::nullopt);
    const int id = _recordingId++;
    _finalTranscription.reset();
    if (std::exchange(_isRecording, false))
        _lastCommandAnswered = SendForTakeAsync(id, KivoWorldActivityCommandType::CancelRecording, nullptr);
    if (waiting) waiting->Cancel();
}

Task<Transcription> BridgeSpeakingTranscriptProvider::GetTranscriptionAsync(CancelToken token) {
    if (token.IsCancelled()) {
        CancelRecording();
        throw Cancelled();
    }
    if (_finalTranscription) co_return *std::exchange(_finalTranscription, std::nullopt);
    if (!_isRecording) {
        LogBridgeSpeechError("GetTranscriptionAsync called when not recording");
        co_return Transcription::CaptureFailure();
    }

    const int id = _recordingId;
    const auto result = _transcription.emplace().Result();
    _lastCommandAnswered = SendForTakeAsync(id, KivoWorldActivityCommandType::FinishRecording, nullptr);

    // The caller may start the next take at once. It resumes later, or that take would be told this one's final transcript.
    const Deadline deadline(TranscriptionTimeoutSeconds, Clock::Game, token);
    if (const auto heard = co_await Quietly(result.Later(deadline))) co_return *heard;

    if (deadline.HasPassed())
        KivoWorldLog.Warning("BridgeSpeakingTranscriptProvider: timed out waiting for the native transcription");
    if (id == _recordingId) CancelRecording();
    if (!deadline.HasPassed()) throw Cancelled();
    co_return Transcription::TimeOut();
}

Task<> BridgeSpeakingTranscriptProvider::SendForTakeAsync(int id, std::string type, Json payload) {
    const bool isAccepted = co_await SendCommandAsync(std::move(type), std::move(payload));
    if (!isAccepted && IsCurrent(id)) CompleteTake(Transcription::CaptureFailure());
}

Task<bool> BridgeSpeakingTranscriptProvider::SendCommandAsync(std::string type, Json payload) {
    std::optional<std::string> refusal;
    try {
        const KivoWorldActivityCommand command{type, std::move(payload)};
        refusal = FindRefusal(co_await _bridge.Native().SendMessageAsync(ToJson(command, Dialect::Bridge)).Until(Ended()));
    } catch (const Cancelled&) { throw; } catch (const std::exception& error) {
        refusal = "send failed: " + std::string(error.what());
    }
    if (refusal) LogBridgeSpeechError(type + " " + *refusal);
    co_return !refusal;
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionStartedPayload&) { _onRecordingStarted.Raise(); }

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionStartFailedPayload& failure) {
    LogBridgeSpeechError(fmt::format("recording start failed: {}", EnumName(failure.Reason)));
    CompleteTake(Transcription::CaptureFailure());
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionTranscriptionPayload& heard) {
    if (heard.Error) {
        LogBridgeSpeechError(fmt::format("transcription failed: {}", EnumName(*heard.Error)));
        const bool hasTimedOut = heard.Error == SpeechRecognitionTranscriptionError::TimedOut;
        return CompleteTake(hasTimedOut ? Transcription::TimeOut() : Transcription::CaptureFailure());
    }
    const auto result = Transcription::FromList(heard.Transcriptions, true, heard.IsFinal);
    KivoWorldLog.Debug(fmt::format("BridgeSpeakingTranscriptProvider: heard \"{}\" (final: {})", *result.Text,
                                   result.IsFinal ? "True" : "False"));
    if (result.IsFinal) CompleteTake(result);
    _onTranscription.Raise(result);
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionEndedPayload&) {
    CompleteTake(Transcription::CaptureFailure());
}

void BridgeSpeakingTranscriptProvider::CompleteTake(const Transcription& result) {
    _isRecording = false;
    auto waiting = std::exchange(_transcription, std::nullopt);
    if (!waiting) _finalTranscription = result;
    if (result.CaptureFailed) _onCaptureFailed.Raise();
    if (waiting) waiting->Complete(result);
}
