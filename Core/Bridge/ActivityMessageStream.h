// What the host says to the activity that is loading or on screen or, while there is none, to the next one. A new subscriber
// first hears the latest message of each type, in the order in which they came.
#pragma once
#include "Bridge/BridgeMessage.h"
#include "Messaging/MessageChannel.h"

class ActivityMessageStream final : public MessageChannel<BridgeMessage::Generic> {
public:
    using ISubscriber::Subscribe;

    void Publish(const BridgeMessage::Generic& message) override;
    Subscription Subscribe(const Living& owner, Handler handler) override;
    // The activity that it was for is no longer wanted.
    void ForgetAll() { _latest.clear(); }

private:
    struct Numbered {
        long Number;
        BridgeMessage::Generic Message;
    };
    std::vector<Numbered> _latest;
    long _count = 0;
};
