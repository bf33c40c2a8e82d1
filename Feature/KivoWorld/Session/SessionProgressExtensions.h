#pragma once
#include "Session/ISessionProgress.h"
#include "Tasks/Task.h"

class EngioBridge;

// Hands the record of a session to the host. Both say whether the host accepted it, and fail only by cancellation.
struct SessionProgressExtensions {
    // A record that wasn't accepted stays pending.
    static Task<bool> TryCompleteNativeSessionAsync(Ref<ISessionProgress> progress, EngioBridge& bridge, CancelToken token);
    static Task<bool> TrySendSessionEndAsync(EngioBridge& bridge, KivoWorldSessionEndPayload sessionEnd, CancelToken token);
};
