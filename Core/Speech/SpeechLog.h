#pragma once
#include "Speech/SpeechLogMetadata.h"

// A recorded answer of the learner.
class SpeechLog {
public:
    // The audio as text; throws std::invalid_argument when there is none.
    SpeechLog(std::string audio, SpeechLogMetadata metadata);
    const std::string& Audio() const { return _audio; }
    const SpeechLogMetadata& Metadata() const { return _metadata; }
    OrderedMap<std::string, Json> ToStoreParameters() const;

private:
    std::string _audio;
    SpeechLogMetadata _metadata;
};
