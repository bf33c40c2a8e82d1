/*
 * Wraps the create, enter and exit flows of the base class with messages to the host and a
 * performance recording that runs from the start of entry until exit is done. Each override awaits
 * the base flow, so if that throws, the calls after it are not made.
 */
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
    // A host may uncover its view as soon as it hears this, and the scene is drawn in the frame after its activation.
    co_await NextFrame(Ended());
    _engioBridge.Native().OnEngioDidEnterActivity();
}

Task<> ActivityLifecycleStrategy::ExitFlow() {
    // Sent before any exit step runs, whereas the load and enter messages follow their flows.
    _engioBridge.Native().OnEngioWillExitActivity();
    co_await LifecycleFlowStrategy::ExitFlow();

    // Stopped after the exit transition, so its frames still count.
    _frameTracker.StopRecording();
    const PerformanceSummary summary = _frameTracker.GetSummary();
    _trackingService.Track(PerformanceTrackingEvent::ActivityFpsSummary(_activityIdentifier.Name, summary));
    if (summary.MemoryUsage.BaselineBytes > 0)
        _trackingService.Track(PerformanceTrackingEvent::ActivityMemorySummary(_activityIdentifier.Name, summary));
}
