#include "Lifecycle/AbstractActivity.h"

#include "Common/Errors.h"
#include "Lifecycle/ActivityLifecycleStrategy.h"
#include "Scene/SceneObject.h"

void AbstractActivity::Construct(const CancelSource& cancellation, EngioBridge& bridge, FrameTracker& frameTracker,
                                 ITrackingService& tracking, const ActivityIdentifier& identifier) {
    _cancellationTokenSource = cancellation;
    SetStrategy(GetLife()->Make<ActivityLifecycleStrategy>(static_cast<ILifecycleStrategyOwner&>(*this), bridge, frameTracker,
                                                           tracking, identifier));
}

CancelToken AbstractActivity::CancellationToken() {
    if (!_cancellationTokenSource) throw InvalidOperation(Object().Name + " was not injected by the scope of an activity");
    return *_cancellationTokenSource;
}
