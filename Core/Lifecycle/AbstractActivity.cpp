#include "Lifecycle/AbstractActivity.h"

#include "Bridge/EngioBridge.h"
#include "Common/Errors.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Lifecycle/ActivityLifecycleStrategy.h"
#include "Performance/FrameTracker.h"
#include "Scene/SceneObject.h"
#include "Tracking/TrackingService.h"

void AbstractActivity::Construct(Scope& scope) {
    _cancellationTokenSource = scope.Get<CancelSource>();
    SetStrategy(GetLife()->Make<ActivityLifecycleStrategy>(static_cast<ILifecycleStrategyOwner&>(*this), scope.Get<EngioBridge>(),
                                                           scope.Get<FrameTracker>(), scope.Get<ITrackingService>(),
                                                           scope.Get<ActivityIdentifier>()));
}

CancelToken AbstractActivity::CancellationToken() {
    if (!_cancellationTokenSource) throw InvalidOperation(Object().Name + " was not injected by the scope of an activity");
    return *_cancellationTokenSource;
}
