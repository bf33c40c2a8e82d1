/*
 * Delivers a bridge message as JSON text to the receiver among the persistent objects, with the
 * kind of message deciding which endpoint is named.
 */
#include "MockHost/BridgeReceiverEndpointUtility.h"

#include "Bridge/EngioBridgeReceiver.h"
#include "Records/Record.h"

#include <algorithm>

std::string_view BridgeReceiverEndpointUtility::FindReceiverForType(const BridgeMessage::Any& message) {
    if (std::holds_alternative<BridgeMessage::Lifecycle>(message)) return "Lifecycle";
    // Any kind other than these two goes to "Message".
    return std::holds_alternative<BridgeMessage::Traits>(message) ? "Traits" : "Message";
}

bool BridgeReceiverEndpointUtility::SendMessageToEngioBridge(const Ref<Scenes>& scenes, const BridgeMessage::Any& message) {
    const auto isReceiver = [](const SceneObject* root) { return root->Find<EngioBridgeReceiver>() != nullptr; };
    // Without scenes or a receiver, nothing is converted or sent, and the caller learns it from
    // the false.
    if (!scenes || std::ranges::none_of(scenes->Persistent().Roots(), isReceiver)) return false;
    const Json json = std::visit([](const auto& envelope) { return ToJson(envelope, Dialect::Bridge); }, message);
    scenes->SendMessage("EngioBridgeReceiver", FindReceiverForType(message), json.Print(true));
    return true;
}
