#pragma once
#include "Bridge/BridgeMessage.h"
#include "Scene/Scenes.h"

// Delivers messages as scene messages, for development tools that hold no bridge.
struct BridgeReceiverEndpointUtility {
    // The method of EngioBridgeReceiver that takes this kind of message.
    static std::string_view FindReceiverForType(const BridgeMessage::Any& message);
    // To every bridge of an engine. False when the engine has ended, or has none.
    static bool SendMessageToEngioBridge(const Ref<Scenes>& scenes, const BridgeMessage::Any& message);
};
