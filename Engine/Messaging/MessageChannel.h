#pragma once
#include "Messaging/Event.h"

// Sends messages of one type to whoever wants them. Publishing is synchronous, and reaches every subscriber: what one throws is
// reported.
template <class T>
struct IPublisher {
    virtual ~IPublisher() = default;
    virtual void Publish(const T& message) = 0;
};

template <class T>
struct ISubscriber {
    using Handler = std::function<void(const T&)>;
    using Filter = std::function<bool(const T&)>;

    virtual ~ISubscriber() = default;
    virtual Subscription Subscribe(const Living& owner, Handler handler) = 0;

    // Only messages that pass the filter.
    Subscription Subscribe(const Living& owner, Handler handler, Filter filter) {
        return Subscribe(owner, [handler = std::move(handler), filter = std::move(filter)](const T& message) {
            if (filter(message)) handler(message);
        });
    }
};

// The bus for one type of message: one for each type and scope.
template <class T>
class MessageChannel : public IPublisher<T>, public ISubscriber<T> {
public:
    using typename ISubscriber<T>::Handler;
    using ISubscriber<T>::Subscribe;

    void Publish(const T& message) override { _event.Raise(message); }
    Subscription Subscribe(const Living& owner, Handler handler) override { return _event.Subscribe(owner, std::move(handler)); }
    void Dispose() { _event.Clear(); }

private:
    Event<T> _event;
};
