/*
 * Declares a strategy that adds host messages and performance tracking to three of the four flows;
 * teardown runs as in the base class.
 */
#pragma once
#include "Lifecycle/LifecycleFlowStrategy.h"

class EngioBridge;
class FrameTracker;
struct ActivityIdentifier;
struct ITrackingService;

// Tells the host how far the activity is, and analytics how smoothly it ran.
class ActivityLifecycleStrategy final : public LifecycleFlowStrategy {
public:
    ActivityLifecycleStrategy(ILifecycleStrategyOwner& owner, EngioBridge& bridge, FrameTracker& frameTracker,
                              ITrackingService& trackingService, const ActivityIdentifier& activityIdentifier)
        : LifecycleFlowStrategy(owner),
          _engioBridge(bridge),
          _frameTracker(frameTracker),
          _trackingService(trackingService),
          _activityIdentifier(activityIdentifier) {}

    Task<> CreateFlow() override;
    Task<> EnterFlow() override;
    Task<> ExitFlow() override;

private:
    // A reference, like the members below: all four objects must outlive the strategy and any flow
    // of it that is still running.
    EngioBridge& _engioBridge;
    FrameTracker& _frameTracker;
    ITrackingService& _trackingService;
    const ActivityIdentifier& _activityIdentifier;
};
