#pragma once
#include "Messaging/Listeners.h"

#include <functional>

// A list of callbacks that its owner calls: synchronously, in the order in which they subscribed.
template <class... Arguments>
class Event {
public:
    using Callback = std::function<void(const Arguments&...)>;

    Subscription Subscribe(const Living& owner, Callback callback) {
        return _listeners.Add(owner, std::make_shared<Called>(std::move(callback)));
    }
    // Every listener hears it: what one throws is reported.
    void Raise(const Arguments&... arguments) {
        if (_listeners.IsEmpty()) return;
        _listeners.ForEach(typeid(Event), [&](Listener& listener) { static_cast<Called&>(listener).Run(arguments...); });
    }
    // The same for a caller who can't go on after a failure: once all have heard it, the first exception is thrown here.
    void RaiseOrThrow(const Arguments&... arguments) {
        std::exception_ptr first;
        _listeners.ForEach(typeid(Event), [&](Listener& listener) {
            try {
                static_cast<Called&>(listener).Run(arguments...);
            } catch (...) {
                if (first) throw;
                first = std::current_exception();
            }
        });
        if (first) std::rethrow_exception(first);
    }
    bool HasListeners() const { return !_listeners.IsEmpty(); }
    void Clear() { _listeners.Clear(); }

private:
    struct Called final : Listener {
        explicit Called(Callback run) : Run(std::move(run)) {}
        Callback Run;
    };
    Listeners _listeners;
};
