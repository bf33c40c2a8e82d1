#include "Korvalin/KorvalinServiceClientListenerRegistry.h"

#include "Tasks/Guarded.h"

#include <algorithm>

void KorvalinServiceClientListenerRegistry::Add(const Ref<IServiceClientListener>& listener) {
    if (std::ranges::find(_listeners, listener) == _listeners.end()) _listeners.push_back(listener);
}

void KorvalinServiceClientListenerRegistry::Remove(const Ref<IServiceClientListener>& listener) {
    std::erase(_listeners, listener);
}

void KorvalinServiceClientListenerRegistry::HandleUnexpectedLogout() {
    const auto listeners = _listeners;
    for (const auto& one : listeners) {
        const auto listener = one.Lock();
        if (auto* login = dynamic_cast<IServiceClientLoginListener*>(listener.get()))
            Guarded([&] { login->HandleUnexpectedLogout(); }, "The listener", typeid(*login));
    }
}
