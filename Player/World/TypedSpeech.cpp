#include "World/TypedSpeech.h"

#include "Bridge/SpeechRecognitionConfig.h"
#include "Conversation/SpokenText.h"
#include "Input/Input.h"
#include "UI/TextCharacters.h"

namespace {

constexpr double SecondsForEachWord = 0.2, SecondsLate = 0.3;

}  // namespace

// A talk leaves the language to the host; the flashcards name it.
void TypedSpeech::Start(const SpeechRecognitionConfig& config) {
    EndTake();
    if (_trouble == Trouble::Refused)
        return SendToModule(_module, KivoWorldActivityMessage::SpeechRecognitionStartFailed,
                            SpeechRecognitionStartFailedPayload{SpeechRecognitionStartFailureReason::PermissionDenied});
    _text.clear();
    _isRecording = true;
    _isTalk = !config.Language;
    SendToModule(_module, KivoWorldActivityMessage::SpeechRecognitionStarted, SpeechRecognitionStartedPayload{});
}

void TypedSpeech::Finish() {
    if (!_isRecording) return;
    if (CanHear()) SendTranscription(_text, true);
    EndTake();
    if (_trouble != Trouble::NoReply) TellEnd(SpeechRecognitionEndReason::Finished);
}

void TypedSpeech::Cancel() {
    if (_isRecording) TellEnd(SpeechRecognitionEndReason::Cancelled);
    EndTake();
}

void TypedSpeech::TellEnd(SpeechRecognitionEndReason reason) {
    if (_trouble == Trouble::Late) return TellEndLateAsync(reason).Forget();
    SendToModule(_module, KivoWorldActivityMessage::SpeechRecognitionEnded, SpeechRecognitionEndedPayload{reason});
}

Task<> TypedSpeech::TellEndLateAsync(SpeechRecognitionEndReason reason) {
    for (int i = 0; i < 2; ++i) {
        co_await Delay(SecondsLate, Ended(), Clock::Unscaled);
        SendToModule(_module, KivoWorldActivityMessage::SpeechRecognitionEnded, SpeechRecognitionEndedPayload{reason});
    }
}

void TypedSpeech::EndTake() {
    _take.Restart();
    _isRecording = _isHearing = _awaitsTap = false;
}

void TypedSpeech::SendTranscription(const std::string& text, bool isFinal) {
    SendToModule(_module, KivoWorldActivityMessage::SpeechRecognitionTranscription,
                 SpeechRecognitionTranscriptionPayload{.Transcriptions = {text}, .IsFinal = isFinal});
}

void TypedSpeech::OnKeys(const Input& input) {
    if (input.WentDown(MouseButton::Left) || !input.Touches().empty()) _awaitsTap = false;
    if (!_isRecording || _isHearing) return;
    for (const char typed : input.TypedText()) {
        if (typed != '\b')
            _text += typed;
        else if (!_text.empty())
            _text.resize(_text.size() - SplitCharacters(_text).back().size());
    }
    if (!_text.empty() && (input.WentDown("return") || input.WentDown("keypad enter"))) {
        Finish();
        _awaitsTap = _isTalk;
    }
}

HostTextLine TypedSpeech::TextLine() const {
    if (_awaitsTap) return {"Now tap the microphone", _text};
    if (!_isRecording) return {};
    return {_isTalk ? "Type, then tap the microphone" : "Type, then press Enter", _text + "|"};
}

void TypedSpeech::Hear(const std::string& words) {
    if (!CanHear()) return;
    _text = words;
    _isHearing = true;
    SpeakAsync(_take).Forget();
}

Task<> TypedSpeech::SpeakAsync(CancelToken token) {
    for (std::size_t end = 0; end < _text.size();) {
        end = std::min(_text.find(' ', end + 1), _text.size());
        SendTranscription(_text.substr(0, end), false);
        co_await Delay(SecondsForEachWord, token, Clock::Unscaled);
    }
    Finish();
    _awaitsTap = _isTalk;
}

GradeSpeechLexemeResult TypedSpeech::Grade(const GradeSpeechLexemeCommandPayload& command) {
    auto forms = command.AcceptedPronunciations.value_or(std::vector<std::string>());
    forms.insert(forms.begin(), command.TargetWord);

    GradeSpeechLexemeResult result;
    result.Accepted = true;
    result.Score = float(command.TargetWord.size());
    for (const std::string& transcription : command.Transcriptions) {
        const SpokenText said(transcription);
        for (const std::string& form : forms) {
            result.Score = std::min(result.Score, float(said.DistanceTo(form)));
            if (!result.MatchedPronunciation && said.Mentions(form)) result.MatchedPronunciation = form;
        }
    }
    result.IsCorrect = result.MatchedPronunciation.has_value();
    return result;
}
