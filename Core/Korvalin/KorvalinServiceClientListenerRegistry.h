#pragma once
#include "Korvalin/IServiceClientListener.h"
#include "Tasks/Living.h"

#include <vector>

// The listeners of one backend client, each once.
class KorvalinServiceClientListenerRegistry final : public IServiceClientLoginListener {
public:
    void Add(const Ref<IServiceClientListener>& listener);
    void Remove(const Ref<IServiceClientListener>& listener);
    void Clear() { _listeners.clear(); }

    // Passes what it is told on to every login listener, in the order in which they came.
    IServiceClientLoginListener& Login() { return *this; }
    void HandleUnexpectedLogout() override;

private:
    std::vector<Ref<IServiceClientListener>> _listeners;
};
