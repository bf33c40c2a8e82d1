// A host that records the learner as docs/embedding.md allows it: late, early, twice, or by its own decision.
#pragma once
#include "KivoWorld/Speaking/SpeechFixture.h"
#include "Maths/Random.h"

// Two flags say where a take stands: _isRecording while words are heard, then _isFinishing until
// the final text has been told. Messages about the text hang on _take and stop with it, but the
// message that recording has ended hangs on the whole object and still comes after a cancel. The
// host and the random source are held by reference and must outlive it.
class MoodyRecogniser final : public Living {
public:
    MoodyRecogniser(WorldHost& host, Random& random) : _host(host), _random(random) {}

    // Gives the reply to a command.
    std::string OnCommand(const std::string& type) {
        if (type == KivoWorldActivityCommandType::StartRecording) {
            EXPECT_FALSE(_isRecording) << "two recordings at once";
            _isRecording = true;
            _text.clear();
            // Begins a new take, whose token the delayed messages below carry.
            _take.Restart();
            TellAsync(_random.Part() * 0.3f, KivoWorldActivityMessage::SpeechRecognitionStarted,
                      ToJson(SpeechRecognitionStartedPayload(), Dialect::Bridge), _take)
                .Forget();
        } else if (type == KivoWorldActivityCommandType::FinishRecording) {
            // Finishing is refused only when nothing is under way. If the recogniser has already
            // decided to finish, the command is accepted without starting that a second time.
            if (!_isRecording && !_isFinishing) return R"({"accepted": false, "error": "nothing is being recorded"})";
            if (!_isFinishing) FinishAsync(_take).Forget();
        } else {
            _isFinishing = false;
            _take.End();  // says nothing of it after the reply, but that it has ended
            // If the take was already finishing, FinishAsync has its end on the way, so one is
            // sent from here only for a take that was still recording.
            if (std::exchange(_isRecording, false)) TellEndAsync(_random.Part() * 5).Forget();
        }
        return R"({"accepted": true})";
    }

    void Hear(const std::string& words) {
        if (!_isRecording) return;
        _text = words;
        Tell(KivoWorldActivityMessage::SpeechRecognitionTranscription, Transcript(false));
        if (_random.Below(5) == 0) FinishAsync(_take).Forget();  // the learner seems to have finished
    }
    bool IsRecording() const { return _isRecording; }

private:
    Task<> FinishAsync(CancelToken take) {
        _isRecording = false;
        _isFinishing = true;
        // Made before the wait, so a new take that clears _text cannot change what this one
        // reports.
        const Json transcript = Transcript(true);
        const float delay = _random.Part() * 3;
        const bool isEndEarly = _random.Below(4) == 0;
        // The end can overtake the final text: with a delay of 2 seconds it comes after 1.1, and
        // with 0.5 at once. Otherwise it comes with the text or up to some seconds later.
        TellEndAsync(isEndEarly ? std::max(0.0f, delay - 0.9f) : delay + _random.Part() * 5).Forget();
        co_await TellAsync(delay, KivoWorldActivityMessage::SpeechRecognitionTranscription, transcript, take);
        _isFinishing = false;
    }
    Task<> TellEndAsync(float delay) {
        const Json end = ToJson(SpeechRecognitionEndedPayload{SpeechRecognitionEndReason::Finished}, Dialect::Bridge);
        co_await TellAsync(delay, KivoWorldActivityMessage::SpeechRecognitionEnded, end, Ended());
        // Sometimes the end is told twice, and the second may fall into the next take.
        if (_random.Below(3) == 0)
            co_await TellAsync(_random.Part(), KivoWorldActivityMessage::SpeechRecognitionEnded, end, Ended());
    }
    // The payload is taken by value because the coroutine outlives the call that started it.
    Task<> TellAsync(float delay, KivoWorldActivityMessage message, Json payload, CancelToken token) {
        co_await Delay(delay, token);
        Tell(message, payload);
    }
    void Tell(KivoWorldActivityMessage message, const Json& payload) {
        _host.Push(BridgeMessage::Generic{ToGenericMessageType(message), payload});
    }
    Json Transcript(bool isFinal) const {
        return ToJson(SpeechRecognitionTranscriptionPayload{.Transcriptions = {_text}, .IsFinal = isFinal}, Dialect::Bridge);
    }

    WorldHost& _host;
    Random& _random;
    Lifetime _take{*this};
    std::string _text;
    bool _isRecording = false, _isFinishing = false;
};
