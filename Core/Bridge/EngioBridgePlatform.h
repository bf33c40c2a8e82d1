#pragma once
#include <functional>
#include <memory>

class EngioBridge;
struct IEngioBridgeNativeEndpoints;

// Who embeds the module says which host it is in: an AndroidEngioBridgePlatform, or one that plays the host.
struct EngioBridgePlatform {
    std::function<std::unique_ptr<IEngioBridgeNativeEndpoints>(EngioBridge&)> Make;
};
