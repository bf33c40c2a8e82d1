/*
 * Adds memory to a message channel: a value is stored before it is sent on, and a later subscriber
 * is called with the stored one at once, inside Subscribe. Disposal is final: afterwards nothing
 * is stored or sent and new subscriptions come back empty, though the last value can still be
 * read.
 */
#pragma once
#include "Messaging/MessageChannel.h"

#include <optional>

// Remembers its latest value and hands it to each new subscriber first. Ends when it is disposed.
template <class T>
class BufferedStream final : public MessageChannel<T> {
public:
    using typename ISubscriber<T>::Handler;
    using ISubscriber<T>::Subscribe;

    BufferedStream() = default;
    explicit BufferedStream(T first) : _latest(std::move(first)) {}

    void Publish(const T& value) override {
        if (_hasEnded) return;
        // Stored before it is sent: a listener added during the sending is skipped by the running
        // loop, but gets this value as the latest one, so it hears it once.
        _latest = value;
        MessageChannel<T>::Publish(value);
    }

    Subscription Subscribe(const Living& owner, Handler handler) override {
        if (_hasEnded) return {};
        if (!_latest) return SubscribeToNew(owner, std::move(handler));
        auto subscription = SubscribeToNew(owner, handler);
        const T latest = *_latest;  // the handler may publish the next value
        Guarded([&] { handler(latest); }, "A listener of", typeid(Event<T>));
        return subscription;
    }

    Subscription SubscribeToNew(const Living& owner, Handler handler) {
        return _hasEnded ? Subscription() : MessageChannel<T>::Subscribe(owner, std::move(handler));
    }

    const std::optional<T>& Latest() const { return _latest; }

    void Dispose() {
        _hasEnded = true;
        MessageChannel<T>::Dispose();
    }

private:
    std::optional<T> _latest;
    bool _hasEnded = false;
};
