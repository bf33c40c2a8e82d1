#include "Lifecycle/ActivityLifecycleStrategy.h"

#include "Bridge/EngioBridge.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Performance/FrameTracker.h"
#include "Performance/PerformanceTrackingEvent.h"
#include "Tracking/TrackingService.h"

Task<> ActivityLifecycleStrategy::CreateFlow() {
    co_await LifecycleFlowStrategy::CreateFlow();
    _engioBridge.Native().OnEngioDidLoadActivity(Json::Object{{"engio_activity_id", _activityIdentifier.Name}});
}

Task<> ActivityLifecycleStrategy::EnterFlow() {
    _frameTracker.Record();
    co_await LifecycleFlowStrategy::EnterFlow();
    _engioBridge.Native().OnEngioDidEnterActivity();
}

Task<> ActivityLifecycleStrategy::ExitFlow() {
    _engioBridge.Native().OnEngioWillExitActivity();
    co_await LifecycleFlowStrategy::ExitFlow();

    _frameTracker.StopRecording();
    const PerformanceSummary summary = _frameTracker.GetSummary();
    _trackingService.Track(PerformanceTrackingEvent::ActivityFpsSummary(_activityIdentifier.Name, summary));
    if (summary.MemoryUsage.BaselineBytes > 0)
        _trackingService.Track(PerformanceTrackingEvent::ActivityMemorySummary(_activityIdentifier.Name, summary));
}
