/*
 * Queues the host's JSON on the bridge's loop, where it is parsed and published. The host's thread
 * only takes the lock and posts.
 */
#include "Bridge/AndroidEngioMessageReceiver.h"

#include "Bridge/EngioBridge.h"
#include "Loop/Loop.h"

AndroidEngioMessageReceiver::AndroidEngioMessageReceiver(EngioBridge& bridge) : _loop(&bridge.GetLoop()), _bridge(bridge) {}

// Waits for a Post that is under way. After that the loop is not touched again, and later messages
// are dropped.
void AndroidEngioMessageReceiver::Dispose() {
    const std::lock_guard guard(_lock);
    _loop = nullptr;
}

template <class T>
void AndroidEngioMessageReceiver::Post(std::string json) {
    // The lock is held until the message is queued, as otherwise Dispose could return, and the
    // loop go, between the check and the call.
    const std::lock_guard guard(_lock);
    if (!_loop) return;
    _loop->Post([bridge = _bridge, json = std::move(json)] {
        // The bridge may have gone while the message was waiting, so it is looked up only now.
        if (const auto present = bridge.Lock()) present->ProcessMessage<T>(json);
    });
}

void AndroidEngioMessageReceiver::OnLifecycleMessageReceived(std::string json) {
    Post<BridgeMessage::Lifecycle>(std::move(json));
}
void AndroidEngioMessageReceiver::OnTraitMessageReceived(std::string json) { Post<BridgeMessage::Traits>(std::move(json)); }
void AndroidEngioMessageReceiver::OnGenericMessageReceived(std::string json) { Post<BridgeMessage::Generic>(std::move(json)); }
