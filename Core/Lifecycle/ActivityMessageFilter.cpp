#include "Lifecycle/ActivityMessageFilter.h"

#include "Common/Errors.h"

#include <fmt/ranges.h>

Subscription ActivityMessages::Subscribe(const Living& owner, const std::string& type, Handler handler) {
    if (_isDisposed) throw ObjectDisposed("ActivityMessageFilter of " + type);
    auto subscription = _bridge.OnActivity.Subscribe(
        owner, [handler = std::move(handler)](const BridgeMessage::Generic& message) { handler(message.Payload); },
        [type](const BridgeMessage::Generic& message) { return message.Type == type; });
    _subscriptions.push_back(subscription);
    return subscription;
}

void ActivityMessages::Dispose() {
    _isDisposed = true;
    for (Subscription& subscription : std::exchange(_subscriptions, {})) subscription.Dispose();
}

void ActivityMessages::LogInitialising(std::string_view enumName, const std::vector<std::string>& types) {
    Log::Default().Debug(
        fmt::format("Initialising ActivityMessageFilter ({}) with filters:\n{}", enumName, fmt::join(types, ",\n")));
}

void ActivityMessages::LogWrongPayload(std::string_view payloadName) {
    Log::Default().Error("Unable to deserialize the payload of Generic Activity message to desired type: " +
                         std::string(payloadName));
}
