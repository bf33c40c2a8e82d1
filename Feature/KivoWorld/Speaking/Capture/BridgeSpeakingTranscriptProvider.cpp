/*
 * Records the learner through the host app: commands go out over the bridge, and what the host
 * hears comes back as separate activity messages. One Take stands for one recording, and _take is
 * the current one; the commands, the messages and the timeouts all settle its result, for which
 * GetTranscriptionAsync waits. The messages handled here are matched to a take by order and time
 * alone, so the class counts the ends that earlier takes are still owed and starts a new take only
 * after the last command was answered or has had its time.
 */
#include "Speaking/Capture/BridgeSpeakingTranscriptProvider.h"

#include "Application/ApplicationSignals.h"
#include "Foundation/KivoWorldLog.h"
#include "Host/KivoWorldActivityCommand.h"
#include "Loop/Clocks.h"
#include "Tasks/Deadline.h"
#include "Tasks/Finally.h"

#include <fmt/format.h>

namespace {

constexpr double TranscriptionTimeoutSeconds = 10, UnansweredCommandWaitSeconds = 1;
constexpr double LastWordsSeconds = 1;    // between a take's end and its final transcript, should they come in that order
constexpr double RepeatedEndSeconds = 2;  // an end that follows another one so soon is the same, told twice

void LogBridgeSpeechError(const std::string& message) { KivoWorldLog.Error("BridgeSpeakingTranscriptProvider: " + message); }

// What is wrong with the host's reply to a command; nothing if the command was accepted.
std::optional<std::string> FindRefusal(const std::string& reply) {
    if (reply.empty()) return "got no response — speech is unsupported by this host";
    // A reply that can't be read counts as a refusal, so the caller has one kind of failure to
    // deal with.
    try {
        const auto ack = ReadRecord<std::optional<CommandAck>>(reply, Dialect::Bridge).value_or(CommandAck());
        if (ack.Accepted) return {};
        return "rejected: " + ack.Error.value_or("unknown");
    } catch (const JsonError& error) { return "ack parse failed: " + std::string(error.what()); }
}

}  // namespace

BridgeSpeakingTranscriptProvider::BridgeSpeakingTranscriptProvider(EngioBridge& bridge, KivoWorldActivityFilter& filter,
                                                                   ISubscriber<ApplicationPauseSignal>& pauses,
                                                                   const Clocks& clocks)
    : _bridge(bridge), _clocks(clocks) {
    using enum KivoWorldActivityMessage;
    Listen<SpeechRecognitionStartedPayload>(filter, SpeechRecognitionStarted);
    Listen<SpeechRecognitionStartFailedPayload>(filter, SpeechRecognitionStartFailed);
    Listen<SpeechRecognitionTranscriptionPayload>(filter, SpeechRecognitionTranscription);
    Listen<SpeechRecognitionEndedPayload>(filter, SpeechRecognitionEnded);
    pauses.Subscribe(*this, [this](const ApplicationPauseSignal& signal) {
        if (signal.IsPaused) Interrupt();
    });
}

template <class Payload>
void BridgeSpeakingTranscriptProvider::Listen(KivoWorldActivityFilter& filter, KivoWorldActivityMessage message) {
    // The payload type picks the matching Handle overload. The subscriptions are kept for Dispose
    // to end.
    _subscriptions.push_back(filter.Subscribe<Payload>(*this, message, [this](const Payload& payload) { Handle(payload); }));
}

void BridgeSpeakingTranscriptProvider::Dispose() {
    CancelRecording();
    for (auto& subscription : _subscriptions) subscription.Dispose();
}

void BridgeSpeakingTranscriptProvider::StartRecording(float, std::optional<std::string> languageCode,
                                                      std::vector<std::string> contextualStrings) {
    if (IsRecording()) return;
    _take = std::make_shared<Take>();
    // Nobody awaits the start; if it fails, the take's own result says so.
    StartAsync(_take, {std::move(languageCode), std::move(contextualStrings)}).Forget();
}

