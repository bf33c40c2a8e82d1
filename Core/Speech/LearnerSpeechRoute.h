#pragma once
#include "Korvalin/AbstractKorvalinRoute.h"
#include "Speech/LearnerSpeechService.h"

class LearnerSpeechRoute final : public AbstractKorvalinRoute<LearnerSpeechStoreData> {
public:
    explicit LearnerSpeechRoute(const SpeechLog& log) : _payload(log.ToStoreParameters()) {}

    ApiRouteDetails Details() const override {
        return {"/" + std::string(KorvalinApiConfig::ApiVersion) + "/ls/store", HttpMethod::POST,
                ParameterEncoding::CompressedJson, _payload};
    }

private:
    const OrderedMap<std::string, Json> _payload;
};
