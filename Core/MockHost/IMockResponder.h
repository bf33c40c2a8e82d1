#pragma once
#include "Bridge/BridgeMessage.h"
#include "Bridge/IEngioBridgeNativeEndpoints.h"

// Takes messages into the module as if the host had sent them. The delay is in seconds.
struct IMockBridgeReceiver {
    virtual ~IMockBridgeReceiver() = default;
    virtual Task<> ReceiveMessage(BridgeMessage::Any message, double delay = 0) = 0;
};

// Plays the host: answers what the module asks, and may push messages into it.
struct IMockResponder : IEngioBridgeNativeEndpoints {
    // A text for the responder itself, such as a command of a development tool.
    virtual void ReceiveMessage(const std::string& /*payload*/) {}

    IMockBridgeReceiver* Receiver = nullptr;  // while it is installed
};
