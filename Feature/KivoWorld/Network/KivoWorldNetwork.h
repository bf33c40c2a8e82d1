#pragma once
#include "Injection/Named.h"
#include "Network/ReadRetryRoute.h"

#include <cmath>
#include <functional>

class Clocks;

// The gate that every backend request of the world passes. It knows whether the host is online, gives reads a second chance, and
// turns the first serious failure of a launch into one report to the host.
class IKivoWorldNetwork : public Living {
public:
    template <class T>
    using Request = std::shared_ptr<IServiceRequest<T>>;
    template <class T>
    using Route = std::shared_ptr<IServiceRoute<T>>;
    template <class T>
    using Send = std::function<Request<T>(Route<T>)>;

    virtual ~IKivoWorldNetwork() = default;

    virtual void BeginLaunch(const std::string& startupId, const std::string& status) = 0;
    virtual void UpdateAvailability(const std::string& startupId, const std::string& status) = 0;
    virtual void StartupFailed(const std::string& startupId) = 0;
    // Whether a request may be sent now, and the launch that it belongs to.
    virtual bool TryBeginRequest(std::string& startupId) = 0;
    virtual void RequestFailed(const std::string& startupId, int error) = 0;

    template <class T>
    Request<T> Execute(KorvalinServiceClient& client, Route<T> route, IService& service) {
        return ExecuteRequest<T>(std::move(route), service,
                                 [&client, &service](Route<T> sent) { return client.Execute<T>(std::move(sent), service); });
    }
    template <class T>
    Request<T> ExecuteRequest(Route<T> route, IService& service, Send<T> send);

protected:
    virtual bool MayRetry(const std::string& startupId) const = 0;
    virtual double Now() const = 0;  // in seconds

private:
    template <class T>
    Task<Request<T>> Run(Route<T> route, Send<T> send, std::string startupId);
};

class KivoWorldNetwork final : public IKivoWorldNetwork {
public:
    using ReportFailure = std::function<void(const std::string& startupId, const std::string& reason)>;

    KivoWorldNetwork(Named<"startupId", std::string> startupId, Named<"networkStatus", std::string> status,
                     Named<"reportFailure", ReportFailure> reportFailure, const Clocks& clocks);
    void Dispose() { _isDisposed = true; }

    void BeginLaunch(const std::string& startupId, const std::string& status) override;
    void UpdateAvailability(const std::string& startupId, const std::string& status) override;
    void StartupFailed(const std::string& startupId) override { Report(startupId, "startup"); }
    bool TryBeginRequest(std::string& startupId) override;
    void RequestFailed(const std::string& startupId, int error) override;

private:
    bool MayRetry(const std::string& startupId) const override;
    double Now() const override;
    void Report(const std::string& startupId, const std::string& reason);

    const ReportFailure _reportFailure;
    const Clocks& _clocks;
    std::string _startupId;
    std::string _status;
    bool _hasFailed = false;  // the present launch has reported its failure
    bool _isDisposed = false;
};

template <class T>
IKivoWorldNetwork::Request<T> IKivoWorldNetwork::ExecuteRequest(Route<T> route, IService& service, Send<T> send) {
    std::string startupId;
    if (!TryBeginRequest(startupId)) {
        const auto refused = ServiceRequest<Route<T>, T>::Create(service);
        refused->SetPayload(std::move(route));
        refused->Complete(ServiceRequestResult<T>::Failure(NetworkClientError::ConnectionError, "KivoWorld network unavailable"));
        return refused;
    }
    return ServiceRequest<Route<T>, T>::FromTaskora(
        service, [this, route = std::move(route), send = std::move(send), startupId] { return Run<T>(route, send, startupId); });
}

template <class T>
Task<IKivoWorldNetwork::Request<T>> IKivoWorldNetwork::Run(Route<T> route, Send<T> send, std::string startupId) {
    const double begin = Now();
    const float timeout = route->TimeoutSeconds().value_or(0);
    std::shared_ptr<ReadRetryRoute<T>> read;  // only a read can be repeated without doing harm
    if (route->Details().Method == HttpMethod::GET && timeout >= 1) route = read = std::make_shared<ReadRetryRoute<T>>(route);

    auto request = co_await send(route);
    const bool hasFailedOnTheWay = read && !request->Result().IsSuccess &&
                                   (request->Result().Error == static_cast<int>(NetworkClientError::ConnectionError) ||
                                    (read->StatusCode >= 502 && read->StatusCode <= 504));
    if (hasFailedOnTheWay && MayRetry(startupId)) {
        const auto secondsLeft = std::floor(timeout - (Now() - begin));
        if (secondsLeft >= 1) {
            read->Timeout = static_cast<float>(secondsLeft);
            request = co_await send(read);
        }
    }
    if (!request->Result().IsSuccess) RequestFailed(startupId, request->Result().Error);
    co_return request;
}
