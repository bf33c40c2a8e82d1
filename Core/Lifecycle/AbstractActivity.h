#pragma once
#include "Bridge/EngioBridge.h"
#include "Lifecycle/AbstractLifecycle.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Lifecycle/ActivityReentryEvaluationResult.h"
#include "Performance/FrameTracker.h"
#include "Tracking/TrackingService.h"

struct ActivityState : LifecycleState {};

// A lifecycle that the host starts by name. A subclass that wants services of its own names this class first:
//   void Construct(ConstructBase<AbstractActivity>, IQuests& quests);
class AbstractActivity : public AbstractLifecycle {
public:
    void Construct(const CancelSource& cancellation, EngioBridge& bridge, FrameTracker& frameTracker, ITrackingService& tracking,
                   const ActivityIdentifier& identifier);

    // The host starts this activity again while it is loading or on screen. What becomes of that start is settled afterwards.
    virtual void OnStartedAgain(const LifecyclePayload& /*newPayload*/) {}
    // Asked only while it is on screen: a start that comes sooner is rejected.
    virtual ActivityReentryEvaluationResult EvaluateReentry(const LifecyclePayload& /*newPayload*/) {
        return ActivityReentryEvaluationResult::Reject();
    }

    ActivityState& State() final { return _state; }
    // Cancelled when the activity is no longer wanted, and when its scope ends.
    CancelToken CancellationToken() final;

private:
    std::optional<CancelSource> _cancellationTokenSource;
    ActivityState _state;
};