// What the host still hears of the previous take comes before its reply.
Task<> BridgeSpeakingTranscriptProvider::StartAsync(TakeRef take, SpeechRecognitionConfig config) {
    if (_lastCommandAnswered && !_lastCommandAnswered->IsDone()) {
        // A host that never answers delays the next take by one second at most.
        const Deadline patience(UnansweredCommandWaitSeconds, Clock::Game, Ended());
        co_await Quietly(_lastCommandAnswered->Until(patience));
        // The learner may have left during the wait, and then the host must not be told to record.
        if (take->IsOver()) co_return;
    }
    take->Advance(Take::Stage::Recording);
    const bool isAccepted =
        co_await SendCommandAsync(KivoWorldActivityCommandType::StartRecording, ToJson(config, Dialect::Bridge));
    // The host refused, so there is no microphone to close and the take is merely concluded.
    if (!isAccepted && !take->IsOver()) Conclude(*take, Transcription::CaptureFailure());
}

void BridgeSpeakingTranscriptProvider::CancelRecording() {
    // Detached first, so that nothing that happens during the closing still finds this take as the
    // current one.
    const auto take = std::exchange(_take, nullptr);
    if (!take || take->IsOver()) return;
    CloseMicrophone(*take);
    take->Cancel();
}

// An app in the background mustn't listen, and half a sentence is no answer. Whoever waits for the learner begins again.
void BridgeSpeakingTranscriptProvider::Interrupt() {
    if (!_take || !_take->IsOpen()) return;
    GiveUp(*_take, Transcription::TimeOut());
    _onCaptureFailed.Raise();
}

Task<Transcription> BridgeSpeakingTranscriptProvider::GetTranscriptionAsync(CancelToken token) {
    if (token.IsCancelled()) {
        CancelRecording();
        throw Cancelled();
    }
    // Held by its own reference, because _take may point to another take, or to none, by the time
    // the wait is over.
    const auto take = _take;
    if (!take) {
        LogBridgeSpeechError("GetTranscriptionAsync called when not recording");
        co_return Transcription::CaptureFailure();
    }
    const Finally done([this, take] {  // also when nobody waits for the result any longer
        // For a take that is over this only clears _take; after a timeout or a cancellation it
        // also closes the microphone. A newer take is left alone.
        if (_take == take) CancelRecording();
    });
    // A take may end before anyone asks for it, with a final transcript or a failed start; then
    // there is nothing to finish at the host.
    if (take->IsOver()) co_return co_await take->Result();
    _lastCommandAnswered = FinishAsync(take);

    // The caller may start the next take at once. It resumes later, or that take would be told this one's final transcript.
    const Deadline deadline(TranscriptionTimeoutSeconds, Clock::Game, token);
    if (const auto heard = co_await Quietly(take->Result().Later(deadline))) co_return *heard;
    // Nothing was heard, for one of two reasons: the ten seconds are up, which is a result, or the
    // wait was cancelled, which is passed on.
    if (!deadline.HasPassed()) throw Cancelled();
    KivoWorldLog.Warning("BridgeSpeakingTranscriptProvider: timed out waiting for the native transcription");
    co_return Transcription::TimeOut();
}

Task<> BridgeSpeakingTranscriptProvider::FinishAsync(TakeRef take) {
    take->Advance(Take::Stage::Finishing);
    const bool isAccepted = co_await SendCommandAsync(KivoWorldActivityCommandType::FinishRecording, nullptr);
    // A refusal is no failure yet: the final transcript gets one more second to arrive.
    if (!isAccepted) AwaitLastWordsAsync(take).Forget();  // the host may have finished by itself just now
}

