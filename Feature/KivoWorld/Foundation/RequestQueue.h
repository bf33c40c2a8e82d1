#pragma once
#include "Messaging/Event.h"

#include <optional>
#include <utility>

// Holds what was last asked of a screen, until the screen takes it.
template <class T>
class IRequestQueue {
public:
    virtual ~IRequestQueue() = default;
    virtual Event<>& RequestQueued() = 0;
    // Replaces a request that is still pending.
    virtual void Request(T request) = 0;
    virtual void ClearPending() = 0;
    virtual std::optional<T> TryConsume() = 0;
};

template <class T>
class RequestQueue : public IRequestQueue<T> {
public:
    Event<>& RequestQueued() override { return _requestQueued; }
    void Request(T request) override {
        _pending = std::move(request);
        _requestQueued.Raise();
    }
    void ClearPending() override { _pending.reset(); }
    std::optional<T> TryConsume() override { return std::exchange(_pending, std::nullopt); }

private:
    std::optional<T> _pending;
    Event<> _requestQueued;
};
