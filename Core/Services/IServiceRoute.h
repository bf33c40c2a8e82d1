#pragma once
#include "Services/ApiRouteDetails.h"
#include "Services/ServiceRequestResult.h"

#include <optional>

// One call that the backend knows, as the client executes it. IServiceRoute<T> also says how the answer is read.
template <class... T>
class IServiceRoute;

template <>
class IServiceRoute<> {
public:
    virtual ~IServiceRoute() = default;
    virtual std::string BaseUrl() const = 0;
    virtual ApiRouteDetails Details() const = 0;
    virtual OrderedMap<std::string, std::string> ExtraHeaders() const { return {}; }
    virtual std::optional<float> TimeoutSeconds() const = 0;  // none: as long as it takes
    virtual bool LogoutOnUnauthorized() const { return true; }
};

template <class T>
class IServiceRoute<T> : public IServiceRoute<> {
public:
    virtual ServiceRequestResult<T> ParseResponse(int statusCode, const std::string& json) = 0;
};
