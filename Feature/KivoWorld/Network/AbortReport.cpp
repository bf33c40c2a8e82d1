/*
 * Reports an abort with its reason, first to tracking, then to the host as a JSON message. The
 * sending isn't awaited, so the caller doesn't learn how it went.
 */
#include "Network/AbortReport.h"

#include "Bridge/IEngioBridgeNativeEndpoints.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

void AbortReport::Send(IEngioBridgeNativeEndpoints& host, IKivoWorldTrackingCoordinator& tracking, const std::string& startupId,
                       const std::string& reason) {
    tracking.TrackAbort(reason);
    host.SendMessageAsync(
            Json::Object{{"type", "EngioActivityMessage.Aborted"},
                         {"payload", Json::Object{{"activityId", "KivoWorld"}, {"startupId", startupId}, {"reason", reason}}}})
        .Forget();
}
