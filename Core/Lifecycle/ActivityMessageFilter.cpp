/*
 * Passes the bridge's activity messages on to handlers chosen by type, through one bridge
 * subscription for each list of routes. The subscriptions are also kept here, so that Dispose can
 * end them together and refuse later ones.
 */
#include "Lifecycle/ActivityMessageFilter.h"

#include "Common/Errors.h"
#include "Lifecycle/ActivityMessageTypes.h"

#include <algorithm>

#include <fmt/ranges.h>

Subscription ActivityMessages::Subscribe(const Living& owner, std::vector<Route> routes) {
    // The text names the first route, so the list must not be empty.
    if (_isDisposed) throw ObjectDisposed("ActivityMessageFilter of " + routes.front().Type);
    auto subscription = _bridge.OnActivity.Subscribe(owner, [routes = std::move(routes)](const BridgeMessage::Generic& message) {
        const auto route = std::ranges::find(routes, message.Type, &Route::Type);
        // The first route of a type wins, and a message without a route is ignored.
        if (route != routes.end()) route->Handle(message.Payload);
    });
    _subscriptions.push_back(subscription);
    return subscription;
}

void ActivityMessages::Dispose() {
    _isDisposed = true;
    // The list is emptied first, so a second Dispose finds nothing to end.
    for (Subscription& subscription : std::exchange(_subscriptions, {})) subscription.Dispose();
}

void ActivityMessages::LogInitialising(std::string_view enumName, const std::vector<std::string>& types) {
    Log::Default().Debug(
        fmt::format("Initialising ActivityMessageFilter ({}) with filters:\n{}", enumName, fmt::join(types, ",\n")));
    ActivityMessageTypes::Add(types);
}

void ActivityMessages::LogWrongPayload(std::string_view payloadName) {
    Log::Default().Error("Unable to deserialize the payload of Generic Activity message to desired type: " +
                         std::string(payloadName));
}
