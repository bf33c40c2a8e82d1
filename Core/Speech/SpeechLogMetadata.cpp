#include "Speech/SpeechLogMetadata.h"

#include "Records/Record.h"

#include <stdexcept>

namespace {

bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }

}  // namespace

SpeechLogMetadata::Context SpeechLogMetadata::Context::Tree(const std::string& skillId, const std::string& challengeType) {
    return Context("tree_sid:" + skillId + "_challengeType:" + challengeType);
}

SpeechLogMetadata::Context SpeechLogMetadata::Context::Pronunciation(const std::string& challengeType) {
    return Context("pronunciation_challengeType:" + challengeType);
}

SpeechLogMetadata::SpeechLogMetadata(std::string audioFormat, std::string spokenLanguage, Context captureContext, Details details)
    : _audioFormat(std::move(audioFormat)),
      _spokenLanguage(std::move(spokenLanguage)),
      _captureContext(std::move(captureContext)),
      _details(std::move(details)) {
    if (IsBlank(_audioFormat)) throw std::invalid_argument("Audio format cannot be empty.");
    if (IsBlank(_spokenLanguage)) throw std::invalid_argument("Spoken language cannot be empty.");
    if (_details.Version.empty()) _details.Version = CurrentVersion;
}

OrderedMap<std::string, Json> SpeechLogMetadata::ToParameters() const {
    OrderedMap<std::string, Json> parameters{{"audio_format", _audioFormat},
                                             {"spoken_language", _spokenLanguage},
                                             {"context", _captureContext.Value()},
                                             {"recognizer", _details.Recognizer.Value()},
                                             {"version", _details.Version}};
    const auto add = [&](const char* key, const auto& value) {
        if (value) parameters[key] = ToJson(*value, Dialect::Backend);
    };
    add("device_language", _details.DeviceLanguage);
    add("country", _details.Country);
    add("course", _details.Course);
    add("user_id", _details.UserId);
    add("session_id", _details.SessionId);
    add("expected_responses", _details.ExpectedResponses);
    add("submitted_response", _details.SubmittedResponse);
    add("transcripts", _details.Transcripts);
    add("was_graded_correct", _details.WasGradedCorrect);
    add("prompt", _details.Prompt);
    add("prompt_id", _details.PromptId);
    add("expected_pronunciations", _details.ExpectedPronunciations);
    add("pronunciation_hypothesis", _details.PronunciationHypothesis);
    add("modality", _details.Modality);
    add("features", _details.Features);
    return parameters;
}
