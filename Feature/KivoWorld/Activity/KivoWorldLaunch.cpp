/*
 * Reads the startup id and network status from the host's payload, keeping the default for a value
 * that is missing or isn't text, such as a number.
 */
#include "Activity/KivoWorldLaunch.h"

#include "Foundation/KivoWorldLog.h"
#include "Logging/WarnOnce.h"

KivoWorldLaunch KivoWorldLaunch::From(const Json& payload) {
    KivoWorldLaunch launch;
    if (payload["startupId"].IsText()) launch.StartupId = payload["startupId"].Text();
    if (payload["networkStatus"].IsText()) launch.NetworkStatus = payload["networkStatus"].Text();
    if (launch.StartupId.empty())
        WarnOnce(KivoWorldLog, "The town was started without a startupId, so it can't report that its connection is lost");
    return launch;
}
