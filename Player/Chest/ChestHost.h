#pragma once
#include "Host/ActivityHost.h"

// The host app's part of the reward chest: it says what the chest is, and has nothing more to do.
class ChestHost final : public ActivityHost {
public:
    using ActivityHost::ActivityHost;

    Json LaunchPayload(Json given, const DeviceState& device) override;
};
