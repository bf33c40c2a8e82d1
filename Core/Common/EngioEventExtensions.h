#pragma once
#include "Messaging/Event.h"

struct EngioEventExtensions {
    // Hears of the event's next time only. It has stopped listening when the action runs.
    template <class... Arguments>
    static Subscription AddOneShot(Event<Arguments...>& event, const Living& owner,
                                   std::type_identity_t<std::function<void(const Arguments&...)>> action) {
        const auto subscription = std::make_shared<Subscription>();
        *subscription = event.Subscribe(owner, [subscription, action = std::move(action)](const Arguments&... arguments) {
            subscription->Dispose();
            action(arguments...);
        });
        return *subscription;
    }
};
