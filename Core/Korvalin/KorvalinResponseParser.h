#pragma once
#include "Korvalin/KorvalinServiceJsonConvert.h"
#include "Services/NetworkClientError.h"
#include "Services/ServiceRequestResult.h"

// Turns the backend's answers into results.
struct KorvalinResponseParser {
    template <class T>
    static ServiceRequestResult<T> Unpack(int statusCode, const std::string& json) {
        const auto error = ErrorOf(statusCode);
        return error == NetworkClientError::None ? ParseJson<T>(json) : ServiceRequestResult<T>::Failure(error, json);
    }

    // An answer without a body reads as a record with its defaults.
    template <class T>
    static ServiceRequestResult<T> ParseJson(const std::string& json) {
        using Result = ServiceRequestResult<T>;
        try {
            const Json tree = IsBlank(json) ? Json(Json::Object()) : Json::Parse(json);
            if (tree.IsNull()) return Result::Failure(NetworkClientError::ParseError, "Null deserialization");
            return Result::Success(FromJson<T>(tree, Dialect::Backend));
        } catch (const std::exception& error) { return Result::Failure(NetworkClientError::ParseError, error.what()); }
    }

    static NetworkClientError ErrorOf(int statusCode);

private:
    static bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }
};
