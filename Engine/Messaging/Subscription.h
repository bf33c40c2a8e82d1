#pragma once
#include <memory>

class Listener;

// A handle to one subscribed callback, which ends with Dispose() or with its owner. Dropping the handle doesn't end it.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::weak_ptr<Listener> listener) : _listener(std::move(listener)) {}

    void Dispose();
    bool IsActive() const;

private:
    std::weak_ptr<Listener> _listener;
};