Task<> BridgeSpeakingTranscriptProvider::CancelAtHostAsync() {
    co_await SendCommandAsync(KivoWorldActivityCommandType::CancelRecording, nullptr);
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

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionStartedPayload&) {
    if (IsTakeAtHost()) _onRecordingStarted.Raise();
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionStartFailedPayload& failure) {
    const bool wasCancelled = failure.Reason == SpeechRecognitionStartFailureReason::CancelledBeforeStart;
    // The host may report a cancelled earlier take in this way, and then the message settles that
    // take's end. The reason is tested first because SettleEarlierEnd changes the count.
    if ((wasCancelled && SettleEarlierEnd()) || !IsTakeAtHost()) return;
    LogBridgeSpeechError(fmt::format("recording start failed: {}", EnumName(failure.Reason)));
    // Comes before GiveUp, so that the end is already marked as told when OweEnd looks at the
    // take.
    NoteEnd();
    GiveUp(*_take, Transcription::CaptureFailure());
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionTranscriptionPayload& heard) {
    if (!IsTakeAtHost()) return;
    if (heard.Error) {
        LogBridgeSpeechError(fmt::format("transcription failed: {}", EnumName(*heard.Error)));
        const bool hasTimedOut = heard.Error == SpeechRecognitionTranscriptionError::TimedOut;
        return GiveUp(*_take, hasTimedOut ? Transcription::TimeOut() : Transcription::CaptureFailure());
    }
    const auto result = Transcription::FromList(heard.Transcriptions, true, heard.IsFinal);
    KivoWorldLog.Debug(fmt::format("BridgeSpeakingTranscriptProvider: heard \"{}\" (final: {})", *result.Text,
                                   result.IsFinal ? "True" : "False"));
    // A partial transcript only goes to the listeners; a final one also concludes the take, before
    // they hear of it.
    if (result.IsFinal) {
        // The host's end message for this take may still be on its way, and mustn't be taken for
        // the end of the next one.
        OweEnd(*_take);
        Conclude(*_take, result);
    }
    _onTranscription.Raise(result);
}

void BridgeSpeakingTranscriptProvider::Handle(const SpeechRecognitionEndedPayload&) {
    // The earlier ends are settled first, even with no take at the host, or the count would never
    // go down.
    if (SettleEarlierEnd() || !IsTakeAtHost()) return;
    NoteEnd();
    AwaitLastWordsAsync(_take).Forget();
}

void BridgeSpeakingTranscriptProvider::NoteEnd() {
    _take->IsEndTold = true;
    _endToldAt = _clocks.Real();
}

// Whether the end that the host has just told is that of an earlier take. That one owes none any longer.
bool BridgeSpeakingTranscriptProvider::SettleEarlierEnd() {
    // With none owed, an end is dropped only as a repeat: after one at 100 s, another at 101.5 s
    // is ignored, while one at 102.5 s counts for the current take.
    if (_endsOwed == 0) return _clocks.Real() - _endToldAt < RepeatedEndSeconds;
    --_endsOwed;
    _endToldAt = _clocks.Real();
    return true;
}

Task<> BridgeSpeakingTranscriptProvider::AwaitLastWordsAsync(TakeRef take) {
    const Deadline deadline(LastWordsSeconds, Clock::Game, Ended());
    co_await Quietly(take->Result().Until(deadline));
    // If the final transcript came in time the take is over, and if the provider itself ended the
    // deadline hasn't passed; neither is a failure.
    if (deadline.HasPassed() && !take->IsOver()) GiveUp(*take, Transcription::CaptureFailure());
}

// Should the host have spoken of another take, this one's microphone would stay open.
void BridgeSpeakingTranscriptProvider::GiveUp(Take& take, const Transcription& result) {
    CloseMicrophone(take);
    Conclude(take, result);
}

void BridgeSpeakingTranscriptProvider::CloseMicrophone(Take& take) {
    OweEnd(take);
    take.Advance(Take::Stage::Over);
    // Not awaited here, but kept, so that the next StartAsync can wait for the host's answer
    // before it sends its own command.
    _lastCommandAnswered = CancelAtHostAsync();
}

void BridgeSpeakingTranscriptProvider::Conclude(Take& take, const Transcription& result) {
    // The result is set before the event, so a listener finds the take already settled.
    take.Complete(result);
    if (result.CaptureFailed) _onCaptureFailed.Raise();
}
