// What the host says to an activity that is still loading: the latest message of each type, in the order in which they came.
#pragma once
#include "Bridge/BridgeMessage.h"
#include "Tasks/Living.h"

#include <vector>

class EngioBridge;

class EarlyActivityMessages final : public Living {
public:
    explicit EarlyActivityMessages(EngioBridge& bridge);

    // Once its handlers are in place, the activity hears what came before, and then everything at once.
    void HandOver();

private:
    void Keep(const BridgeMessage::Generic& message);

    EngioBridge& _bridge;
    std::vector<BridgeMessage::Generic> _messages;
    bool _hasActivity = false;  // that has taken over
};
