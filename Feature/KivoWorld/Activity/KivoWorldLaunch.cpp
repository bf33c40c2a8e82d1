#include "Activity/KivoWorldLaunch.h"

KivoWorldLaunch KivoWorldLaunch::From(const Json& payload) {
    KivoWorldLaunch launch;
    if (!payload.IsObject()) return launch;
    if (payload["startupId"].IsText()) launch.StartupId = payload["startupId"].Text();
    if (payload["networkStatus"].IsText()) launch.NetworkStatus = payload["networkStatus"].Text();
    return launch;
}
