#include "Bridge/EarlyActivityMessages.h"

#include "Bridge/EngioBridge.h"

EarlyActivityMessages::EarlyActivityMessages(EngioBridge& bridge) : _bridge(bridge) {
    bridge.OnActivity.Subscribe(*this, [this](const BridgeMessage::Generic& message) { Keep(message); });
    bridge.OnLifecycle.SubscribeToNew(*this, [this](const BridgeMessage::Lifecycle& message) {
        // What comes from now on is for the next activity. A start may also come after its messages.
        if (message.Action == LifecycleAction::EndActivity || _hasActivity) _messages.clear();
        if (message.Action) _hasActivity = false;
    });
}

void EarlyActivityMessages::Keep(const BridgeMessage::Generic& message) {
    if (_hasActivity) return;
    std::erase_if(_messages, [&](const auto& earlier) { return earlier.Type == message.Type; });
    _messages.push_back(message);
}

void EarlyActivityMessages::HandOver() {
    _hasActivity = true;
    for (const auto& message : std::exchange(_messages, {})) _bridge.OnActivity.Publish(message);
}
