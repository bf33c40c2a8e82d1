#pragma once
#include "Records/Json.h"
#include "Records/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

// What is known about a recorded answer of the learner. Details that are absent aren't sent.
class SpeechLogMetadata {
public:
    static constexpr const char* CurrentVersion = "1.2.5";
    static constexpr const char* AudioFormatWav = "wav";
    static constexpr const char* AudioFormatM4a = "m4a";

    // What the learner was doing.
    class Context {
    public:
        static Context Tree(const std::string& skillId, const std::string& challengeType);
        static Context Pronunciation(const std::string& challengeType);
        static Context VideoCall() { return Context("video-call"); }
        static Context SpeakingExcursia() { return Context("excursia"); }
        const std::string& Value() const { return _value; }

    private:
        explicit Context(std::string value) : _value(std::move(value)) {}
        std::string _value;
    };

    // Who turned the sound into text.
    class SpeechRecognizerType {
    public:
        static SpeechRecognizerType Native() { return SpeechRecognizerType("native"); }
        static SpeechRecognizerType Lumo(const std::string& version) { return SpeechRecognizerType("lumo-v" + version); }
        const std::string& Value() const { return _value; }

    private:
        explicit SpeechRecognizerType(std::string value) : _value(std::move(value)) {}
        std::string _value;
    };

    struct Details {
        std::optional<std::string> DeviceLanguage = {};
        std::optional<std::string> Country = {};
        std::optional<std::string> Course = {};
        std::optional<std::string> UserId = {};
        std::optional<std::string> SessionId = {};
        std::optional<std::vector<std::string>> ExpectedResponses = {};
        std::optional<std::string> SubmittedResponse = {};
        std::optional<std::vector<std::string>> Transcripts = {};
        std::optional<bool> WasGradedCorrect = {};
        std::optional<std::string> Prompt = {};
        std::optional<int> PromptId = {};
        std::optional<std::vector<std::string>> ExpectedPronunciations = {};
        std::optional<std::string> PronunciationHypothesis = {};
        std::optional<std::string> Modality = {};
        std::optional<OrderedMap<std::string, Json>> Features = {};
        SpeechRecognizerType Recognizer = SpeechRecognizerType::Native();
        std::string Version = CurrentVersion;
    };

    // Throws std::invalid_argument when the format or the language is blank.
    SpeechLogMetadata(std::string audioFormat, std::string spokenLanguage, Context captureContext, Details details);

    const std::string& AudioFormat() const { return _audioFormat; }
    const std::string& SpokenLanguage() const { return _spokenLanguage; }
    const Context& CaptureContext() const { return _captureContext; }
    const Details& GetDetails() const { return _details; }
    OrderedMap<std::string, Json> ToParameters() const;

private:
    std::string _audioFormat, _spokenLanguage;
    Context _captureContext;
    Details _details;
};
