#pragma once
#include "Services/IServiceRequest.h"
#include "Services/ServiceRequestEventHandler.h"

// What all requests do alike: they keep their completion handlers.
template <class TPayload, class TResult>
class AbstractServiceRequest : public IServiceRequest<TPayload, TResult> {
public:
    Task<> WhenComplete() override {
        const auto completion = std::make_shared<Completion<>>();
        if (this->State() == ServiceRequestState::Completed)
            completion->Complete();
        else
            _handlers.Add([completion] { completion->Complete(); });
        return completion->Result();
    }

protected:
    Subscription AddHandler(const Living& owner, std::function<void()> handler) override {
        if (this->State() != ServiceRequestState::Completed) return _handlers.Add(owner, std::move(handler));
        handler();
        return {};
    }
    void InvokeHandlers() { _handlers.Invoke(); }

private:
    ServiceRequestEventHandler _handlers;
};
