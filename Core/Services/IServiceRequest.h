#pragma once
#include "Messaging/Subscription.h"
#include "Services/IService.h"
#include "Services/ServiceRequestResult.h"
#include "Tasks/Task.h"

#include <functional>
#include <memory>

enum class ServiceRequestState { None, Running, Completed };

// A request is seen at three levels: IServiceRequest<> whatever it carries, IServiceRequest<Result> and
// IServiceRequest<Payload, Result>. It completes once, throws nothing at whoever made it, and can be awaited:
//     const auto request = co_await client.Execute(route, *this);
//     if (request->Result().IsSuccess) …
// Handlers of all levels run in the order in which they were added; one that comes after the completion runs at once.
template <class... T>
class IServiceRequest;

template <>
class IServiceRequest<> {
public:
    virtual ~IServiceRequest() = default;
    virtual Ref<IService> Service() const = 0;
    virtual const IServiceRequestResult& Result() const = 0;
    virtual ServiceRequestState State() const = 0;
    virtual Task<> WhenComplete() = 0;

    Subscription OnComplete(const Living& owner, std::function<void(IServiceRequest&)> handler) {
        return AddHandler(owner, [this, handler = std::move(handler)] { handler(*this); });
    }

protected:
    virtual Subscription AddHandler(const Living& owner, std::function<void()> handler) = 0;
};

template <class TResult>
class IServiceRequest<TResult> : public IServiceRequest<> {
public:
    const ServiceRequestResult<TResult>& Result() const override = 0;
    virtual void Complete(ServiceRequestResult<TResult> result) = 0;

    Subscription OnComplete(const Living& owner, std::function<void(IServiceRequest&)> handler) {
        return this->AddHandler(owner, [this, handler = std::move(handler)] { handler(*this); });
    }
};

template <class TPayload, class TResult>
class IServiceRequest<TPayload, TResult> : public IServiceRequest<TResult> {
public:
    virtual const TPayload& Payload() const = 0;
    virtual void SetPayload(TPayload payload) = 0;

    Subscription OnComplete(const Living& owner, std::function<void(IServiceRequest&)> handler) {
        return this->AddHandler(owner, [this, handler = std::move(handler)] { handler(*this); });
    }
};

// Suspends until the request completes, and yields the request.
template <class... T>
class ServiceRequestAwaiter {
public:
    explicit ServiceRequestAwaiter(std::shared_ptr<IServiceRequest<T...>> request)
        : _request(std::move(request)), _wait(_request->WhenComplete().operator co_await()) {}

    bool await_ready() const { return _wait.await_ready(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> frame) {
        _wait.await_suspend(frame);
    }
    std::shared_ptr<IServiceRequest<T...>> await_resume() {
        _wait.await_resume();
        return std::move(_request);
    }

private:
    std::shared_ptr<IServiceRequest<T...>> _request;
    Task<>::Awaiter _wait;
};

template <class... T>
ServiceRequestAwaiter<T...> operator co_await(std::shared_ptr<IServiceRequest<T...>> request) {
    return ServiceRequestAwaiter<T...>(std::move(request));
}
