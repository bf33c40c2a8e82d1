#include "Bridge/ActivityMessageStream.h"

#include <algorithm>

void ActivityMessageStream::Publish(const BridgeMessage::Generic& message) {
    std::erase_if(_latest, [&](const Numbered& earlier) { return earlier.Message.Type == message.Type; });
    _latest.push_back({++_count, message});
    MessageChannel::Publish(message);
}

// The host may answer at once to what it hears meanwhile. That comes at the end of the list, and so in its turn.
Subscription ActivityMessageStream::Subscribe(const Living& owner, Handler handler) {
    const auto life = owner.GetLife();
    for (long heard = 0; life->IsAlive();) {
        const auto next = std::ranges::upper_bound(_latest, heard, {}, &Numbered::Number);
        if (next == _latest.end()) break;
        heard = next->Number;
        const auto message = next->Message;
        Guarded([&] { handler(message); }, "A listener of", typeid(Event<BridgeMessage::Generic>));
    }
    return MessageChannel::Subscribe(owner, std::move(handler));
}
