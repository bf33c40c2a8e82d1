#pragma once
#include "Host/ActivityHost.h"

// The host app's part of the town: it names each launch, reports the network, and answers the town's commands.
class WorldHost final : public ActivityHost {
public:
    using ActivityHost::ActivityHost;

    Json LaunchPayload(Json given, const DeviceState& device) override;
    void OnEntered() override;
    void OnNetworkChanged(const DeviceState& device) override;
    Task<std::string> OnMessageAsync(std::string json) override;

private:
    std::string _startupId;
};
