#pragma once
#include "Messaging/Listeners.h"

#include <functional>

// The completion handlers of one request. Each runs at most once.
class ServiceRequestEventHandler : Living {
public:
    Subscription Add(const Living& owner, std::function<void()> handler);
    Subscription Add(std::function<void()> handler) { return Add(*this, std::move(handler)); }
    // Those who are in the list now run, whatever the first of them do to it.
    void Invoke();
    void Clear() { _handlers.Clear(); }

private:
    Listeners _handlers;
};
