/*
 * Ends subscriptions from each side (the handle, the owner, the list being cleared) without
 * disturbing a loop that runs over the list. An ended listener loses its list pointer at once and
 * is skipped from then on, while its entry stays until no call is running.
 */
#include "Messaging/Listeners.h"

void Subscription::Dispose() {
    if (const auto listener = _listener.lock()) listener->End();
    _listener.reset();
}

bool Subscription::IsActive() const {
    const auto listener = _listener.lock();
    return listener && listener->IsActive();
}

void Listener::End() {
    Leave();
    if (auto* list = std::exchange(_list, nullptr)) {
        list->_hasEnded = true;
        if (list->_calls == 0) list->RemoveEnded();
    }
}

Subscription Listeners::Add(const Living& owner, std::shared_ptr<Listener> listener) {
    const auto life = owner.GetLife();
    if (!life->IsAlive()) return {};
    life->Add(*listener);
    listener->_list = this;
    _listeners.push_back(listener);
    return Subscription(listener);
}

void Listeners::Clear() {
    for (const auto& listener : _listeners) {
        listener->Leave();
        listener->_list = nullptr;
    }
    // A running ForEach goes by index up to the count it began with, so the vector can't shrink
    // under it. The outermost Calling removes the entries when it ends.
    if (_calls == 0)
        _listeners.clear();
    else
        _hasEnded = true;
}

void Listeners::RemoveEnded() {
    // Destroying a callback's captures may end other subscriptions, so the callbacks are destroyed last.
    std::vector<std::shared_ptr<Listener>> all, ended;
    all.swap(_listeners);
    for (auto& listener : all) (listener->IsActive() ? _listeners : ended).push_back(std::move(listener));
    _hasEnded = false;
}
