#pragma once
#include "Messaging/Listeners.h"

#include <functional>

// A list of callbacks that its owner raises: synchronously, in the order in which they subscribed.
template <class... Arguments>
class Event {
public:
    using Callback = std::function<void(const Arguments&...)>;

    Subscription Subscribe(const Living& owner, Callback callback) {
        return _listeners.Add(owner, std::make_shared<Called>(std::move(callback)));
    }
    void Raise(const Arguments&... arguments) {
        if (_listeners.IsEmpty()) return;
        _listeners.ForEach([&](Listener& listener) { static_cast<Called&>(listener).Run(arguments...); });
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
