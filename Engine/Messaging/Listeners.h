#pragma once
#include "Messaging/Subscription.h"
#include "Tasks/Guarded.h"
#include "Tasks/Living.h"

#include <memory>
#include <vector>

class Listeners;

// A callback and its place in a list.
class Listener : public Dependent {
public:
    virtual ~Listener() = default;
    bool IsActive() const { return _list != nullptr; }
    void End();
    void OnOwnerEnded() final { End(); }

private:
    friend class Listeners;
    Listeners* _list = nullptr;
};

// Callbacks in the order of subscription. A callback may subscribe, unsubscribe, or have the same list called again.
class Listeners {
public:
    Listeners() = default;
    Listeners(const Listeners&) = delete;
    ~Listeners() { Clear(); }

    Subscription Add(const Living& owner, std::shared_ptr<Listener> listener);
    void Clear();
    bool IsEmpty() const { return _listeners.empty(); }

    // Skips listeners that are added during the call. What one throws is reported as a failure on `signal`, and the next is
    // called.
    template <class Function>
    void ForEach(const std::type_info& signal, Function&& function) {
        const Calling calling(*this);
        for (std::size_t i = 0, count = _listeners.size(); i < count; ++i)
            if (auto& listener = *_listeners[i]; listener.IsActive())
                Guarded([&] { function(listener); }, "A listener of", signal);
    }

private:
    friend class Listener;
    struct Calling {
        explicit Calling(Listeners& list) : List(list) { ++List._calls; }
        ~Calling() {
            if (--List._calls == 0 && List._hasEnded) List.RemoveEnded();
        }
        Listeners& List;
    };
    void RemoveEnded();

    std::vector<std::shared_ptr<Listener>> _listeners;
    int _calls = 0;
    bool _hasEnded = false;
};
