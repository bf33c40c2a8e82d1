#pragma once
#include <string>

class IKivoWorldTrackingCoordinator;
struct IEngioBridgeNativeEndpoints;

// Tells the host that the world can't go on, so that it can leave and explain why.
struct AbortReport {
    static void Send(IEngioBridgeNativeEndpoints& host, IKivoWorldTrackingCoordinator& tracking, const std::string& startupId,
                     const std::string& reason);
};
