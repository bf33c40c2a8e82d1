#include "Speech/SpeechLog.h"

#include "Records/Record.h"

#include <stdexcept>

SpeechLog::SpeechLog(std::string audio, SpeechLogMetadata metadata) : _audio(std::move(audio)), _metadata(std::move(metadata)) {
    if (_audio.empty()) throw std::invalid_argument("Audio cannot be empty.");
}

OrderedMap<std::string, Json> SpeechLog::ToStoreParameters() const {
    return {{"payload", Json::List{Json::Object{{"audio", _audio}, {"metadata", ToJson(_metadata.ToParameters())}}}}};
}
