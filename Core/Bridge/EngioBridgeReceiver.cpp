/*
 * Chooses the record type by the method's name and lets the bridge read the JSON; other names, and
 * messages after the bridge has gone, are ignored.
 */
#include "Bridge/EngioBridgeReceiver.h"

#include "Bridge/EngioBridge.h"

void EngioBridgeReceiver::OnSceneMessage(std::string_view method, const std::string& json) {
    const auto bridge = _bridge.Lock();
    if (!bridge) return;
    if (method == "Lifecycle") bridge->ProcessMessage<BridgeMessage::Lifecycle>(json);
    if (method == "Traits") bridge->ProcessMessage<BridgeMessage::Traits>(json);
    if (method == "Message") bridge->ProcessMessage<BridgeMessage::Generic>(json);
}
