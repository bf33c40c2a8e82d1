#pragma once
#include <functional>
#include <memory>

class EngioBridge;
struct IEngioBridgeNativeEndpoints;

// Who embeds the module says which host it is in: an AndroidEngioBridgePlatform, or one that plays the host.
struct EngioBridgePlatform {
    // Endpoints that run tasks are made with MakeShared, as helpers of the bridge.
    std::function<std::shared_ptr<IEngioBridgeNativeEndpoints>(EngioBridge&)> Make;
};
