#pragma once
#include "Korvalin/KorvalinServiceClient.h"

// A read that may be sent twice, the second time with what is left of its time.
template <class T>
class ReadRetryRoute final : public IServiceRoute<T> {
public:
    explicit ReadRetryRoute(std::shared_ptr<IServiceRoute<T>> route)
        : Timeout(route->TimeoutSeconds()), _route(std::move(route)) {}

    std::optional<float> Timeout;
    int StatusCode = 0;  // of the latest answer; 0 while there is none

    std::string BaseUrl() const override { return _route->BaseUrl(); }
    ApiRouteDetails Details() const override { return _route->Details(); }
    OrderedMap<std::string, std::string> ExtraHeaders() const override { return _route->ExtraHeaders(); }
    std::optional<float> TimeoutSeconds() const override { return Timeout; }
    bool LogoutOnUnauthorized() const override { return _route->LogoutOnUnauthorized(); }
    ServiceRequestResult<T> ParseResponse(int statusCode, const std::string& json) override {
        StatusCode = statusCode;
        return _route->ParseResponse(statusCode, json);
    }

private:
    std::shared_ptr<IServiceRoute<T>> _route;
};
