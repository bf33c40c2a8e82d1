#pragma once
#include "Korvalin/KorvalinServiceClientListenerRegistry.h"
#include "Services/IServiceRoute.h"
#include "Services/NetworkClientError.h"
#include "Services/ServiceRequest.h"

class IServiceMappingProvider;
class IServiceMetadataProvider;
class IUserCredentialsStore;
class WebClient;

// The one client of the app's backend:
//     const auto request = co_await client.Execute(route, *this);
// Each request is sent once and always completes. Tokens that come with answers are kept, and a 401 logs the learner out before
// the request completes.
class KorvalinServiceClient : public Living {
public:
    template <class T>
    using Route = std::shared_ptr<IServiceRoute<T>>;

    KorvalinServiceClient(WebClient& web, IUserCredentialsStore& userCredentialsStore, IServiceMetadataProvider& metadataProvider,
                          IServiceMappingProvider& mappingProvider)
        : _web(web),
          _userCredentialsStore(userCredentialsStore),
          _metadataProvider(metadataProvider),
          _mappingProvider(mappingProvider) {}

    template <class T>
    std::shared_ptr<IServiceRequest<T>> Create(Route<T> route, IService& service) {
        const auto request = ServiceRequest<Route<T>, T>::Create(service);
        request->SetPayload(std::move(route));
        return request;
    }

    // Refuses requests that Create didn't make.
    template <class T>
    std::shared_ptr<IServiceRequest<T>> Execute(std::shared_ptr<IServiceRequest<T>> request) {
        const auto own = std::dynamic_pointer_cast<ServiceRequest<Route<T>, T>>(request);
        if (!own) throw std::invalid_argument("Request must be one created by Create on this client (Parameter 'request')");
        own->SetExecutionMethod([this](auto running) { return this->Run<T>(std::move(running)); });
        own->ExecuteRequest();
        own->SetExecutionMethod({});  // it holds this client, which the request may outlive
        return request;
    }

    template <class T>
    std::shared_ptr<IServiceRequest<T>> Execute(Route<T> route, IService& service) {
        return Execute(Create(std::move(route), service));
    }
    // The same for a route of any class: client.Execute(std::make_shared<UserRoute>(id), *this).
    template <class R>
        requires requires(R& route) { route.ParseResponse(200, std::string()).Value(); }
    auto Execute(std::shared_ptr<R> route, IService& service) {
        using T = std::remove_cvref_t<decltype(route->ParseResponse(200, std::string()).Value())>;
        return Execute<T>(Route<T>(std::move(route)), service);
    }

    void RegisterListener(const Ref<IServiceClientListener>& listener) { _listeners.Add(listener); }
    void UnregisterListener(const Ref<IServiceClientListener>& listener) { _listeners.Remove(listener); }
    IServiceMappingProvider& GetMappingProvider() const { return _mappingProvider; }
    void Dispose() { _listeners.Clear(); }

private:
    struct Answer {
        std::optional<std::string> ConnectionError;  // there is no answer
        int Status = 0;
        std::string Body;
        bool IsAboutPresentToken = false;  // our own server answered, and the token that was sent was still in use
    };

    template <class T>
    Task<> Run(std::shared_ptr<IServiceRequest<Route<T>, T>> request) {
        using Result = ServiceRequestResult<T>;
        Result result;
        try {
            const Route<T> route = request->Payload();
            const Answer answer = co_await Send(route);
            if (answer.ConnectionError)
                result = Result::Failure(NetworkClientError::ConnectionError, answer.ConnectionError);
            else {
                result = route->ParseResponse(answer.Status, answer.Body);
                if (answer.Status == 401 && answer.IsAboutPresentToken && route->LogoutOnUnauthorized()) LogOut();
            }
        } catch (const Cancelled&) {  // the application ends
            result = Result::Failure(ServiceRequestError::Cancelled, {});
        } catch (const std::exception& error) {
            Log::Default().Exception(error);
            result = Result::Failure(ServiceRequestError::UnknownError, error.what());
        }
        request->Complete(std::move(result));
    }

    Task<Answer> Send(std::shared_ptr<IServiceRoute<>> route);
    void LogOut();

    WebClient& _web;
    IUserCredentialsStore& _userCredentialsStore;
    IServiceMetadataProvider& _metadataProvider;
    IServiceMappingProvider& _mappingProvider;
    KorvalinServiceClientListenerRegistry _listeners;
};
