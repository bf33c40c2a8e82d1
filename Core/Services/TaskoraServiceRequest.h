#pragma once
#include "Logging/Log.h"
#include "Services/AbstractServiceRequest.h"
#include "Services/ServiceRequestError.h"

// A request whose result comes from another one that a task brings.
template <class TPayload, class TResult>
class TaskoraServiceRequest final : public AbstractServiceRequest<TPayload, TResult> {
public:
    using Inner = std::shared_ptr<IServiceRequest<TResult>>;
    using Function = std::function<Task<Inner>()>;

    static std::shared_ptr<TaskoraServiceRequest> Execute(Ref<IService> service, Function function) {
        auto request = std::make_shared<TaskoraServiceRequest>();
        request->_service = std::move(service);
        request->_function = std::move(function);
        ExecuteTask(request).Forget();
        return request;
    }

    const TPayload& Payload() const override { return _payload; }
    void SetPayload(TPayload) override {}  // the inner request's payload counts
    Ref<IService> Service() const override { return _service; }
    ServiceRequestState State() const override { return _state; }
    const ServiceRequestResult<TResult>& Result() const override {
        return _result ? *_result : ServiceRequestResult<TResult>::Empty();
    }
    void Complete(ServiceRequestResult<TResult> result) override {
        if (_state == ServiceRequestState::Completed) return;
        _state = ServiceRequestState::Completed;
        _result = std::move(result);
        this->InvokeHandlers();
    }

private:
    using Failed = ServiceRequestResult<TResult>;

    static Task<> ExecuteTask(std::shared_ptr<TaskoraServiceRequest> request) {
        request->_state = ServiceRequestState::Running;
        try {
            request->Complete(co_await Run(request));
        } catch (const Cancelled&) {
            request->Complete(Failed::Failure(ServiceRequestError::Cancelled, {}));
        } catch (const std::exception& error) {
            Log::Default().Exception(error);
            request->Complete(Failed::Failure(ServiceRequestError::UnknownError, error.what()));
        }
    }

    static Task<ServiceRequestResult<TResult>> Run(std::shared_ptr<TaskoraServiceRequest> request) {
        if (!request->_function)
            co_return Failed::Failure(ServiceRequestError::InvalidConstruct,
                                      "No Taskora function provided to execute the request");
        const Inner inner = co_await request->_function();
        if (!inner) co_return Failed::Failure(ServiceRequestError::UnknownError, "No result was provided from the Taskora");
        if (const auto whole = std::dynamic_pointer_cast<IServiceRequest<TPayload, TResult>>(inner))
            request->_payload = whole->Payload();
        co_await inner;
        co_return inner->Result();
    }

    Function _function;
    Ref<IService> _service;
    ServiceRequestState _state = ServiceRequestState::None;
    TPayload _payload{};
    std::optional<ServiceRequestResult<TResult>> _result;
};
