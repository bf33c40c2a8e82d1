#pragma once
#include "Network/NetworkCall.h"

// The gate that every backend request of the world passes:
//     const auto request = co_await _network.Execute<ActionResponse>(_client, route, *this);
// It refuses requests while the host is offline, and tells the host of the first serious failure of a launch.
class IKivoWorldNetwork : public Living {
public:
    virtual ~IKivoWorldNetwork() = default;

    // The service or the way to it has failed, as opposed to a request that isn't granted.
    static bool IsServiceFailure(const IServiceRequestResult& result) {
        return result.Error >= static_cast<int>(NetworkClientError::ServerError) &&
               result.Error <= static_cast<int>(NetworkClientError::Unknown);
    }

    // The request always completes, at once if it is refused. A failure of the service ends the launch, unless it is followed by
    // another try.
    template <class T>
    std::shared_ptr<IServiceRequest<T>> Execute(KorvalinServiceClient& client, std::shared_ptr<IServiceRoute<T>> route,
                                                IService& service, bool isTriedAgain = false) {
        const auto call = std::make_shared<RouteCall<T>>(client, std::move(route), service);
        call->IsTriedAgain = isTriedAgain;
        return ServiceRequest<std::shared_ptr<IServiceRoute<T>>, T>::FromTaskora(service, [this, call] { return Run<T>(call); });
    }

    // False while every request is refused: the host is offline, or the launch has failed.
    virtual bool IsOpen() const = 0;
    // What a double replaces: decides whether and how often the call is sent, and gives the request that counts.
    virtual Task<NetworkCall::Request> Pass(std::shared_ptr<NetworkCall> call) = 0;

private:
    template <class T>
    Task<std::shared_ptr<IServiceRequest<T>>> Run(std::shared_ptr<NetworkCall> call) {
        co_return std::static_pointer_cast<IServiceRequest<T>>(co_await Pass(std::move(call)));
    }
};
