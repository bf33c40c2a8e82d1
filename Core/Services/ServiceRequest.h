#pragma once
#include "Services/AbstractServiceRequest.h"
#include "Services/ServiceRequestError.h"
#include "Services/TaskoraServiceRequest.h"

#include <stdexcept>

// What runs a request, as opposed to who waits for it.
class IInternalServiceRequest {
public:
    virtual ~IInternalServiceRequest() = default;
    virtual void SetService(Ref<IService> service) = 0;
    virtual void ExecuteRequest() = 0;
};

// A request run by a callback, which has to complete it. Without one it can carry a result made elsewhere.
template <class TPayload, class TResult>
class ServiceRequest final : public AbstractServiceRequest<TPayload, TResult>,
                             public IInternalServiceRequest,
                             public std::enable_shared_from_this<ServiceRequest<TPayload, TResult>> {
public:
    using Request = IServiceRequest<TPayload, TResult>;
    using ExecutionMethod = std::function<Task<>(std::shared_ptr<Request>)>;

    static std::shared_ptr<ServiceRequest> Create(Ref<IService> service, ExecutionMethod executionMethod = {}) {
        auto request = std::make_shared<ServiceRequest>();
        request->_service = std::move(service);
        request->_executionMethod = std::move(executionMethod);
        return request;
    }
    static std::shared_ptr<Request> FromTaskora(Ref<IService> service,
                                                typename TaskoraServiceRequest<TPayload, TResult>::Function function) {
        return TaskoraServiceRequest<TPayload, TResult>::Execute(std::move(service), std::move(function));
    }
    // Ignores requests that nobody has to run.
    static void Execute(IServiceRequest<TResult>& request) {
        auto* internal = dynamic_cast<IInternalServiceRequest*>(&request);
        if (!internal) return;
        try {
            internal->ExecuteRequest();
        } catch (const std::exception& error) {
            request.Complete(ServiceRequestResult<TResult>::Failure(ServiceRequestError::UnknownError, error.what()));
        }
    }

    void SetExecutionMethod(ExecutionMethod executionMethod) { _executionMethod = std::move(executionMethod); }
    void ExecuteRequest() override {
        if (!_executionMethod) throw std::logic_error("Execute callback not set");
        _executionMethod(this->shared_from_this()).Forget();
    }

    const TPayload& Payload() const override { return _payload; }
    void SetPayload(TPayload payload) override { _payload = std::move(payload); }
    Ref<IService> Service() const override { return _service; }
    void SetService(Ref<IService> service) override { _service = std::move(service); }
    ServiceRequestState State() const override { return _state; }
    const ServiceRequestResult<TResult>& Result() const override {
        return _result ? *_result : ServiceRequestResult<TResult>::Empty();
    }
    // A second result replaces the first, but nobody is told again.
    void Complete(ServiceRequestResult<TResult> result) override {
        _state = ServiceRequestState::Completed;
        _result = std::move(result);
        this->InvokeHandlers();
    }

private:
    ExecutionMethod _executionMethod;
    Ref<IService> _service;
    ServiceRequestState _state = ServiceRequestState::None;
    TPayload _payload{};
    std::optional<ServiceRequestResult<TResult>> _result;
};
