#include "Lifecycle/ActivityHandle.h"

#include "Common/Errors.h"
#include "Injection/Scope.h"
#include "Lifecycle/AbstractActivity.h"
#include "Lifecycle/ActivityIdentifier.h"

ActivityHandle::ActivityHandle(std::shared_ptr<ActivityIdentifier> identifier, LifecyclePayload payload, Scope& scope)
    : SceneLifecycleHandle(identifier->ActivityScene, scope, std::move(payload)),
      _identifier(std::move(identifier)),
      _trackingContext(scope.Get<Clocks>(),
                       std::exchange(_didStartActivityInProcess, true) ? "subsequent_activity_load" : "initial_activity_load") {}

std::string ActivityHandle::ToString() const { return "ActivityHandle " + _identifier->Name; }

Task<> ActivityHandle::CreateTask(CancelToken token) {
    _activityCancellation.reset();  // of an earlier round
    co_await SceneLifecycleHandle::CreateTask(token);
    const auto activity = std::dynamic_pointer_cast<AbstractActivity>(FindLifecycle());
    if (!activity) throw InvalidOperation("The lifecycle of " + _identifier->Name + " is not an activity");
    _activity = *activity;
}

void ActivityHandle::InstallScope(Scope& scope) {
    SceneLifecycleHandle::InstallScope(scope);
    scope.RegisterInstance(*this);
    scope.RegisterInstance(*_identifier);
    scope.RegisterInstance<IActivityLoadTrackingContext>(_trackingContext);
    if (const auto* cancellation = scope.Find<CancelSource>(); cancellation && !_activityCancellation) {
        _activityCancellation = *cancellation;
        if (HasLeft()) _activityCancellation->Cancel();
    }
}

void ActivityHandle::Abandon() {
    if (_activityCancellation) _activityCancellation->Cancel();
}

void ActivityHandle::OnLoaded() {
    const auto activity = std::dynamic_pointer_cast<AbstractActivity>(FindLifecycle());
    if (const auto payload = std::exchange(_startedAgain, std::nullopt); payload && activity) activity->OnStartedAgain(*payload);
}

ActivityReentryEvaluationResult ActivityHandle::EvaluateReentry(const LifecyclePayload& payload) {
    if (const auto loaded = std::dynamic_pointer_cast<AbstractActivity>(FindLifecycle()))
        loaded->OnStartedAgain(payload);
    else
        _startedAgain = payload;
    const auto activity = _activity.Lock();
    return activity ? activity->EvaluateReentry(payload) : ActivityReentryEvaluationResult::Reject();
}
