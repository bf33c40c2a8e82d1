/*
 * Offers a debug action that logs the tracker's summary as JSON, even in the middle of a
 * recording.
 */
#include "Performance/PerformanceDebugOptions.h"

#include "Logging/Log.h"
#include "Performance/FrameTracker.h"
#include "Records/Record.h"

std::vector<DebugAction> PerformanceDebugOptions::Actions() {
    return {{"Performance", "LogFrameStats", [this] { LogFrameStats(); }}};
}

void PerformanceDebugOptions::LogFrameStats() { Log::Lifecycle().Debug(ToJson(_frameTracker.GetSummary()).Print(true)); }
