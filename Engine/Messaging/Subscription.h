#pragma once
#include <memory>

class Listener;

// One callback in somebody's list. Ends when it is disposed or when its owner's life ends, whichever comes first.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::weak_ptr<Listener> listener) : _listener(std::move(listener)) {}

    void Dispose();
    bool IsActive() const;

private:
    std::weak_ptr<Listener> _listener;
};
