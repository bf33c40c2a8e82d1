/*
 * Passes each subscription on to the inner subscriber and keeps its handle, so that one Dispose
 * ends them all. From then on Subscribe throws. The inner subscriber is held by reference and must
 * outlive this one.
 */
#pragma once
#include "Common/Errors.h"
#include "Messaging/MessageChannel.h"

// Subscribes through another subscriber and ends everything it subscribed when it is disposed.
template <class T>
class CapturingSubscriber final : public ISubscriber<T> {
public:
    using typename ISubscriber<T>::Handler;
    using ISubscriber<T>::Subscribe;

    explicit CapturingSubscriber(ISubscriber<T>& inner) : _inner(inner) {}

    Subscription Subscribe(const Living& owner, Handler handler) override {
        if (_isDisposed) throw ObjectDisposed("CapturingSubscriber");
        return _subscriptions.emplace_back(_inner.Subscribe(owner, std::move(handler)));
    }

    void Dispose() {
        _isDisposed = true;
        // The list is emptied before the loop, so a second Dispose finds nothing to end.
        for (auto& subscription : std::exchange(_subscriptions, {})) subscription.Dispose();
    }

private:
    ISubscriber<T>& _inner;
    std::vector<Subscription> _subscriptions;
    bool _isDisposed = false;
};
