#pragma once
#include "Korvalin/KorvalinApiConfig.h"
#include "Korvalin/KorvalinResponseParser.h"
#include "Services/AbstractServiceRoute.h"

// A route of the app's backend, whose answers are JSON records.
template <class T>
class AbstractKorvalinRoute : public AbstractServiceRoute<T> {
public:
    std::string BaseUrl() const override { return KorvalinApiConfig::BaseUrl; }
    ServiceRequestResult<T> ParseResponse(int statusCode, const std::string& json) override {
        return KorvalinResponseParser::Unpack<T>(statusCode, json);
    }
};
