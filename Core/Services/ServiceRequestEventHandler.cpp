#include "Services/ServiceRequestEventHandler.h"

namespace {

struct Handler final : Listener {
    Handler(std::function<void()> run, std::weak_ptr<Life> owner) : Run(std::move(run)), Owner(std::move(owner)) {}
    std::function<void()> Run;
    std::weak_ptr<Life> Owner;
};

}  // namespace

Subscription ServiceRequestEventHandler::Add(const Living& owner, std::function<void()> handler) {
    return _handlers.Add(owner, std::make_shared<Handler>(std::move(handler), owner.GetLife()));
}

void ServiceRequestEventHandler::Invoke() {
    std::vector<std::pair<std::function<void()>, std::weak_ptr<Life>>> due;
    _handlers.ForEach(typeid(ServiceRequestEventHandler), [&](Listener& listener) {
        auto& handler = static_cast<Handler&>(listener);
        due.emplace_back(handler.Run, handler.Owner);
    });
    _handlers.Clear();
    for (const auto& [run, owner] : due)
        if (const auto life = owner.lock(); life && life->IsAlive())
            Guarded(run, "A listener of", typeid(ServiceRequestEventHandler));
}
