#pragma once
#include "Korvalin/KorvalinServiceClient.h"

// A call on its way to the backend, as the gate sees it: whatever its answer carries.
class NetworkCall {
public:
    using Request = std::shared_ptr<IServiceRequest<>>;

    virtual ~NetworkCall() = default;
    virtual const IServiceRoute<>& Route() const = 0;
    // Each time is an attempt of its own.
    virtual Request Send(std::optional<float> timeoutSeconds) = 0;
    virtual int StatusCode() const = 0;  // of the latest attempt; 0 while it has no answer
    // Fails without asking the backend.
    virtual Request Refuse(const std::string& why) = 0;

    bool IsTriedAgain = false;  // by its sender, so that a failure doesn't mean yet that the service is gone
};

template <class T>
class RouteCall final : public NetworkCall {
public:
    RouteCall(KorvalinServiceClient& client, std::shared_ptr<IServiceRoute<T>> route, IService& service)
        : _client(client), _service(service), _route(std::move(route)) {}

    const IServiceRoute<>& Route() const override { return *_route; }
    int StatusCode() const override { return _attempt ? _attempt->StatusCode : 0; }
    Request Send(std::optional<float> timeoutSeconds) override {
        _attempt = std::make_shared<Attempt>(_route, timeoutSeconds);
        return _client.Execute<T>(_attempt, _service);
    }
    Request Refuse(const std::string& why) override {
        const auto refused = ServiceRequest<std::shared_ptr<IServiceRoute<T>>, T>::Create(_service);
        refused->SetPayload(_route);
        refused->Complete(ServiceRequestResult<T>::Failure(NetworkClientError::ConnectionError, why));
        return refused;
    }

private:
    // The route with the patience of one attempt. It remembers the status of the answer.
    struct Attempt final : IServiceRoute<T> {
        Attempt(std::shared_ptr<IServiceRoute<T>> route, std::optional<float> timeout)
            : Route(std::move(route)), Timeout(timeout) {}
        std::string BaseUrl() const override { return Route->BaseUrl(); }
        ApiRouteDetails Details() const override { return Route->Details(); }
        OrderedMap<std::string, std::string> ExtraHeaders() const override { return Route->ExtraHeaders(); }
        std::optional<float> TimeoutSeconds() const override { return Timeout; }
        bool LogoutOnUnauthorized() const override { return Route->LogoutOnUnauthorized(); }
        ServiceRequestResult<T> ParseResponse(int statusCode, const std::string& json) override {
            StatusCode = statusCode;
            return Route->ParseResponse(statusCode, json);
        }

        const std::shared_ptr<IServiceRoute<T>> Route;
        const std::optional<float> Timeout;
        int StatusCode = 0;
    };

    KorvalinServiceClient& _client;
    IService& _service;
    const std::shared_ptr<IServiceRoute<T>> _route;
    std::shared_ptr<Attempt> _attempt;
};
